using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>The bonuses that a soul partner (a companion of the hero) gets from its soul links and title.</summary>
public sealed class SoulPartnerBonuses
{
    private const int MaxLevel = 20;

    /// <summary>The ids of attribute sets (EquipAttrConfig). Only their flat values are applied, not their percentages.</summary>
    private readonly List<int> _attributeSetIds = [];
    /// <summary>Bonus effects. Only attribute bonuses are applied; skill changes and battle scripts are ignored.</summary>
    private readonly List<EquipRandConfig> _bonusEffects = [];
    private readonly List<SoulLinkConfig.RoleAttr> _retainedHeroAttributes = [];

    public SoulPartnerBonuses(BattlePartnerInfo? partner)
    {
        if (partner == null)
            return;
        var levels = new List<int>();
        int unlockedCount = 0;
        foreach (var link in partner.SoulLink)
        {
            if (DataManager.GetContainer<SoulLinksConfig>().GetData(link.Config) is not { isShow: false } row)
                continue;
            if (link.Status >= (int)SoulLinkLockState.Unlock)
                unlockedCount++;
            if (!IsActive(link))
                continue;
            AddLinkBonuses(row);
            if (link.Level is >= 1 and <= MaxLevel)
                levels.Add(link.Level);
            else
                GameLog.LogError("SoulLink Lv Out Range 20");
        }
        if (FindResonanceBonus(levels, unlockedCount) is { } resonance)
            AddAttributes(resonance.baseAttrs, resonance.randAttrs);
        if (DataManager.GetContainer<TitlessConfig>().GetData(partner.TitleId) is { } title)
            AddAttributes(title.basicAttrs, title.titleMainAttrs);
    }

    /// <summary>The hero keeps a percentage of these attributes when taking on the partner's attributes.</summary>
    public IReadOnlyList<SoulLinkConfig.RoleAttr> RetainedHeroAttributes => _retainedHeroAttributes;

    public static bool IsActive(VorelSoulLink link) => link.Status == (int)SoulLinkLockState.Active;

    /// <summary>Applies the bonuses to the summoned soul partner, or to the hero who has taken on the partner's attributes.</summary>
    public void ApplyTo(BattleActor actor)
    {
        foreach (int id in _attributeSetIds)
            actor.CindralAddEquipAttr(id);
        if (_bonusEffects.Count > 0)
            actor.RandEffectControl.ApplyRandEffectsBySoulLink(_bonusEffects);
    }

    /// <summary>
    /// Returns the bonus for having several soul links, or null if there is none. Bonuses based on the levels of the links take precedence over bonuses based
    /// on the number of links.
    /// </summary>
    private static SoulLinkResonanceConfig? FindResonanceBonus(List<int> levels, int unlockedCount)
    {
        var resonances = DataManager.GetContainer<SoulLinkResonancesConfig>();
        for (int level = MaxLevel; level > 0; level--)
            if (levels.Contains(level) && resonances.GetDataByLv(level, levels.Count(linkLevel => linkLevel >= level)) is { } row)
                return row;
        return unlockedCount > 0 ? resonances.GetDataByNum(unlockedCount) : null;
    }

    private void AddLinkBonuses(SoulLinkConfig row)
    {
        foreach (var roleAttr in row.roleAttrs ?? [])
            if (!_retainedHeroAttributes.Exists(existing => existing.id == roleAttr.id && existing.subId == roleAttr.subId))
                _retainedHeroAttributes.Add(roleAttr);
        _attributeSetIds.AddRange(row.attrs ?? []);
        AddAttributes(row.mainAttrs, row.randAttrs);
    }

    private void AddAttributes(int[]? attrs, int[]? rands)
    {
        _attributeSetIds.AddRange(attrs ?? []);
        foreach (int id in rands ?? [])
            if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) is { } row)
                _bonusEffects.Add(row);
    }
}
