namespace Frameward.Game.Battle.Buffs;

public partial class ShieldControl
{
    public ShieldControl(BattleActor actor)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    public void ClearAllShield()
    {
    }

    public void Dispose()
    {
    }
}

public partial class BaseShield
{
}
