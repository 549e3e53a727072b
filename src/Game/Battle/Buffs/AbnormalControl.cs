namespace Frameward.Game.Battle.Buffs;

public partial class AbnormalControl : IPoolable, IDispose
{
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
