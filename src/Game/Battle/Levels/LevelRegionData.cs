namespace Frameward.Game.Battle.Levels;

public partial class LevelRegionData : LevelEntityData
{
    /// <summary>The contacts that set the region off.</summary>
    public LevelSceneRegionTriggerType triggerType;
    public LevelSceneRegionConfigType regionType;
}

public partial class LevelBattlePortalData : LevelRegionData
{
}

public partial class LevelBuffRegionData : LevelRegionData
{
}

public partial class LevelHaloRegionData : LevelRegionData
{
}

public partial class LevelTownPortalData : LevelRegionData
{
}

public partial class LevelTrapRegionData : LevelRegionData
{
}
