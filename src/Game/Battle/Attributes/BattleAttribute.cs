using System.Diagnostics.CodeAnalysis;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>The attributes and HP of a unit. Use <see cref="ChangeHp"/> to heal or damage the unit.</summary>
public sealed partial class BattleAttribute : IAttributeValueProvider
{
    // The attributes that increase with the hero's level, in the order used by GetLevelGrowth.
    private static readonly int[] _levelGrowthAttributes =
    [
        AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MaxHp), AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MaxMp),
        AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyAtk), AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicAtk),
        AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyDef), AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicDef),
        AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.DexRate), AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.DodgeRate),
        AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyCritRate), AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicCritRate),
        AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseStr), AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseSou),
        AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseSpirit), AttributeSlots.GetSlot(BATTLE_BASE_ATTR.BaseIntel),
    ];

    private OriginProperty originData;
    private OverlayProperty overlayData;
    private FFactor[] lvOverlayData;

    public BattleAttribute(BattleUnit owner, UnitAttrConfig? config, int lv)
    {
        Owner = owner;
        ResetAttr(config, lv);
    }

    public BattleUnit Owner { get; }

    /// <summary>The id of the unit's attribute configuration, or 0 for none.</summary>
    public int UnitAttrId { get; private set; }

    public int Level { get; private set; }

    /// <summary>Whether the unit is in its rage state, which uses different attribute values.</summary>
    public bool IsAngrying { get; set; }

    /// <summary>
    /// Replaces the base values with those of another configuration, removes all bonuses and the shield, and sets the HP to its initial value, which can be
    /// less than the maximum.
    /// </summary>
    [MemberNotNull(nameof(originData), nameof(overlayData), nameof(lvOverlayData))]
    public void ResetAttr(UnitAttrConfig? config, int lv)
    {
        UnitAttrId = config?.id ?? 0;
        originData = new OriginProperty(config, this);
        overlayData = new OverlayProperty(originData, this);
        lvOverlayData = [];
        Level = lv;
        ResetHpAndMp();
        Shield = 0;
    }

    public void ResetLevel(int lv)
    {
        Level = lv;
        ResetLevelOverlay();
    }

    /// <summary>Recalculates the attribute bonuses that a hero gets from its level. Other units have no such bonuses.</summary>
    public void ResetLevelOverlay()
    {
        for (int i = 0; i < lvOverlayData.Length; i++)
            overlayData.Discharge(ATTR_OVERLAY_TYPE.FixNumAdd, _levelGrowthAttributes[i], lvOverlayData[i]);
        lvOverlayData = [];

        if (Level < 1 || Owner is not BattleHero hero)
            return;
        var curve = DataManager.GetContainer<UnitAttrLvIntervalsConfig>().GetData(hero.UnitData.JobConfigData!.attriGrowth);
        if (curve?.intervals is not { Length: > 0 } intervals)
            return;

        lvOverlayData = GetLevelGrowth(intervals, Level);
        for (int i = 0; i < lvOverlayData.Length; i++)
            overlayData.Overlay(ATTR_OVERLAY_TYPE.FixNumAdd, _levelGrowthAttributes[i], lvOverlayData[i]);
    }

    public string GetDebugPrint() => BattleHelper.GetTypeInfoString(typeof(BattleAttribute), this);

    /// <summary>Returns the attributes in the format used for checksums.</summary>
    public BattleAttrSyncData GetSyncData() => new(overlayData.GetChecksumInput());

    private static FFactor[] GetLevelGrowth(UnitAttrLvIntervalConfig.Interval[] intervals, int level)
    {
        var gains = new FFactor[_levelGrowthAttributes.Length];
        Array.Fill(gains, new FFactor(0, 1000));
        int reachedLevel = 0;
        foreach (var interval in intervals)
        {
            if (reachedLevel >= level)
                break;
            int top = Math.Min(interval.maxLv, level), levels = top - reachedLevel;
            reachedLevel = top;
            if (DataManager.GetContainer<UnitAttrLvsConfig>().GetData(interval.lvId) is not { } row)
                continue;
            Add(gains, levels, row.maxHp, row.maxMp, row.phyAtk, row.magicAtk, row.phyDef, row.magicDef);
            AddFloatGains(gains.AsSpan(6), levels, row.dexRate, row.dodgeRate, row.phyCritRate, row.magicCritRate,
                row.baseStr, row.baseSou, row.baseBon, row.baseSpr);
        }
        return gains;

        static void Add(Span<FFactor> gains, int levels, params ReadOnlySpan<int> perLevel)
        {
            for (int i = 0; i < perLevel.Length; i++)
                gains[i] += new FFactor(perLevel[i] * levels * 1000L, 1000);
        }

        static void AddFloatGains(Span<FFactor> gains, int levels, params ReadOnlySpan<float> perLevel)
        {
            for (int i = 0; i < perLevel.Length; i++)
                gains[i] += FFactor.NewVFactorF1000(perLevel[i]) * levels;
        }
    }
}
