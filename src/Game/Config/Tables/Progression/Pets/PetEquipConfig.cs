using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>Equipment of a pet.</summary>
public sealed class PetEquipConfig
{
    public int id;
    public bool isCore; // its looks and skill take the place of the pet's
    [RefersTo(typeof(SkillConfig))] public int skill; // passive skill for the hero; 0 = none
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillAction; // skill action file
    public int[]? works; // 1 = on the main pet, 2 = on any other
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)] public string? resId; // model
    public string? aniClipPath; // folder of the clips
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? footEffect;
    public float footEffectSize;
    public Effect[]? effects;
    [RefersTo(typeof(EquipAttrConfig))] public int equipBasicAttr;
    [RefersTo(typeof(EquipAttrConfig))] public int equipMainAttr;
    public int score;

    /// <summary>An effect and its binding point.</summary>
    public sealed class Effect
    {
        public string? bind;
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
    }
}

public sealed class PetEquipsConfig : KeyedTable<PetEquipConfig>;
