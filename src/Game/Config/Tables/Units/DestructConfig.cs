using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>An object in the scene that can be destroyed.</summary>
public sealed class DestructConfig
{
    public int id;
    [RefersTo(typeof(UNIT_CAMP))] public int camp;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_NPC)] public string? resId;
    public string? resAniid; // clip folder
    public int level;
    public int exp;
    public int type; // 1 = can be hit
    public bool isDestruct; // removed one second after its destruction
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? deadEffect;
    public int dropId;
    public IdleState[]? idleStates;
    public string? hitState; // clip that is played when a drop flies into the object
    public int destructHitCount; // number of hits that destroy the object
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_MODELBLOCK)] public string? ModelBlock; // layout of the blocked cells

    /// <summary>The idle clip after a number of hits.</summary>
    public sealed class IdleState
    {
        public string? res;
        public int state; // number of received hits
    }
}

public sealed class DestructsConfig : KeyedTable<DestructConfig>;
