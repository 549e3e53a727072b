/*
 * Combines an NPC's config with the placement inherited from LevelEntityData, and declares a
 * separate commodity type without that base.
 */
namespace Frameward.Game.Battle.Levels;

public partial class LevelNPCData : LevelEntityData
{
    /// <summary>
    /// Null until assigned.
    /// </summary>
    public NPCConfig? config;
}

public partial class LevelCommodityData
{
}
