using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Creates buffs and recycles removed ones.</summary>
/// <remarks>A buff can be removed while its own code is running, so it is not reused before the next buff update.</remarks>
internal static class BuffPool
{
    private static readonly Dictionary<BUFF_TYPE, Stack<BaseBuff>> s_FreeBuffsByType = [];
    private static readonly List<BaseBuff> s_ReleasedBuffs = [];
    private static int s_StepCost, s_BuffCount, s_AuraCount;
    private static bool s_HasLoggedLimitError;

    /// <summary>Whether the limit for adding buffs in this logic step has been exceeded. All units share this limit.</summary>
    public static bool IsStepBudgetExceeded => s_StepCost > BattleLimits.MaxBuffCostPerStep;

    /// <summary>
    /// Whether more than half of this logic step's budget for adding buffs has been used. If so, auras do not affect any more units until the next step.
    /// </summary>
    public static bool IsStepBudgetHalfSpent => s_StepCost > BattleLimits.MaxBuffCostPerStep / 2;

    public static void ResetStepBudget() => s_StepCost = 0;

    /// <summary>Adds the processing cost of a buff to the total for this logic step. Returns false if the total exceeds the limit for one step.</summary>
    /// <param name="cost">The cost relative to a simple buff, which costs 1.</param>
    public static bool TrySpendStepBudget(int cost)
    {
        if (IsStepBudgetExceeded)
            return false;
        s_StepCost += cost;
        if (!IsStepBudgetExceeded)
            return true;
        GameLog.LogError(
            $"Too many buffs were added in one logic step (limit: {BattleLimits.MaxBuffCostPerStep}). Further buffs are ignored until the next step.");
        return false;
    }

    /// <summary>Returns whether another buff can be added without exceeding the limit. Auras have an additional limit.</summary>
    public static bool CanAddBuff(bool isAura)
    {
        if (s_BuffCount < BattleLimits.MaxBuffs && !(isAura && s_AuraCount >= BattleLimits.MaxAuras))
            return true;
        if (!s_HasLoggedLimitError)
            GameLog.LogError($"There are too many buffs ({s_BuffCount}, including {s_AuraCount} halos). Further buffs are ignored until some of these end.");
        s_HasLoggedLimitError = true;
        return false;
    }

    public static BaseBuff Acquire(BUFF_TYPE type)
    {
        var buff = s_FreeBuffsByType.TryGetValue(type, out var free) && free.TryPop(out var recycled) ? recycled : BuffTypeDefinition.Get(type).Create();
        s_BuffCount++;
        if (buff.IsHalo)
            s_AuraCount++;
        return buff;
    }

    public static void Release(BaseBuff buff)
    {
        s_ReleasedBuffs.Add(buff);
        s_BuffCount--;
        if (buff.IsHalo)
            s_AuraCount--;
    }

    public static void RecycleReleased()
    {
        if (s_ReleasedBuffs.Count == 0)
            return;
        foreach (var buff in s_ReleasedBuffs)
        {
            if (!s_FreeBuffsByType.TryGetValue(buff.buffType, out var free))
                s_FreeBuffsByType[buff.buffType] = free = [];
            free.Push(buff);
        }
        s_ReleasedBuffs.Clear();
    }

    public static void Clear()
    {
        s_FreeBuffsByType.Clear();
        s_ReleasedBuffs.Clear();
        s_StepCost = s_BuffCount = s_AuraCount = 0;
        s_HasLoggedLimitError = false;
    }
}
