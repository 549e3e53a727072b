using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>A pet.</summary>
public sealed class PetConfig
{
    public int id;
    /// <summary>
    /// The initialId of a passive skill. Its hero gets the equipRandIds of its level 1, or of a higher one if other pets raise that of the main pet.
    /// </summary>
    [RefersTo(typeof(SkillConfig))] public int skill;
    /// <summary>The timeline of its trick, which it plays when a script calls UnitPetFreeSkill.</summary>
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillAction;
    /// <summary>When the skill counts, in a list: 1 as the main pet, 2 as any other.</summary>
    public int[]? works;
    /// <summary>Its figure, of Models/Monster.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)] public string? resId;
    /// <summary>The family of clips that moves it.</summary>
    public string? aniClipPath;
    /// <summary>The clip while it waits, in a list.</summary>
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    /// <summary>The clip while it follows, in a list.</summary>
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    /// <summary>The effect on the floor below it, a file of Effect.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? footEffect;
    /// <summary>How large that is: 1 as in its file, and without a value nobody sees it.</summary>
    public float footEffectSize;
    /// <summary>Effects that it wears: eff names a file of Effect, and bind the place of the figure where it hangs.</summary>
    public Effect[]? effects;
    public int score;

    /// <summary>An effect and its binding point.</summary>
    public sealed class Effect
    {
        public string? bind;
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
    }
}

public sealed class PetsConfig : KeyedTable<PetConfig>;
