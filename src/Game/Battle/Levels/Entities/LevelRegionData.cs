using Frameward.Game.Battle.Scene;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes a region that is created by a phase or a skill.</summary>
public class LevelRegionData : LevelEntityData
{
    /// <summary>Always <c>Enter</c>. The trigger type in the scene file is ignored.</summary>
    public LevelSceneRegionTriggerType triggerType;

    /// <summary>The portal type. Only set if the region is a portal.</summary>
    public LevelSceneRegionConfigType regionType;

    public LevelSceneRegionType regionShape;
    /// <summary>The lengths along x and z, in world units. Regions created by skills or scripts use ten-thousandths of a world unit instead.</summary>
    public Vec2 size;
    /// <summary>The initial radius, in world units. Regions created by skills or scripts use ten-thousandths of a world unit instead.</summary>
    public float radius;

    /// <summary>How fast the radius grows, in ten-thousandths of a world unit per ms. 0 if the size is fixed.</summary>
    public int sizeChangeSpeed;

    /// <summary>The region's definition in the scene file. Null if the region was created by a skill or script.</summary>
    private LevelSceneRegionDatabase? _sceneRegionData;

    public void Init(LevelSceneRegionDatabase database, Vec3 offset)
    {
        GlobalId = database.Globalid;
        ConfigId = database.Resid;
        sizeChangeSpeed = 0;
        InitAreaFromSceneData(database, offset);
    }

    /// <summary>
    /// Initializes the region from a config. The config must come from <see cref="BattleScene.FindRegionConfig"/>, which checks the shape parameters.
    /// </summary>
    public void Init(SceneRegionConfig regionConfig, FVector3 pos, FVector3 rot)
    {
        GlobalId = 0;
        ConfigId = regionConfig.id;
        (position, rotation, scale) = (pos.vector3, rot.vector3, new Vec3(1, 1, 1));
        (EntityName, EntityDescription) = (regionConfig.name, regionConfig.desc);
        regionShape = (LevelSceneRegionType)regionConfig.shapeType;
        if (regionShape == LevelSceneRegionType.Rectangle)
            (size, radius) = (new Vec2(regionConfig.shapeParams![0], regionConfig.shapeParams[1]), 0);
        else if (regionShape == LevelSceneRegionType.Circle)
            (size, radius) = (Vec2.Zero, regionConfig.shapeParams![0]);
        sizeChangeSpeed = (int)Math.Floor(regionConfig.shapeSpeed / 1000.0);
    }

    /// <summary>Unused. Moves the region along the x axis.</summary>
    public void HangupMove(int offset) => position += new Vec3(offset, 0, 0);

    /// <summary>
    /// Returns whether both objects represent the same region of the scene file and have the same config. The config can differ between phases.
    /// </summary>
    internal bool HasSameRegionAndConfig(LevelRegionData other) =>
        _sceneRegionData != null && _sceneRegionData == other._sceneRegionData && ConfigId == other.ConfigId;

    protected void InitAreaFromSceneData(LevelSceneRegionDatabase database, Vec3 offset)
    {
        _sceneRegionData = database;
        InitFromSceneData(database, GetEulerAngles(database.Rotation), offset);
        regionShape = database.RegionShape;
        size = new Vec2(database.Rect[0], database.Rect[1]);
        radius = database.Radius;
    }
}

/// <summary>A portal to another room. Its global id is not set, so phase conditions cannot refer to it.</summary>
public sealed class LevelBattlePortalData : LevelRegionData
{
    /// <summary>The direction in which the portal leads.</summary>
    public LevelScenePortalDirType To;

    public LevelBattlePortalData()
    {
    }

    public LevelBattlePortalData(LevelSceneBattlePortalDatabase database, RegionInfo info, Vec3 offset)
    {
        InitAreaFromSceneData(database, offset);
        ConfigId = info.ConfigId;
        To = database.Dir;
    }

    public void SetPortalType(LevelSceneRegionConfigType value) => regionType = value;
}

/// <summary>Unused. Buff regions use LevelRegionData instead.</summary>
public sealed class LevelBuffRegionData : LevelRegionData;

/// <summary>Unused. Halo regions use LevelRegionData instead.</summary>
public sealed class LevelHaloRegionData : LevelRegionData;

/// <summary>Unused. Town portals use LevelRegionData instead.</summary>
public sealed class LevelTownPortalData : LevelRegionData;

/// <summary>Unused. Trap regions use LevelRegionData instead.</summary>
public sealed class LevelTrapRegionData : LevelRegionData;
