namespace Frameward.Game.Battle.Buffs;

public partial class AbnormalControl : IDispose
{
    public AbnormalControl(BattleActor actor)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    public void Dispose()
    {
    }
}

public enum AbnormalType
{
    Bleeding = 0,
    Electricity = 1,
    Bane = 2,
    Burn = 3,
    Tear = 4,
    Plague = 5,
}
