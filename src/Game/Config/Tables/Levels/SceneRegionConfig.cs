namespace Frameward.Game.Config.Tables.Levels;

/// <summary>An area of the scene that reacts to units: buff, trap, halo, portal, trigger. Times in ms.</summary>
public sealed class SceneRegionConfig
{
    public int id;
    public string? name;
    public string? desc;
    public int type; // LevelSceneRegionConfigType
    public string? resId; // model, else effect
    public TranferEffect? tranferEffect;
    public int isSingle; // 1 = every unit has its own repeatTime
    public int effectId; // BattleEffectConfig that hits units inside
    public int repeatCount; // triggers after the first; -1 = no limit
    public int repeatTime;
    public EnterEffect? enterEffect;
    public string? enterChangeEffect;
    public InEffect? inEffect;
    public OutEffect? outEffect;
    public string? outChangeEffect;
    public string? destroyChangeEffect;
    public int regionTargetType; // RegionTargetType
    public int regionType; // RegionActiveType
    public int[]? regionTypeParams; // EnterActive: wait until an empty region resets
    public int validTimeLife; // how long it stays active; -1 = no limit
    public int timeLifeType; // RegionLifeType
    public int timeLife; // -1 = no limit
    public int shapeType; // LevelSceneRegionType
    public int[]? shapeParams; // radius, or the lengths along x and z
    public int shapeSpeed; // growth of a circle
    public int pandoraId; // battle script open while it is active; 0 = none
    public int regionNum; // most regions of this kind for one owner, the oldest gives way; 0 = no limit

    /// <summary>Effects and times of leaving and arriving through a portal.</summary>
    public sealed class TranferEffect
    {
        public string? outEffect;
        public int outTime;
        public string? inEffect;
        public int inTime;
    }

    public sealed class EnterEffect
    {
        public string? effect;
        public int time;
    }

    public sealed class InEffect
    {
        public string? effect;
        public int time;
    }

    public sealed class OutEffect
    {
        public string? effect;
        public int time;
    }
}

public sealed class SceneRegionsConfig : KeyedTable<SceneRegionConfig>;
