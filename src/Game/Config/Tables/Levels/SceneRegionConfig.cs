using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>An area of the scene that affects or detects units: a buff area, trap, aura, portal or trigger. Times are in ms.</summary>
public sealed class SceneRegionConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public string? desc;
    /// <summary>The type of the region. It must match the RegionType in the scene.</summary>
    [RefersTo(typeof(LevelSceneRegionConfigType))]
    public int type;
    /// <summary>The model or effect that represents the region.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? resId;
    public TranferEffect? tranferEffect;
    /// <summary>If 1, repeatTime applies to each unit in the region separately. Otherwise, it applies to the region as a whole.</summary>
    public int isSingle;
    /// <summary>The hit effect that the region applies to units. Only used for regions created by skills.</summary>
    [RefersTo(typeof(BattleEffectConfig))]
    public int effectId;
    /// <summary>The maximum number of times that the region can trigger again, or -1 for no limit. Ignored if isSingle is 1.</summary>
    public int repeatCount;
    /// <summary>The minimum time between two triggers of the region. Only used if isSingle is 1 or repeatCount sets a limit.</summary>
    [Milliseconds]
    public int repeatTime;
    public EnterEffect? enterEffect;
    /// <summary>The effect that is shown when the region becomes active.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? enterChangeEffect;
    public InEffect? inEffect;
    public OutEffect? outEffect;
    /// <summary>The effect that is shown when the last unit has left the region.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? outChangeEffect;
    /// <summary>The effect that is shown when validTimeLife has elapsed.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? destroyChangeEffect;
    /// <summary>The units that the region affects.</summary>
    [RefersTo(typeof(RegionTargetType))]
    public int regionTargetType;
    /// <summary>Defines when the region becomes active. Only an active region runs its script and counts down validTimeLife.</summary>
    [RefersTo(typeof(RegionActiveType))]
    public int regionType;
    /// <summary>The first value is the time after which an empty region becomes inactive. Only used if regionType is EnterActive.</summary>
    public int[]? regionTypeParams;
    /// <summary>How long an active region affects units and runs its script. -1 = no limit.</summary>
    [RequiredValue(WhenField = nameof(pandoraId)), Milliseconds]
    public int validTimeLife;
    /// <summary>Defines when the lifetime (timeLife) starts.</summary>
    [RefersTo(typeof(RegionLifeType))]
    public int timeLifeType;
    /// <summary>The lifetime of the region. -1 = no limit, 0 = removed immediately.</summary>
    [RequiredValue, Milliseconds]
    public int timeLife;
    /// <summary>The shape of the region. Only used for regions created by skills.</summary>
    [RefersTo(typeof(LevelSceneRegionType))]
    public int shapeType;
    /// <summary>The size of a region that is created by a skill: the radius, or the lengths along x and z.</summary>
    [TenThousandthsOfAMetre]
    public int[]? shapeParams;
    /// <summary>
    /// How fast the radius of a circular region grows while the region is active, in ten-thousandths of a metre per second. Rounded down to a multiple of 1000
    /// (0.1 m/s).
    /// </summary>
    [TenThousandthsOfAMetre, RequiresField(nameof(shapeType), LevelSceneRegionType.Circle)]
    public int shapeSpeed;
    /// <summary>The battle script that runs while the region is active.</summary>
    [RefersTo(typeof(BattlePandoraConfig))]
    public int pandoraId;
    /// <summary>
    /// The maximum number of regions with this id per owner. Once the limit is reached, each new region replaces the oldest one. 0 = no limit.
    /// </summary>
    public int regionNum;

    /// <summary>The effects that are shown on heroes when they leave through a portal and when they arrive.</summary>
    public sealed class TranferEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? outEffect;
        [Milliseconds] public int outTime;
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? inEffect;
        [Milliseconds] public int inTime;
    }

    public sealed class EnterEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }

    public sealed class InEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }

    public sealed class OutEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }
}

public sealed class SceneRegionsConfig : KeyedTable<SceneRegionConfig>;
