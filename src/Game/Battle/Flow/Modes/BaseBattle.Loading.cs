namespace Frameward.Game.Battle.Flow.Modes;

public partial class BaseBattle
{
    public virtual void FinishCountDownWaitTime() => SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
}
