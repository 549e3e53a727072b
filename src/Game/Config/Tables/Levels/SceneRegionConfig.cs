using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>An area of the scene that reacts to units: buff, trap, halo, portal, trigger. Times in ms.</summary>
public sealed class SceneRegionConfig
{
    public int id;
    [Names(typeof(LanguageConfig))] public string? name;
    public string? desc;
    [Names(typeof(LevelSceneRegionConfigType))] public int type;
    [Names(typeof(Template), ResourceDefine.EFFECT)] public string? resId; // model, else effect
    public TranferEffect? tranferEffect;
    public int isSingle; // 1 = every unit has its own repeatTime
    [Names(typeof(BattleEffectConfig))] public int effectId; // BattleEffectConfig that hits units inside
    public int repeatCount; // triggers after the first; -1 = no limit
    [Milliseconds] public int repeatTime;
    public EnterEffect? enterEffect;
    [Names(typeof(Template), ResourceDefine.EFFECT)] public string? enterChangeEffect;
    public InEffect? inEffect;
    public OutEffect? outEffect;
    [Names(typeof(Template), ResourceDefine.EFFECT)] public string? outChangeEffect;
    [Names(typeof(Template), ResourceDefine.EFFECT)] public string? destroyChangeEffect;
    [Names(typeof(RegionTargetType))] public int regionTargetType;
    [Names(typeof(RegionActiveType))] public int regionType;
    public int[]? regionTypeParams; // EnterActive: wait until an empty region resets
    [Milliseconds] public int validTimeLife; // how long it stays active; -1 = no limit
    [Names(typeof(RegionLifeType))] public int timeLifeType;
    [Milliseconds] public int timeLife; // -1 = no limit
    [Names(typeof(LevelSceneRegionType))] public int shapeType;
    [RawMetres] public int[]? shapeParams; // radius, or the lengths along x and z
    public int shapeSpeed; // growth of a circle
    [Names(typeof(BattlePandoraConfig))] public int pandoraId; // battle script open while it is active; 0 = none
    public int regionNum; // most regions of this kind for one owner, the oldest gives way; 0 = no limit

    /// <summary>Effects and times of leaving and arriving through a portal.</summary>
    public sealed class TranferEffect
    {
        [Names(typeof(Template), ResourceDefine.EFFECT)] public string? outEffect;
        [Milliseconds] public int outTime;
        [Names(typeof(Template), ResourceDefine.EFFECT)] public string? inEffect;
        [Milliseconds] public int inTime;
    }

    public sealed class EnterEffect
    {
        [Names(typeof(Template), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }

    public sealed class InEffect
    {
        [Names(typeof(Template), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }

    public sealed class OutEffect
    {
        [Names(typeof(Template), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }
}

public sealed class SceneRegionsConfig : KeyedTable<SceneRegionConfig>;
