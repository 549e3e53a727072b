namespace Frameward.Game.Battle.Units;

public partial class BattleEntity : IDispose
{
}

public enum ENTITY_TYPE
{
    Hero = 0,
    Monster = 1,
    Region = 2,
    Trajectory = 3,
    Drop = 4,
    NPC = 5,
    TreasureBox = 6,
    Destructible = 7,
    Adsorb = 8,
    Pet = 9,
}

public enum UNIT_LIFE_STATE
{
    None = 0,
    Alive = 1,
    Dead = 2,
    CanRemove = 3,
    Removed = 4,
}

public static partial class BattlePosTag
{
}
