using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>An equipment slot of a player. The upgrades belong to the slot, so they are kept when the equipment is changed.</summary>
public sealed class EquipOnSlotData(EquipOnSlotInfo info, int slot)
{
    private const int QualityRequirementExemptionType = 2;

    /// <summary>The <see cref="EquipType"/> of the slot.</summary>
    public int Slot = slot;

    public int RefineLv = info.RefineLv;
    /// <summary>Unused.</summary>
    public bool Lock = info.Lock;

    // Item ids, 0 for none
    public int Enchanting = info.Enchanting;
    public int JewelryId = info.Jewelry;

    public List<ItemCoreInfo> CoreInfos { get; set; } = [.. info.CoreInfo];

    /// <summary>Returns whether any of the given artifact marks removes the equipment quality requirement for the given type of enhancement.</summary>
    public bool IsArtifactEffect(EquipConfig equipConfig, List<ArtifactMarkLevelConfig>? listArtifactMarks, SlotEnhancementType type) =>
        listArtifactMarks != null && listArtifactMarks.Exists(mark =>
            (mark.equitys ?? []).Any(grant => grant.type == QualityRequirementExemptionType && grant.id == (int)type && grant.subType == Slot)
            && (mark.equityConditions ?? []).Any(condition =>
                equipConfig.equipLv >= condition.id && equipConfig.quality >= condition.subType && equipConfig.equipType == condition.count));

    /// <summary>
    /// Returns the affixes of all active cores in this slot. Which cores are active depends on the given equipment and the type of the current level.
    /// </summary>
    public List<ItemSecretAttr> GetSlotVariableRand(EquipConfig equipConfig, List<ArtifactMarkLevelConfig>? listArtifactMarks)
    {
        int quality = IsArtifactEffect(equipConfig, listArtifactMarks, SlotEnhancementType.Cores) ? int.MaxValue : equipConfig.quality;
        return [.. GetActiveCores(quality).SelectMany(core => core.AttrList)];
    }

    public int GetSlotCoreDataScore(int equipQuality) => GetActiveCores(equipQuality).Sum(core => Math.Max(GetItemScore(core.CoreCfgId), 0));

    /// <summary>Returns the total score of the slot's enhancements. Cores only count if the equipment has the quality that they require.</summary>
    public int GetScore(int equipQuality) => GetItemScore(Enchanting) + GetItemScore(JewelryId) + GetSlotCoreDataScore(equipQuality);

    private static int GetItemScore(int id) => id == 0 ? 0 : DataManager.GetContainer<ItemsConfig>().GetData(id)?.enchantScore ?? 0;

    private IEnumerable<ItemCoreInfo> GetActiveCores(int quality) => CoreInfos.Where(core =>
        DataManager.GetContainer<MysteryRaidItemsConfig>().GetData(core.CoreCfgId) is { } row
        && row.needQuality <= quality
        && BattleHelper.IsMysteryEnable(row.effectives, BattleMain.Instance.GetLevelType()));
}

/// <summary>Types of enhancement for an equipment slot.</summary>
public enum SlotEnhancementType
{
    Cores = 1,
    Enchantment = 2,
    Jewel = 3,
}
