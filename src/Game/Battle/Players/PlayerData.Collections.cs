/*
 * Gathers a player's bonuses from sources beyond the plain equipment attributes and sorts them
 * into lists, some holding config ids and others affixes or finished attribute values. The Read
 * methods take the server's role data, while the Collect methods work from equipment already on
 * the player, a peak level id or the battle's player info. Equips must be filled before growth
 * resonance is collected, and jobConfig must be set before artifacts are. Most steps append
 * without clearing, so running one twice on the same player counts its bonuses twice.
 */
using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

// The player's bonuses from runes, artifacts and similar sources.
public partial class PlayerData
{
    // Maximum number of bonuses from one power stone. Prevents a huge list if the server sends an invalid power value.
    private const int MaxBonusesPerPowerStone = 100_000;

    /// <summary>
    /// Attribute ids from power stones. An id is repeated once for each time its bonus applies, so
    /// duplicates are meaningful and must be kept.
    /// </summary>
    public List<int> MysteryAttrList = [];
    public List<ItemSecretAttr> MysteryRandList = [];

    /// <summary>The player's runes. Null if there are none or if the level does not allow runes.</summary>
    public List<RuneData>? RuneList;

    public List<int> AppearanceComponentAttrList = [];
    /// <summary>The EquipRandConfig ids of the bonus effects from the parts of the hero's outfit.</summary>
    public List<int> AppearanceComponentRandList = [];

    /// <summary>Affixes of the player's heart source, the item that enables the hero's rage meter.</summary>
    public List<ItemSecretAttr> heartSourceBattleInfo = [];
    public List<int> HeartSourceSuitAttrList = [];
    /// <summary>The EquipRandConfig ids of the bonus effects from the player's heart source.</summary>
    public List<int> HeartSourceSuitRandAttrList = [];

    /// <summary>
    /// Holds ids from both the bonus shared by several pieces and the resonators of single pieces.
    /// Two pieces can add the same id, and both entries stay.
    /// </summary>
    public List<int> EquipGrowthResonanceAttrList = [];
    /// <summary>The EquipRandConfig ids of the bonus effects from the growth and resonance levels of the player's equipment.</summary>
    public List<int> EquipGrowthResonanceRandList = [];

    public List<int> PeakLevelAttrList = [];

    /// <summary>Bonuses to equipment attributes from the player's peak level, in percent (see <see cref="PeakLevelsConfig"/>).</summary>
    public Dictionary<(PeakLevelSpecialEquipAttrType Kind, int EquipType), int> PeakLevelSpecialAttr = [];

    public List<ArtifactMarkLevelConfig> ListArtifactMarks = [];
    /// <summary>The EquipRandConfig ids of the bonus effects from artifacts and artifact marks.</summary>
    public List<int> ListArtifactMarkRandAttr = [];
    /// <summary>
    /// Holds finished values instead of config ids, because level bonuses and extracted attributes
    /// are scaled for this player before they are stored.
    /// </summary>
    public List<(int NumType, PropertyField Field)> ListArtifactInspireAttr = [];
    public List<ItemSecretAttr> ListWishAttr = [];

    /// <summary>Equipment that was fused into artifacts. It still counts towards its set bonus, as if it were equipped.</summary>
    public List<int> ListArtifactSuitStone = [];

    /// <summary>
    /// Combines two independent sources: at most one bonus for the growth levels of the equipment
    /// as a whole, then one for each piece with a resonator and a resonance level above 0.
    /// </summary>
    public void CollectGrowResonance()
    {
        if (FindGrowthResonanceBonus() is { } resonance)
        {
            EquipGrowthResonanceAttrList.AddRange(resonance.baseAttrs ?? []);
            EquipGrowthResonanceRandList.AddRange(resonance.randAttrs ?? []);
        }
        foreach (var equip in Equips)
        {
            if (equip is not { SympathizeLevel: > 0, config.resonatorId: > 0 })
                continue;
            var sympathy = DataManager.GetContainer<EquipSympathizesConfig>().GetData(equip.config.resonatorId, equip.SympathizeLevel);
            EquipGrowthResonanceAttrList.AddRange(sympathy?.attrs ?? []);
            EquipGrowthResonanceRandList.AddRange(sympathy?.randAttrs ?? []);
        }
    }

