using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>An area of the scene that reacts to units: buff, trap, halo, portal, trigger. Times in ms.</summary>
public sealed class SceneRegionConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public string? desc;
    /// <summary>What it is. It must fit the RegionType in the scene.</summary>
    [RefersTo(typeof(LevelSceneRegionConfigType))] public int type;
    /// <summary>What is seen of it: a model, or else an effect.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? resId;
    public TranferEffect? tranferEffect;
    /// <summary>With 1 repeatTime counts for each visitor, else for the region as a whole.</summary>
    public int isSingle;
    /// <summary>The hit that visitors take from its owner. A region of a level has none, so it needs a script.</summary>
    [RefersTo(typeof(BattleEffectConfig))] public int effectId;
    /// <summary>How often it still reacts after the first time; -1 is for ever.</summary>
    public int repeatCount;
    /// <summary>The least time between two reactions.</summary>
    [Milliseconds] public int repeatTime;
    public EnterEffect? enterEffect;
    /// <summary>What is seen from the first visitor on.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? enterChangeEffect;
    public InEffect? inEffect;
    public OutEffect? outEffect;
    /// <summary>What is seen when the last visitor has left.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? outChangeEffect;
    /// <summary>What is seen when validTimeLife is over.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? destroyChangeEffect;
    /// <summary>To whom it reacts.</summary>
    [RefersTo(typeof(RegionTargetType))] public int regionTargetType;
    /// <summary>When it is active: only then its script is open, and validTimeLife runs.</summary>
    [RefersTo(typeof(RegionActiveType))] public int regionType;
    /// <summary>For EnterActive: the time until an empty region rests.</summary>
    public int[]? regionTypeParams;
    /// <summary>How long it reacts once it is active: -1 is for ever, and without it its script ends at once. It stays to be seen.</summary>
    [RequiredValue(WhenField = nameof(pandoraId)), Milliseconds] public int validTimeLife;
    /// <summary>When timeLife begins.</summary>
    [RefersTo(typeof(RegionLifeType))] public int timeLifeType;
    /// <summary>How long it is there at all: -1 is for ever, and without it the region is gone at once.</summary>
    [RequiredValue, Milliseconds] public int timeLife;
    /// <summary>Of one that a skill or a script makes: the scene says it for those of a level.</summary>
    [RefersTo(typeof(LevelSceneRegionType))] public int shapeType;
    /// <summary>The same: the radius, or the lengths along x and z.</summary>
    [TenThousandthMetres] public int[]? shapeParams;
    /// <summary>The same: how much the radius of a circle grows in a second, while the region is active. Only whole thousands count.</summary>
    [TenThousandthMetres, RequiresField(nameof(shapeType), LevelSceneRegionType.Circle)] public int shapeSpeed;
    /// <summary>Its script, open while it is active.</summary>
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId;
    /// <summary>Most regions of this row for one owner: the oldest gives way; 0 is any number.</summary>
    public int regionNum;

    /// <summary>Effects and times of leaving and arriving through a portal.</summary>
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
