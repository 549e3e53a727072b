using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>A pet.</summary>
public sealed class PetConfig
{
    public int id;
    [Names(typeof(SkillConfig))] public int skill; // passive skill for the hero; 0 = none
    [Names(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillAction;
    public int[]? works; // 1 = as the main pet, 2 = as any other
    [Names(typeof(Template), ResourceDefine.MODEL_MONSTER)] public string? resId; // model
    public string? aniClipPath; // folder of the clips
    [Names(typeof(Clip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [Names(typeof(Clip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    [Names(typeof(Template), ResourceDefine.EFFECT)] public string? footEffect;
    public float footEffectSize;
    public Effect[]? effects;
    public int score;

    /// <summary>An effect and its binding point.</summary>
    public sealed class Effect
    {
        public string? bind;
        [Names(typeof(Template), ResourceDefine.EFFECT)] public string? eff;
    }
}

public sealed class PetsConfig : KeyedTable<PetConfig>;