    /// <summary>
    /// Reads only the row of the given peak level. Rows of lower levels are not added up, and an id
    /// below 1 or without a row adds nothing.
    /// </summary>
    public void CollectPeakLevel(int peakId)
    {
        if (peakId < 1 || DataManager.GetContainer<PeakLevelsConfig>().GetData(peakId) is not { } row)
            return;
        PeakLevelAttrList.AddRange(row.basicss ?? []);
        PeakLevelAttrList.AddRange(row.extras ?? []);
        foreach (var entry in row.entrys ?? [])
        {
            var key = ((PeakLevelSpecialEquipAttrType)entry.type, entry.equipType);
            // Entries with the same kind and equipment type are summed, so 5 and 3 give 8.
            PeakLevelSpecialAttr[key] = PeakLevelSpecialAttr.GetValueOrDefault(key) + entry.value;
        }
    }

    public void CollectArtifact(BattlePlayerInfo playerInfo)
    {
        if (playerInfo.ArtifactData is { } artifact)
        {
            foreach (var mark in artifact.ArtifactMarks)
                AddArtifactMarkAttributes(mark);
            foreach (var slot in artifact.ArtifactSlotDatas)
                AddArtifactSlotAttributes(slot);
            AddArtifactLevelAttributes(artifact.MaxLevel);
        }
        // These entries are handled even if the player has no artifact data.
        foreach (var entry in playerInfo.EntryAttrs)
        {
            // A positive index picks one of the attributes that can be extracted, counting from 1.
            // With index 0, the entry id is itself the id of a bonus effect. Negative indexes are
            // ignored.
            if (entry.Index > 0)
                AddExtractedAttribute(entry);
            else if (entry is { Index: 0, EntryId: > 0 })
                ListArtifactMarkRandAttr.Add(entry.EntryId);
        }
    }

    private void ReadPowerStones(BattleRoleBaseInfo role)
    {
        var levelType = BattleMain.Instance.GetLevelType();
        if (levelType is not (BATTLE_LEVEL_TYPE.Sumeru or BATTLE_LEVEL_TYPE.LzYiJie or BATTLE_LEVEL_TYPE.LzUpdate))
            return;
        // Only Sumeru levels outside of IsLiZhan let the number of bonuses grow with the stone's
        // power. Otherwise a stone gives its attribute once, whatever its power.
        bool isCountedOnce = levelType != BATTLE_LEVEL_TYPE.Sumeru || ClientPlayer.IsLiZhan;
        foreach (var stone in role.PowerStone)
        {
            if (stone is not { BaseInfo: { } item, SecretRealm: { Power: not 0 } realm })
                continue;
            // Affixes are filtered by their own level restrictions, so they can be added even if
            // the stone's attribute is rejected below.
            foreach (var affix in realm.AttrList)
                if (DataManager.GetContainer<MysteryRandsConfig>().GetData(affix.ConfigId) is { } rand
                    && BattleHelper.IsMysteryEnable(rand.effectives, levelType))
                    MysteryRandList.Add(affix);

            var row = DataManager.GetContainer<MysteryRaidItemsConfig>().GetData(item.ConfigId);
            if (row?.powerAttr is not { attr: not 0, value: not 0 } power || !BattleHelper.IsMysteryEnable(row.effectives, levelType))
                continue;
            // Integer division drops the remainder: power 250 with a value of 100 gives 2 bonuses,
            // and power 50 gives none. Clamping happens before the cast to int, and its lower
            // bound of 0 keeps Repeat from throwing on a negative count.
            int times = isCountedOnce ? 1 : (int)Math.Clamp((long)realm.Power / power.value, 0, MaxBonusesPerPowerStone);
            MysteryAttrList.AddRange(Enumerable.Repeat(power.attr, times));
        }
    }

