using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>An area of the scene that reacts to units: a buff area, trap, halo, portal or trigger. Times are in ms.</summary>
public sealed class SceneRegionConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public string? desc;
    /// <summary>The type of the region. It must match the RegionType in the scene.</summary>
    [RefersTo(typeof(LevelSceneRegionConfigType))] public int type;
    /// <summary>The model or effect that represents the region.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
    public TranferEffect? tranferEffect;
    /// <summary>1 = repeatTime applies to each visitor separately. Otherwise it applies to the region as a whole.</summary>
    public int isSingle;
    /// <summary>The hit that the region's owner applies to visitors. Regions of a level have no owner and need a script instead.</summary>
    [RefersTo(typeof(BattleEffectConfig))] public int effectId;
    /// <summary>The number of repetitions after the first reaction. -1 = no limit.</summary>
    public int repeatCount;
    /// <summary>The minimum time between two reactions.</summary>
    [Milliseconds] public int repeatTime;
    public EnterEffect? enterEffect;
    /// <summary>The model or effect that is shown once the region is active.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? enterChangeEffect;
    public InEffect? inEffect;
    public OutEffect? outEffect;
    /// <summary>The model or effect that is shown after the last visitor has left.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? outChangeEffect;
    /// <summary>The model or effect that is shown when validTimeLife has ended.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? destroyChangeEffect;
    /// <summary>The units that the region reacts to.</summary>
    [RefersTo(typeof(RegionTargetType))] public int regionTargetType;
    /// <summary>When the region is active. Its script runs and validTimeLife counts only while the region is active.</summary>
    [RefersTo(typeof(RegionActiveType))] public int regionType;
    /// <summary>For EnterActive: the time after which an empty region becomes inactive.</summary>
    public int[]? regionTypeParams;
    /// <summary>
    /// The time for which an active region reacts to units. -1 = no limit. The region stays visible afterwards. With 0, its script ends immediately.
    /// </summary>
    [RequiredValue(WhenField = nameof(pandoraId)), Milliseconds] public int validTimeLife;
    /// <summary>When timeLife starts.</summary>
    [RefersTo(typeof(RegionLifeType))] public int timeLifeType;
    /// <summary>The time after which the region is removed. -1 = never. With 0, the region is removed immediately.</summary>
    [RequiredValue, Milliseconds] public int timeLife;
    /// <summary>The shape of a region that a skill or a script creates. For regions of a level, the scene defines the shape.</summary>
    [RefersTo(typeof(LevelSceneRegionType))] public int shapeType;
    /// <summary>The radius, or the lengths along x and z, of a region that a skill or a script creates.</summary>
    [TenThousandthMetres] public int[]? shapeParams;
    /// <summary>The growth of a circle's radius per second while the region is active. Rounded down to whole thousands.</summary>
    [TenThousandthMetres, RequiresField(nameof(shapeType), LevelSceneRegionType.Circle)] public int shapeSpeed;
    /// <summary>The battle script that runs while the region is active.</summary>
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId;
    /// <summary>The maximum number of regions with this row per owner. Another one replaces the oldest. 0 = no limit.</summary>
    public int regionNum;

    /// <summary>The effects and their durations when units leave and arrive through a portal.</summary>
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
