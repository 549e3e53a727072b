using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Makes the buff of a type, and keeps removed ones for the next time.</summary>
/// <remarks>
/// A buff can be removed from inside its own hooks, say by a heartbeat that kills. So it is only retired then, and stays as it
/// is until the next buff step of any actor begins, where no buff's code can be running.
/// </remarks>
internal static class BuffPool
{
    private static readonly Dictionary<BUFF_TYPE, Stack<BaseBuff>> s_FreeBuffsByType = [];
    private static readonly List<BaseBuff> s_RetiredBuffs = [];
    private static int s_StepCost, s_BuffCount, s_HaloCount;
    private static bool s_IsLimitLogged;

    /// <summary>All units together were offered too many in this step.</summary>
    public static bool IsStepBudgetSpent => s_StepCost > PeerLimits.MaxBuffsAddedPerStep;

    /// <summary>From here on, who can wait for the next step does, so that nothing is lost.</summary>
    public static bool IsHalfStepBudgetSpent => s_StepCost > PeerLimits.MaxBuffsAddedPerStep / 2;

    public static void ResetStepBudget() => s_StepCost = 0;

    /// <summary>False when this is one too many.</summary>
    /// <param name="cost">How many common offers take as long.</param>
    public static bool TrySpendStepBudget(int cost)
    {
        if (IsStepBudgetSpent)
            return false;
        s_StepCost += cost;
        if (!IsStepBudgetSpent)
            return true;
        GameLog.LogError($"More than {PeerLimits.MaxBuffsAddedPerStep} buffs in one step, so the others are not added");
        return false;
    }

    /// <summary>False when all units together have too many already.</summary>
    public static bool CanAddBuff(bool isHalo)
    {
        if (s_BuffCount < PeerLimits.MaxBuffs && !(isHalo && s_HaloCount >= PeerLimits.MaxHalos))
            return true;
        if (!s_IsLimitLogged)
            GameLog.LogError($"There are {s_BuffCount} buffs, {s_HaloCount} of them halos, so no more are added until some end");
        s_IsLimitLogged = true;
        return false;
    }

    public static BaseBuff GetOrCreate(BUFF_TYPE type)
    {
        var buff = s_FreeBuffsByType.TryGetValue(type, out var free) && free.TryPop(out var recycled) ? recycled : BuffTypeInfo.Get(type).Create();
        s_BuffCount++;
        if (buff.IsHalo)
            s_HaloCount++;
        return buff;
    }

    public static void Retire(BaseBuff buff)
    {
        s_RetiredBuffs.Add(buff);
        s_BuffCount--;
        if (buff.IsHalo)
            s_HaloCount--;
    }

    public static void RecycleRetired()
    {
        if (s_RetiredBuffs.Count == 0)
            return;
        foreach (var buff in s_RetiredBuffs)
        {
            if (!s_FreeBuffsByType.TryGetValue(buff.buffType, out var free))
                s_FreeBuffsByType[buff.buffType] = free = [];
            free.Push(buff);
        }
        s_RetiredBuffs.Clear();
    }

    public static void Clear()
    {
        s_FreeBuffsByType.Clear();
        s_RetiredBuffs.Clear();
        s_StepCost = s_BuffCount = s_HaloCount = 0;
        s_IsLimitLogged = false;
    }
}
