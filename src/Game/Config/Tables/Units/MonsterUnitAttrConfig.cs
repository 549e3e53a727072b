namespace Frameward.Game.Config.Tables.Units;

/// <summary>The attributes of a monster at a level, or in a battle level of a difficulty. Several rows share an id.</summary>
public sealed class MonsterUnitAttrConfig
{
    public int id;
    public int level;
    public int unitAttrId; // UnitAttrConfig
    public int unitAttrIdPvp;
    public int hpNum; // bars of the boss HP display; 0 keeps the monster's
    public int levelId; // LevelConfig
    public int difficulty;
}

public partial class MonsterUnitAttrsConfig : ConfigContainer
{
}
