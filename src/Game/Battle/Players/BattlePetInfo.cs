using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>One pet of a player.</summary>
public class BattlePetInfo
{
    public int configId;
    public ulong uid;
    public int level;
    public int passiveSkill;
    public string? skillActionJson;
    public ulong equipUid;
    public int equipConfigId;
    public bool isMain;
    public bool isWork;
    public string? avatarRes;
    public string? aniClipPath;
    public int awakenLv;
    public string? footEffect;
    public float footEffectSize;
    public string[]? idleAniNames;
    public string[]? runAniNames;

    /// <summary>Effects by the bind point that they hang at.</summary>
    public readonly Dictionary<string, string> effects = [];

    public BattlePetInfo()
    {
    }

    public BattlePetInfo(PetBaseInfo pet, PetConfig config)
    {
        (configId, uid, level) = (pet.ConfigID, pet.Uid, pet.Lv);
        (avatarRes, aniClipPath, idleAniNames, runAniNames) = (config.resId, config.aniClipPath, config.idleAniNames, config.runAniNames);
        (footEffect, footEffectSize) = (config.footEffect, config.footEffectSize);
    }
}
