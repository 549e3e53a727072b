using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>An equipped cosmetic item, including the bonuses from the badges in its slot.</summary>
public sealed class FashionData
{
    public ulong FashionUid;
    public int ConfigId;

    /// <summary>Id of the item's bonus effect, or 0 if it has none.</summary>
    public int RangId;

    /// <summary>Configuration of the item. If it is null, the item has no effect.</summary>
    public FashionConfig? Config;

    public readonly List<int> FashionSlotAttrs = [];
    /// <summary>The ids of the badges' bonus effects (EquipRandConfig). Only effects that increase the levels of passive skills are applied.</summary>
    public readonly List<int> FashionSlotRands = [];
    public BattleFashionDisplayData displayData;

    /// <summary>Creates the item with its normal appearance. While the hero wears a battle costume, a different appearance is shown.</summary>
    public FashionData(int configId, Sex sex)
    {
        ConfigId = configId;
        Config = DataManager.GetContainer<FashionsConfig>().GetData(configId);
        if (Config != null)
            displayData = new BattleFashionDisplayData(Config, sex, false);
    }

    /// <summary>Adds the bonuses of all badges that this item's quality unlocks.</summary>
    public void InitBadgeInfo(PlayerData? playerData)
    {
        FashionSlotAttrs.Clear();
        FashionSlotRands.Clear();
        if (Config == null || playerData?.GetFashionPosData(Config.type) is not { } slot
            || DataManager.GetContainer<FashionPossConfig>().GetData(Config.type) is not { types: not null, unlocks: { } unlocks })
            return;
        foreach (var badge in slot.m_List)
            foreach (var unlock in unlocks)
                if (unlock.pos == badge.pos && unlock.minQuality <= Config.quality && Config.quality <= unlock.maxQuality)
                    AddBadgeBonuses(slot.FindBadgeBonuses(badge));
    }

    private void AddBadgeBonuses(FashionPosUpgradeConfig? badge)
    {
        if (badge is { basicAttr: not 0 })
            FashionSlotAttrs.Add(badge.basicAttr);
        if (badge is { otherAttr: not 0 })
            FashionSlotRands.Add(badge.otherAttr);
    }
}

/// <summary>The appearance selected for a cosmetic slot, and the bonuses of all appearances that the player owns for this slot.</summary>
public sealed class AppearFashionData
{
    /// <summary>Whether the player has overridden the appearance of the equipped cosmetic item.</summary>
    public bool isTypeChange;

    public readonly List<int> attrs = [];
    /// <summary>The EquipRandConfig ids of the bonus effects granted by the player's cosmetics for this slot.</summary>
    public readonly List<int> rands = [];
    public int currentAppearId;
    public bool isHide;
    public BattleFashionDisplayData displayData;

    public AppearFashionData(FashionOnSlotInfo info, int jobId, Sex sex)
    {
        var appearances = DataManager.GetContainer<AppearanceChangesConfig>();
        (currentAppearId, isHide) = (info.CurAppearanceId, info.Hide);
        if (currentAppearId != 0 && !isHide && appearances.GetData(currentAppearId) is { } currentAppearance)
        {
            isTypeChange = true;
            displayData = new BattleFashionDisplayData(currentAppearance, sex, info.CurPresetInfo);
        }
        foreach (int id in info.AppearanceIdList)
        {
            if (appearances.GetData(id) is not { } row || !AppliesToCurrentBattle(row.typeAttr))
                continue;
            attrs.AddRange((row.basicAttrs ?? []).Where(entry => entry.job == jobId).Select(entry => entry.attr));
            rands.AddRange((row.attrs ?? []).Where(entry => entry.job == jobId).Select(entry => entry.attr));
        }
    }

    /// <summary>
    /// Returns whether attributes for the given <see cref="BATTLE_TYPE"/> are active in the current battle. Training and endless battles count as PvE.
    /// </summary>
    public static bool AppliesToCurrentBattle(int typeAttr) =>
        (BATTLE_TYPE)typeAttr == (ClientPlayer.BattleType is BATTLE_TYPE.Train or BATTLE_TYPE.Endless ? BATTLE_TYPE.PVE : ClientPlayer.BattleType);
}
