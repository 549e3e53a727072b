using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>An awakening level of pet equipment. The attributes and bonus effects of all lower levels also apply.</summary>
public sealed class PetEquipAwakenConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int attr;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
    public int score;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/*")] public string[]? battleIdleAniNames; // override the clips of the pet if not empty
    public AttachedEffect[]? battleIdleAniEffects;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? runAniEffect;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)] public string? awakenModel; // additional model that follows the hero
    public string? aniClipPath;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string? idleAniawaken;
    public IdleSize? idleSize;
    public string[]? hiddenEffects; // children of the model that are hidden
    public AttachedEffect[]? awakenEffects;

    public sealed class IdleSize
    {
        public float size;
        public float height;
    }
}

public sealed class PetEquipAwakensConfig : MultiKeyTable<PetEquipAwakenConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "level"];

    public PetEquipAwakenConfig? GetData(int id, int level) => Find(id, level);
}
