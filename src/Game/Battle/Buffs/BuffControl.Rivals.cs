using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

// Buffs that cannot work together: one covers the other for good, or rests while the other works.
public sealed partial class BuffControl
{
    /// <summary>Ends the buffs that this one covers.</summary>
    public void OnBuffEnable(BaseBuff buff)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            var held = m_BuffList[i];
            if (held != buff && !held.IsDead && Matrix.CheckAddition(held.buffType, buff.buffType).status == BUFF_ADDITION_STATUS.Cover)
                held.SetDead(true);
        }
    }

    public void OnBuffDisable(BaseBuff buff) => HandleBuffHaloBaseLogic(buff, false);

    /// <summary>Whether a held buff may keep the new one from working.</summary>
    public bool NewBuffCoexitCheckEnable(BaseBuff buff)
    {
        foreach (var held in m_BuffList)
        {
            if (held != buff && !held.IsDead && IsOneOfTwo(held, buff, out _))
                return true;
        }
        return false;
    }

    /// <summary>Which of two buffs may work; both unless they are rivals.</summary>
    public static (bool newEnable, bool oldEnable) CheckTwoBuffCoexistStatus(BaseBuff newBuff, BaseBuff oldBuff)
    {
        if (!IsOneOfTwo(oldBuff, newBuff, out var rule))
            return (true, true);
        if (rule == BUFF_COEXIT_ONE_TYPE.None && newBuff.buffType == oldBuff.buffType && newBuff.subType == oldBuff.subType)
            rule = (BUFF_COEXIT_ONE_TYPE)newBuff.config.enableValue;

        bool? newWins = rule switch
        {
            BUFF_COEXIT_ONE_TYPE.Old => newBuff.m_HashCode < oldBuff.m_HashCode,
            BUFF_COEXIT_ONE_TYPE.New or BUFF_COEXIT_ONE_TYPE.HighLv => newBuff.m_HashCode > oldBuff.m_HashCode,
            BUFF_COEXIT_ONE_TYPE.Attr => WinsByValue(newBuff, oldBuff),
            _ => null,
        };
        return newWins is { } wins ? (wins, !wins) : (true, true);
    }

    /// <summary>Lets each resting buff challenge those that work, and switches over where it beats all its rivals.</summary>
    public void FilterCoexitBuff()
    {
        if (!HasRestingBuff())
            return;

        // Switching a buff raises events that can bring us here again, so the lists are this call's own.
        var working = ObjectPool<List<BaseBuff>>.Alloc();
        var beaten = ObjectPool<List<BaseBuff>>.Alloc();
        foreach (var buff in m_BuffList)
        {
            if (buff.IsWorking)
                working.Add(buff);
        }
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsDead && !buff.IsEnable)
                Challenge(buff, working, beaten);
        }

        var winners = working;
        winners.RemoveAll(static buff => buff.IsEnable);
        foreach (var buff in beaten)
            buff.BuffEnable(false);
        foreach (var buff in winners)
            buff.BuffEnable(true);
        ObjectPool<List<BaseBuff>>.Free(working);
        ObjectPool<List<BaseBuff>>.Free(beaten);
    }

    private bool HasRestingBuff() => m_BuffList.Exists(static buff => !buff.IsDead && !buff.IsEnable);

    /// <summary>A challenger that loses to nobody joins the working buffs and moves those that it beat out of them.</summary>
    /// <remarks>
    /// One that loses changes nothing, also not for those that it beat before. So it is meant, where three or more are rivals:
    /// a buff rests only for one that works.
    /// </remarks>
    private static void Challenge(BaseBuff challenger, List<BaseBuff> working, List<BaseBuff> beaten)
    {
        int first = beaten.Count;
        foreach (var holder in working)
        {
            bool isNewer = challenger.m_HashCode > holder.m_HashCode;
            var (newEnable, oldEnable) = isNewer ? CheckTwoBuffCoexistStatus(challenger, holder) : CheckTwoBuffCoexistStatus(holder, challenger);
            if (!(isNewer ? newEnable : oldEnable))
            {
                beaten.RemoveRange(first, beaten.Count - first);
                return;
            }
            if (!(isNewer ? oldEnable : newEnable))
                beaten.Add(holder);
        }
        for (int i = first; i < beaten.Count; i++)
            working.Remove(beaten[i]);
        working.Add(challenger);
    }

    private static bool IsOneOfTwo(BaseBuff held, BaseBuff added, out BUFF_COEXIT_ONE_TYPE rule)
    {
        var (status, subValue, enableValue) = Matrix.CheckAddition(held.buffType, added.buffType);
        rule = (BUFF_COEXIT_ONE_TYPE)enableValue;
        return status == BUFF_ADDITION_STATUS.Normal && subValue == (int)BUFF_COEXIT_TYPE.CoexitOne;
    }

    /// <summary>Null when the two cannot be compared. The parameters are: what to compare, an attribute's key, 1 if less is better.</summary>
    private static bool? WinsByValue(BaseBuff newBuff, BaseBuff oldBuff)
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
