namespace Frameward.Game.Battle.Levels;

public partial class LevelNPCData : LevelEntityData
{
}

public partial class LevelCommodityData
{
}
