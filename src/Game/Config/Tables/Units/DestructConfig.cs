using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A breakable object of the scene.</summary>
public sealed class DestructConfig
{
    public int id;
    [RefersTo(typeof(UNIT_CAMP))] public int camp;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_NPC)] public string? resId;
    public string? resAniid; // folder of the clips
    public int level;
    public int exp;
    public int type; // 1 = can be hit
    public bool isDestruct; // removed a second after it breaks
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? deadEffect;
    public int dropId;
    public IdleState[]? idleStates;
    public string? hitState; // clip played when a drop flies into it
    public int destructHitCount; // hits that break it
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_MODELBLOCK)] public string? ModelBlock; // layout of the cells it blocks

    /// <summary>The idle clip from a number of hits on.</summary>
    public sealed class IdleState
    {
        public string? res;
        public int state; // hits taken
    }
}

public sealed class DestructsConfig : KeyedTable<DestructConfig>;
