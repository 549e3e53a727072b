namespace Frameward.Game.Battle.Skills;

public partial class BattleSkill : IDispose
{
    public void Dispose()
    {
    }
}

public enum JoyUsePhase
{
    None = 0,
    Sing = 1,
    Charge = 2,
}