    private void ReadRunes(BattleRoleBaseInfo role)
    {
        bool areDisabled = BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.Cindral or BATTLE_LEVEL_TYPE.KingTowerClimbing
            || BattleManager.Instance.HasRankWeekAttrDis(LeagueWeekAttrDisType.NoRune);
        if (areDisabled || role.RuneInfo.Count == 0)
            return;
        // Created only after the checks above, so null means no runes or runes disabled. The list
        // can still end up empty if none of the rune ids is in the config.
        RuneList = [];
        foreach (var rune in role.RuneInfo)
        {
            if (DataManager.GetContainer<ItemsConfig>().GetData(rune.ConfigId) is not { } item)
            {
                GameLog.LogFormat("Rune item id is not exist: {0}", rune.ConfigId);
                continue;
            }
            RuneList.Add(new RuneData { runeItemId = item.runeAttr, DynamicRandList = [.. rune.SecretRealm?.AttrList ?? []] });
            // Negative item scores count as 0, so a rune can't lower the fight score.
            FightScore += Math.Max(item.enchantScore, 0);
        }
    }

    private void ReadAppearanceComponents(BattleRoleBaseInfo role)
    {
        foreach (int id in role.FashionOnSlotPartList)
        {
            var row = DataManager.GetContainer<AppearanceComponentsConfig>().GetData(id);
            if (row == null)
                GameLog.LogFormat("AppearanceComponentConfig id is not exist: {0}", id);
            // A missing row is logged, but a part meant for another battle type is skipped
            // silently.
            if (row == null || !AppearFashionData.AppliesToCurrentBattle(row.typeAttr))
                continue;
            AppearanceComponentAttrList.AddRange((row.basicAttrs ?? []).Where(entry => entry.job == role.JobId).Select(entry => entry.attr));
            AppearanceComponentRandList.AddRange((row.attrs ?? []).Where(entry => entry.job == role.JobId).Select(entry => entry.attr));
        }
    }

    private void ReadHeartSource(HeartSourceBattleInfo? heartSource)
    {
        if (heartSource == null)
            return;
        // These assignments replace the lists with copies instead of appending, unlike most of the
        // other sources. Without a heart source, the lists stay as they were.
        heartSourceBattleInfo = [.. heartSource.Attr];
        HeartSourceSuitAttrList = [.. heartSource.AttrId];
        HeartSourceSuitRandAttrList = [.. heartSource.SuitAttrId];
    }

    /// <summary>
    /// Returns the bonus for wearing several pieces of equipment with a high growth level, or null if there is none. A bonus for a higher level takes
    /// precedence over a bonus for more pieces.
    /// </summary>
    private EquipGrowthResonanceConfig? FindGrowthResonanceBonus()
    {
        var resonances = DataManager.GetContainer<EquipGrowthResonancesConfig>();
        if (Equips.Count < resonances.m_iMinEquipCount)
            return null;
        var (min, max) = resonances.GetMinMaxGrowthLv();
        // Tries the levels that the pieces actually have, highest first, after lowering those
        // above the maximum to it. With a maximum of 10, levels 12, 10, 10 and 8 first look up 3
        // pieces at level 10. If there is no such row, 4 pieces at level 8 are tried.
        foreach (int level in Equips.Select(equip => Math.Min(equip.GrowthLv, max)).OrderDescending())
            if (level >= min && resonances.GetData(Equips.Count(equip => equip.GrowthLv >= level), level) is { } row)
                return row;
        return null;
    }

    private void AddArtifactMarkAttributes(ArtifactMark mark)
    {
        if (mark.Level < 1 || DataManager.GetContainer<ArtifactMarkLevelsConfig>().GetData(mark.Id, mark.Level) is not { } row)
            return;
        ListArtifactMarks.Add(row);
        ListArtifactMarkRandAttr.AddRange(row.rands ?? []);
        // One attribute id can expand to several entries, each stored as its own attribute.
        foreach (int id in row.attrs ?? [])
            foreach (var entry in EquipAttrsConfig.GetEntries(id))
                AddArtifactAttribute(entry.numType, entry.CreateField());
    }

