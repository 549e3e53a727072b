using Frameward.Game.Battle.Scene;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes a region that a phase, a skill or a script creates.</summary>
public class LevelRegionData : LevelEntityData
{
    /// <summary>The type of contact that triggers the region.</summary>
    public LevelSceneRegionTriggerType triggerType;

    /// <summary>The type of a portal. Not set for other regions.</summary>
    public LevelSceneRegionConfigType regionType;

    public LevelSceneRegionType regionShape;
    public Vec2 size;
    public float radius;

    /// <summary>The growth of the radius in position units per ms. 0 for a fixed size.</summary>
    public int sizeChangeSpeed;

    /// <summary>The entity in the scene file. Null for regions that a skill or script creates.</summary>
    private LevelSceneRegionDatabase? _sceneEntity;

    public void Init(LevelSceneRegionDatabase database, Vec3 offset)
    {
        GlobalId = database.Globalid;
        ConfigId = database.Resid;
        sizeChangeSpeed = 0;
        InitAreaFromDatabase(database, offset);
    }

    /// <summary>Reads the data from a config that contains all parameters of its shape. Use <see cref="BattleScene.FindRegionConfig"/> to check this.</summary>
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

    public void HangupMove(int offset) => position += new Vec3(offset, 0, 0);

    /// <summary>
    /// Returns whether both regions come from the same entity in the scene file. The server can assign a different config to the entity in each phase, which
    /// makes it a different region.
    /// </summary>
    internal bool HasSameSceneEntity(LevelRegionData other) => _sceneEntity != null && _sceneEntity == other._sceneEntity && ConfigId == other.ConfigId;

    protected void InitAreaFromDatabase(LevelSceneRegionDatabase database, Vec3 offset)
    {
        _sceneEntity = database;
        InitFromDatabase(database, GetEulerAngles(database.Rotation), offset);
        regionShape = database.RegionShape;
        size = new Vec2(database.Rect[0], database.Rect[1]);
        radius = database.Radius;
    }
}

/// <summary>A portal to another room. It has no global id, so phase conditions cannot refer to it.</summary>
public sealed class LevelBattlePortalData : LevelRegionData
{
    /// <summary>The side of the room to which the portal leads.</summary>
    public LevelScenePortalDirType To;

    public LevelBattlePortalData()
    {
    }

    public LevelBattlePortalData(LevelSceneBattlePortalDatabase database, RegionInfo info, Vec3 offset)
    {
        InitAreaFromDatabase(database, offset);
        ConfigId = info.ConfigId;
        To = database.Dir;
    }

    public void SetPortalType(LevelSceneRegionConfigType value) => regionType = value;
}

public sealed class LevelBuffRegionData : LevelRegionData;

public sealed class LevelHaloRegionData : LevelRegionData;

public sealed class LevelTownPortalData : LevelRegionData;

public sealed class LevelTrapRegionData : LevelRegionData;
