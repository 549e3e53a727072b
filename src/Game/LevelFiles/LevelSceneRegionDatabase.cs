/*
 * Describes the areas of a scene that react to units, as a shared base class with one derived
 * class per family of region. LevelSceneEntityJsonConverter picks the class from the region type,
 * and uses the base class itself for RegionTrigger.
 */
using Frameward.Game.Config;

namespace Frameward.Game.LevelFiles;

/// <summary>An area of the scene that reacts to units.</summary>
public class LevelSceneRegionDatabase : LevelSceneEntityDatabase
{
    public LevelSceneRegionConfigType RegionType;
    public LevelSceneRegionType RegionShape;
    public LevelSceneRegionTriggerType TriggerType;
    [RequiresField(nameof(RegionShape), LevelSceneRegionType.Rectangle)] public float[] Rect = [1, 1]; // width and depth
    public float Radius = 1;
    public float[] Rotation = [0, 0, 0, 0];
    public int VisibleLevel;
}

/// <summary>
/// Adds no fields, so only the class itself sets it apart from a plain region.
/// </summary>
public sealed class LevelSceneBuffRegionDatabase : LevelSceneRegionDatabase;

public sealed class LevelSceneHaloRegionDatabase : LevelSceneRegionDatabase;

public sealed class LevelSceneTrapRegionDatabase : LevelSceneRegionDatabase;

public sealed class LevelSceneBattlePortalDatabase : LevelSceneRegionDatabase
{
    /// <summary>
    /// Without a value in the file this is Left, the enum's zero value.
    /// </summary>
    public LevelScenePortalDirType Dir; // side of the room on which the portal is located
}

public sealed class LevelSceneTownPortalDatabase : LevelSceneRegionDatabase
{
    public LevelSceneTownProtalType townProtalType;
    /// <summary>
    /// Starts as None, unlike the direction of a battle portal, so a missing side can be
    /// recognized.
    /// </summary>
    public LevelScenePortalDirType Dir = LevelScenePortalDirType.None;
    public BATTLE_TYPE dungeonType;
    public string? destLevelName;
}
