namespace Frameward.Game.Battle.Levels;

public partial class LevelRegionData : LevelEntityData
{
    /// <summary>The contacts that set the region off.</summary>
    public LevelSceneRegionTriggerType triggerType;
    public LevelSceneRegionConfigType regionType;
}

public partial class LevelBattlePortalData : LevelRegionData
{
    /// <summary>The side of the room to which the portal leads.</summary>
    public LevelScenePortalDirType To = LevelScenePortalDirType.None;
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
