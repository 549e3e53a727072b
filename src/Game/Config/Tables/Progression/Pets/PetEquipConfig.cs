using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>Equipment of a pet.</summary>
public sealed class PetEquipConfig
{
    public int id;
    public bool isCore; // its looks and skill take the place of the pet's
    [Names(typeof(SkillConfig))] public int skill; // passive skill for the hero; 0 = none
    [Names(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillAction; // skill action file
    public int[]? works; // 1 = on the main pet, 2 = on any other
    [Names(typeof(Prefab), ResourceDefine.MODEL_MONSTER)] public string? resId; // model
    public string? aniClipPath; // folder of the clips
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [Names(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    [Names(typeof(Prefab), ResourceDefine.EFFECT)] public string? footEffect;
    public float footEffectSize;
    public Effect[]? effects;
    [Names(typeof(EquipAttrConfig))] public int equipBasicAttr;
    [Names(typeof(EquipAttrConfig))] public int equipMainAttr;
    public int score;

    /// <summary>An effect and its binding point.</summary>
    public sealed class Effect
    {
        public string? bind;
        [Names(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
    }
}

public sealed class PetEquipsConfig : KeyedTable<PetEquipConfig>;
