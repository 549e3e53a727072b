using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>A piece of pet equipment.</summary>
public sealed class PetEquipConfig
{
    public int id;
    public bool isCore; // overrides the appearance and the skill of the pet
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int skill; // passive skill of the hero; 0 = none
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillAction; // skill timeline
    public int[]? works; // 1 = as the main pet, 2 = as another pet
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)] public string? resId; // model
    public string? aniClipPath; // folder of the animation clips
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? footEffect;
    public float footEffectSize;
    public Effect[]? effects;
    [RefersTo(typeof(EquipAttrConfig))] public int equipBasicAttr;
    [RefersTo(typeof(EquipAttrConfig))] public int equipMainAttr;
    public int score;

    /// <summary>An effect and its attachment point.</summary>
    public sealed class Effect
    {
        public string? bind;
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
    }
}

public sealed class PetEquipsConfig : KeyedTable<PetEquipConfig>;