    private void AddArtifactSlotAttributes(ArtifactSlotData slot)
    {
        if (slot.ItemId < 1)
            return;
        var item = DataManager.GetContainer<ItemsConfig>().GetData(slot.ItemId);
        // If the item's config is missing, only its own attributes and effects are lost. The wish
        // affixes and the fused equipment below are still added.
        foreach (var entry in item?.inspireAttrs ?? [])
            AddArtifactAttribute(entry.numType, entry.CreateField());
        ListArtifactMarkRandAttr.AddRange(item?.randAttrs ?? []);
        ListWishAttr.AddRange(slot.ItemArtifactInfo?.ItemWishInfo?.AttrList ?? []);
        if (slot.Fusion > 0)
            ListArtifactSuitStone.Add(slot.Fusion);
    }

    private void AddArtifactLevelAttributes(int level)
    {
        foreach (var step in DataManager.GetContainer<BattleGlobalsConfig>().Global.artifactMarkLevelAttrs ?? [])
        {
            // Without a job config, no step matches. A count of 0 is skipped because it is the
            // divisor below.
            if (step.job != jobConfig?.id || step.count == 0)
                continue;
            // Only full steps count: with a count of 10, level 25 gives twice the value and level
            // 9 gives zero times the value.
            foreach (var entry in EquipAttrsConfig.GetEntries(step.attr))
                AddArtifactAttribute(entry.numType, entry.CreateField(entry.GetFixedPointValue() * ((long)level / step.count)));
        }
    }

    /// <summary>Adds an attribute that was extracted from equipment. Its value is scaled and limited as defined in the config tables.</summary>
    private void AddExtractedAttribute(EntryAttr entry)
    {
        // The index counts from 1 and the caller has checked that it is positive, so only the
        // upper bound is tested here.
        if (DataManager.GetContainer<EquipAttrMainAttrsConfig>().GetData(entry.EntryId) is not { equipMainAttrMax: not 0, equipExtractions: { } choices } row
            || entry.Index > choices.Length)
            return;
        var chosen = choices[entry.Index - 1];
        var limit = DataManager.GetContainer<EquipAttrMainAttrMaxsConfig>().GetData(chosen.mainType, chosen.subType, chosen.numType);
        // Limiting the value before scaling matters: with a limit of 100 and a percentage of 80, a
        // value of 150 becomes 100 and then 80. Limiting only afterwards would give 100.
        var value = ClampToLimit(chosen.GetFixedPointValue());
        // For negative values the percentage works in reverse, so a higher one shrinks the
        // penalty. At 70, a value of 100 becomes 70, while -100 becomes -50.
        value *= new FFactor(value.IsNegative ? 120 - row.equipMainAttrMax : row.equipMainAttrMax, 100);
        if (limit is { ratio: not 0 })
            value *= FFactor.NewVFactorF1000(limit.ratio);
        // The value is limited again because the ratio can raise it above the maximum.
        AddArtifactAttribute(chosen.numType, chosen.CreateField(ClampToLimit(value)));

        // The limit is symmetric, so negative values stop at -max. Without a limit row, the value
        // is returned unchanged.
        FFactor ClampToLimit(FFactor amount)
        {
            if (limit == null)
                return amount;
            var max = FFactor.NewVFactorF1000(limit.max);
            return amount.IsNegative ? FFactor.Max(amount, -max) : FFactor.Min(amount, max);
        }
    }

    /// <summary>
    /// Every artifact attribute is stored through this method, which drops null fields so that
    /// readers of the list don't have to check for them.
    /// </summary>
    private void AddArtifactAttribute(int numType, PropertyField? field)
    {
        if (field != null)
            ListArtifactInspireAttr.Add((numType, field));
    }
}
