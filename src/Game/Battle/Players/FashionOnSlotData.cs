using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>One of a player's cosmetic slots and the badges in it.</summary>
public sealed class FashionOnSlotData
{
    public int m_FashionPos;
    public readonly List<FashionOnSlopPosData> m_List = [];
    public bool isHideAppear;

    public FashionOnSlotData(FashionOnSlotInfo info, int fashionPos)
    {
        (m_FashionPos, isHideAppear) = (fashionPos, info.Hide);
        for (int pos = 0; pos < info.List.Count; pos++)
            if (info.List[pos] is { Lock: false } unlockedSlot)
                m_List.Add(new FashionOnSlopPosData(unlockedSlot.Badge, unlockedSlot.Level, pos));
        FightScore = m_List.Sum(badge => FindBadgeBonuses(badge)?.score ?? 0);
    }

    public int FightScore { get; set; }

    /// <summary>Returns the bonuses of a badge in this slot, or null if the badge has none.</summary>
    public FashionPosUpgradeConfig? FindBadgeBonuses(FashionOnSlopPosData badge) =>
        DataManager.GetContainer<FashionPosUpgradesConfig>().GetData(badge.badge, badge.pos, badge.level, m_FashionPos);
}

/// <summary>A badge with its level and position in the slot.</summary>
public readonly record struct FashionOnSlopPosData(int badge, int level, int pos);
