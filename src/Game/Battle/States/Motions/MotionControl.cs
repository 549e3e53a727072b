namespace Frameward.Game.Battle.States.Motions;

public partial class MotionControl : UnitControl
{
    public MotionControl(BattleUnit owner) : base(owner)
    {
    }

    public void Update(int deltaTime)
    {
    }
}
