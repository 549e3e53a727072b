/*
 * Collects what a partner's soul links and title give, and later hands it to an actor. The
 * constructor does the reading: each active link goes through AddLink, then one resonance and the
 * title go through Add, all filling the same lists. GiveTo applies the attribute ids and effects,
 * while RoleAttrs is only exposed for the caller to use. A null partner leaves the lists empty, so
 * GiveTo then changes nothing.
 */
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Netprotocol;

namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>What the links and the title of one soul partner give: to the hero for its own partner, else to the partner's monster.</summary>
public sealed class SoulLinkGifts
{
    private const int HighestLevel = 20;

    private readonly List<int> _attrs = [];
    private readonly List<EquipRandConfig> _rands = [];
    private readonly List<SoulLinkConfig.RoleAttr> _roleAttrs = [];

    public SoulLinkGifts(BattlePartnerInfo? partner)
    {
        if (partner == null)
            return;
        var levels = new List<int>();
        int unlocked = 0;
        foreach (var link in partner.SoulLink)
        {
            // A link with no row, or whose row has isShow set, gives nothing and does not count
            // towards a resonance.
            if (DataManager.GetContainer<SoulLinksConfig>().GetData(link.Config) is not { isShow: false } row)
                continue;
            // Counted before the active check, because the resonance by number needs only unlocked
            // links.
            if (link.Status >= (int)SoulLinkLockState.Unlock)
                unlocked++;
            if (!IsActive(link))
                continue;
            AddLink(row);
            // A level outside 1 to 20 only keeps the link out of the resonance by level; its own
            // gifts were already added above.
            if (link.Level is >= 1 and <= HighestLevel)
                levels.Add(link.Level);
            else
                GameLog.LogError("SoulLink Lv Out Range 20");
        }
        if (FindResonance(levels, unlocked) is { } resonance)
            Add(resonance.baseAttrs, resonance.randAttrs);
        if (DataManager.GetContainer<TitlessConfig>().GetData(partner.TitleId) is { } title)
            Add(title.basicAttrs, title.titleMainAttrs);
    }

    /// <summary>The shares of its usual attributes that a hero keeps, one for each attribute.</summary>
    public IReadOnlyList<SoulLinkConfig.RoleAttr> RoleAttrs => _roleAttrs;

    public static bool IsActive(VorelSoulLink link) => link.Status == (int)SoulLinkLockState.Active;

    public void GiveTo(BattleActor actor)
    {
        foreach (int id in _attrs)
            actor.CindralAddEquipAttr(id);
        if (_rands.Count > 0)
            actor.RandEffectControl.ApplyRandEffectsBySoulLink(_rands);
    }

    /// <summary>The resonance of the highest level that enough links reach; failing that, the one of their mere number.</summary>
    private static SoulLinkResonanceConfig? FindResonance(List<int> levels, int unlocked)
    {
        var resonances = DataManager.GetContainer<SoulLinkResonancesConfig>();
        // With levels 5, 3 and 3, this asks for level 5 with one link, then for level 3 with three
        // links, since higher links count for lower levels too.
        for (int level = HighestLevel; level > 0; level--)
            if (levels.Contains(level) && resonances.GetDataByLv(level, levels.Count(reached => reached >= level)) is { } row)
                return row;
        return unlocked > 0 ? resonances.GetDataByNum(unlocked) : null;
    }

    private void AddLink(SoulLinkConfig row)
    {
        // The first share for a pair of id and subId wins; later ones are dropped, not summed.
        foreach (var share in row.roleAttrs ?? [])
            if (!_roleAttrs.Exists(known => known.id == share.id && known.subId == share.subId))
                _roleAttrs.Add(share);
        _attrs.AddRange(row.attrs ?? []);
        Add(row.mainAttrs, row.randAttrs);
    }

    private void Add(int[]? attrs, int[]? rands)
    {
        _attrs.AddRange(attrs ?? []);
        foreach (int id in rands ?? [])
            if (DataManager.GetContainer<EquipRandsConfig>().GetData(id) is { } row)
                _rands.Add(row);
    }
}
