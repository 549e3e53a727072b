using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

// Handles mutually exclusive buffs. Depending on the configuration, one buff removes the other, or disables it while both exist.
public sealed partial class BuffControl
{
    /// <summary>Ends all buffs that are replaced by the given one.</summary>
    public void OnBuffEnable(BaseBuff buff)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            var existing = m_BuffList[i];
            if (existing != buff && !existing.IsDead && StackingRules.CheckAddition(existing.buffType, buff.buffType).status == BUFF_ADDITION_STATUS.Cover)
                existing.SetDead(true);
        }
    }

    /// <summary>Notifies the owners of all auras affecting the actor that the buff has been disabled.</summary>
    public void OnBuffDisable(BaseBuff buff) => HandleBuffHaloBaseLogic(buff, false);

    /// <summary>Returns whether the buff is mutually exclusive with any existing buff.</summary>
    public bool NewBuffCoexitCheckEnable(BaseBuff buff)
    {
        foreach (var existing in m_BuffList)
        {
            if (existing != buff && !existing.IsDead && AreMutuallyExclusive(existing, buff, out _))
                return true;
        }
        return false;
    }

    /// <summary>Returns whether each of the two buffs can be enabled. Both can be enabled unless they are mutually exclusive.</summary>
    public static (bool newEnable, bool oldEnable) CheckTwoBuffCoexistStatus(BaseBuff newBuff, BaseBuff oldBuff)
    {
        if (!AreMutuallyExclusive(oldBuff, newBuff, out var rule))
            return (true, true);
        if (rule == BUFF_COEXIT_ONE_TYPE.None && newBuff.buffType == oldBuff.buffType && newBuff.subType == oldBuff.subType)
            rule = (BUFF_COEXIT_ONE_TYPE)newBuff.config.enableValue;

        bool? isNewBuffActive = rule switch
        {
            BUFF_COEXIT_ONE_TYPE.Old => newBuff.m_HashCode < oldBuff.m_HashCode,
            BUFF_COEXIT_ONE_TYPE.New or BUFF_COEXIT_ONE_TYPE.HighLv => newBuff.m_HashCode > oldBuff.m_HashCode,
            BUFF_COEXIT_ONE_TYPE.Attr => DoesNewBuffHavePriority(newBuff, oldBuff),
            _ => null,
        };
        return isNewBuffActive is { } wins ? (wins, !wins) : (true, true);
    }

    /// <summary>
    /// Re-evaluates which of the mutually exclusive buffs are enabled. For example, re-enables a buff when the buff that blocked it has ended.
    /// </summary>
    public void FilterCoexitBuff()
    {
        if (!HasDisabledBuff())
            return;

        // Use separate lists for each call, because enabling a buff raises events that can call this method again.
        var activeBuffs = ObjectPool<List<BaseBuff>>.Alloc();
        var replacedBuffs = ObjectPool<List<BaseBuff>>.Alloc();
        foreach (var buff in m_BuffList)
        {
            if (buff.IsActive)
                activeBuffs.Add(buff);
        }
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsDead && !buff.IsEnable)
                AddToActiveBuffsIfAllowed(buff, activeBuffs, replacedBuffs);
        }

        var newlyActiveBuffs = activeBuffs;
        newlyActiveBuffs.RemoveAll(static buff => buff.IsEnable);
        foreach (var buff in replacedBuffs)
            buff.BuffEnable(false);
        foreach (var buff in newlyActiveBuffs)
            buff.BuffEnable(true);
        ObjectPool<List<BaseBuff>>.Free(activeBuffs);
        ObjectPool<List<BaseBuff>>.Free(replacedBuffs);
    }

    private bool HasDisabledBuff() => m_BuffList.Exists(static buff => !buff.IsDead && !buff.IsEnable);

    /// <summary>Activates a buff, unless an active buff has priority over it. Any active buffs that it replaces are moved to replacedBuffs.</summary>
    private static void AddToActiveBuffsIfAllowed(BaseBuff challenger, List<BaseBuff> activeBuffs, List<BaseBuff> replacedBuffs)
    {
        int firstReplaced = replacedBuffs.Count;
        foreach (var activeBuff in activeBuffs)
        {
            bool isNewer = challenger.m_HashCode > activeBuff.m_HashCode;
            var (newEnable, oldEnable) = isNewer ? CheckTwoBuffCoexistStatus(challenger, activeBuff) : CheckTwoBuffCoexistStatus(activeBuff, challenger);
            if (!(isNewer ? newEnable : oldEnable))
            {
                replacedBuffs.RemoveRange(firstReplaced, replacedBuffs.Count - firstReplaced);
                return;
            }
            if (!(isNewer ? oldEnable : newEnable))
                replacedBuffs.Add(activeBuff);
        }
        for (int i = firstReplaced; i < replacedBuffs.Count; i++)
            activeBuffs.Remove(replacedBuffs[i]);
        activeBuffs.Add(challenger);
    }

    private static bool AreMutuallyExclusive(BaseBuff existing, BaseBuff newBuff, out BUFF_COEXIT_ONE_TYPE rule)
    {
        var (status, subValue, enableValue) = StackingRules.CheckAddition(existing.buffType, newBuff.buffType);
        rule = (BUFF_COEXIT_ONE_TYPE)enableValue;
        return status == BUFF_ADDITION_STATUS.Normal && subValue == (int)BUFF_COEXIT_TYPE.CoexitOne;
    }

    /// <summary>Returns whether the new buff has priority over the old one, or null if they cannot be compared.</summary>
    /// <remarks>
    /// The enableParams in the buff config define the comparison: [0] is a <see cref="BUFF_COEXISTONE_ATTRCOMPARE_TYPE"/>. For Attr, [1] is the main attribute
    /// type, [2] is the subtype, and [3] is 1 if the lower value has priority.
    /// </remarks>
    private static bool? DoesNewBuffHavePriority(BaseBuff newBuff, BaseBuff oldBuff)
    {
        if (newBuff.config.enableParams is not [var compare, ..] rule || oldBuff.config.enableParams is not [var other, ..] || compare != other)
        {
            GameLog.LogError("add buff check coexist with attr, enableParams error!");
            return null;
        }
        return (BUFF_COEXISTONE_ATTRCOMPARE_TYPE)compare switch
        {
            BUFF_COEXISTONE_ATTRCOMPARE_TYPE.BattleEffectAttrDamageRate => newBuff.BattleEffectAttrDamageRate >= oldBuff.BattleEffectAttrDamageRate,
            BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr when rule.Length < 4 => true,
            BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr when rule[3] == 1 => Value(newBuff) < Value(oldBuff),
            BUFF_COEXISTONE_ATTRCOMPARE_TYPE.Attr => Value(newBuff) >= Value(oldBuff),
            _ => null,
        };

        static FFactor Value(BaseBuff buff) => buff.config.enableParams is [_, var main, var sub, ..] ? buff.GetBuffAttrValue(main, sub) : FFactor.zero;
    }
}
