using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Moves the camera, changes its settings, or replaces the scene with a black background.</summary>
public sealed class SkillActionScreenEffectItem() : ISkillActionElement(SkillActionElementType.ScreenEffect, "")
{
    public bool isNotMainActorEffective; // also for casters other than the local player's hero
    public SCREEN_EFFECT_TYPE screenEffectType;
    public float[]?[] offset = [null, null]; // for Fixoffset and TargetOffset: one offset per frame, starting at startFrame
    [MinCount(0)] public float[] strength = [0, 0]; // not used
    public float cameraHeight; // for CameraParamModify, like the next three fields
    public float cameraDistance;
    public float cameraAngle;
    public float cameraFOV;
    [MinCount(0)] public float[] targetPos = [0, 0, 0]; // for TargetPosition: relative to the centre of the scene
    public CAMERA_FOLLOW_MATTER_TYPE followMatterType; // for TargetMatter: type of the object that the camera follows
    public MONSTER_TYPE monsterType; // 0 = any
    [RefersTo(typeof(MonsterConfig))]
    [RefersTo(typeof(DestructConfig))]
    public int followMatterConfigId; // 0 = any monster
    public bool isSetBgSp; // for BlackScene, like the next three fields
    public string? resBgSp; // background image behind the units
    public bool isReplaceScene;
    [RefersTo(typeof(Prefab))] public string? resReplaceScene; // scenery that is shown around the caster
}

public enum SCREEN_EFFECT_TYPE
{
    None = 0,
    Fixoffset = 1,
    BlackScene = 2,
    CameraParamModify = 3,
    TargetOffset = 4,
    TargetPosition = 5,
    TargetMatter = 6,
}

public enum CAMERA_FOLLOW_MATTER_TYPE
{
    None = 0,
    Monster = 1,
    Destructable = 2,
}
