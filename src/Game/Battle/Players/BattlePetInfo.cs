using Frameward.Game.Config.Tables.Progression.Pets;

namespace Frameward.Game.Battle.Players;

/// <summary>Data of a player's pet.</summary>
public sealed class BattlePetInfo
{
    private const int MainPetRole = 1, SecondaryPetRole = 2;

    public int configId;
    public ulong uid;
    public int level;
    /// <summary>The base id of the pet's passive skill, which is the same for all levels of the skill. 0 if there is none.</summary>
    public int passiveSkill;
    /// <summary>The name of the timeline file (JSON or binary) of the pet's active skill.</summary>
    public string? skillActionJson;
    public ulong equipUid;
    public int equipConfigId;
    /// <summary>
    /// Whether this is the main pet, whose passive skill can be strengthened by the other pets. The pet that follows the hero is chosen separately.
    /// </summary>
    public bool isMain;

    /// <summary>Whether the hero benefits from the passive skill of this pet.</summary>
    public bool isWork;

    public string? avatarRes;
    /// <summary>The name of the file in the Animation folder that contains the pet's animation clips.</summary>
    public string? aniClipPath;
    /// <summary>The awakening level of the pet's equipped item.</summary>
    public int awakenLv;
    public string? footEffect;
    public float footEffectSize;
    public string[]? idleAniNames;
    public string[]? runAniNames;

    /// <summary>Effects by attachment point.</summary>
    public readonly OrderedMap<string, string> effects = new();

    /// <summary>Copies the skill and appearance from the configuration of the pet.</summary>
    public void ApplyConfig(PetConfig row)
    {
        (passiveSkill, skillActionJson, isWork) = (row.skill, row.skillAction, IsRoleIncluded(row.works));
        (avatarRes, aniClipPath, idleAniNames, runAniNames) = (row.resId, row.aniClipPath, row.idleAniNames, row.runAniNames);
        (footEffect, footEffectSize) = (row.footEffect, row.footEffectSize);
        effects.Clear();
        foreach (var effect in row.effects ?? [])
            effects[effect.bind ?? ""] = effect.eff ?? "";
    }

    /// <summary>Replaces the pet's skill and appearance with those of its equipped item.</summary>
    public void ApplyConfig(PetEquipConfig row)
    {
        (passiveSkill, skillActionJson, isWork) = (row.skill, row.skillAction, IsRoleIncluded(row.works));
        (avatarRes, aniClipPath, idleAniNames, runAniNames) = (row.resId, row.aniClipPath, row.idleAniNames, row.runAniNames);
        (footEffect, footEffectSize) = (row.footEffect, row.footEffectSize);
        effects.Clear();
        foreach (var effect in row.effects ?? [])
            effects[effect.bind ?? ""] = effect.eff ?? "";
    }

    private bool IsRoleIncluded(int[]? roles) => roles.AsSpan().Contains(isMain ? MainPetRole : SecondaryPetRole);
}
