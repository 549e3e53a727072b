using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

public sealed class PetConfig
{
    public int id;
    /// <summary>The initialId of the passive skill that the hero receives from the pet.</summary>
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)]
    public int skill;
    /// <summary>The timeline that the pet plays when a script calls UnitPetFreeSkill.</summary>
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)]
    public string? skillAction;
    /// <summary>The roles in which the pet's skill is active: 1 = main pet, 2 = secondary pet.</summary>
    public int[]? works;
    /// <summary>The pet's model in the Models/Monster folder.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)]
    public string? resId;
    /// <summary>The file in the Animation folder that contains the pet's animation clips.</summary>
    public string? aniClipPath;
    /// <summary>The clips that the pet can play while it is idle.</summary>
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")]
    public string[]? idleAniNames;
    /// <summary>The clips that the pet can play while it follows its hero.</summary>
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")]
    public string[]? runAniNames;
    /// <summary>The effect that is shown on the ground below the pet. The path is relative to the Effect folder.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? footEffect;
    /// <summary>The scale of the ground effect. 1 = original size, 0 = invisible.</summary>
    public float footEffectSize;
    /// <summary>The visual effects attached to the pet. eff is a file in the Effect folder, and bind is the attachment point on the model.</summary>
    public Effect[]? effects;
    public int score;

    /// <summary>An effect and its attachment point.</summary>
    public sealed class Effect
    {
        public string? bind;
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
    }
}

public sealed class PetsConfig : KeyedTable<PetConfig>;
