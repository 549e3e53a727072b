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
    private static readonly Dictionary<BUFF_TYPE, Stack<BaseBuff>> s_Free = [];
    private static readonly List<BaseBuff> s_Retired = [];
    private static int s_Offers, s_Buffs, s_Halos;
    private static bool s_HasRefused;

    /// <summary>All units together were offered too many in this step.</summary>
    public static bool IsSpent => s_Offers > PeerBounds.MostBuffsInStep;

    /// <summary>From here on, who can wait for the next step does, so that nothing is lost.</summary>
    public static bool IsHalfSpent => s_Offers > PeerBounds.MostBuffsInStep / 2;

    public static void BeginStep() => s_Offers = 0;

    /// <summary>False when this is one too many.</summary>
    /// <param name="weight">How many common offers take as long.</param>
    public static bool TryCountOffer(int weight)
    {
        if (IsSpent)
            return false;
        s_Offers += weight;
        if (!IsSpent)
            return true;
        GameLog.LogError($"More than {PeerBounds.MostBuffsInStep} buffs in one step, so the others are not added");
        return false;
    }

    /// <summary>False when all units together have too many already.</summary>
    public static bool HasRoom(bool forHalo)
    {
        if (s_Buffs < PeerBounds.MostBuffs && !(forHalo && s_Halos >= PeerBounds.MostHalos))
            return true;
        if (!s_HasRefused)
            GameLog.LogError($"There are {s_Buffs} buffs, {s_Halos} of them halos, so no more are added until some end");
        s_HasRefused = true;
        return false;
    }

    public static BaseBuff Take(BUFF_TYPE type)
    {
        var buff = s_Free.TryGetValue(type, out var free) && free.TryPop(out var used) ? used : BuffKind.Of(type).Create();
        s_Buffs++;
        if (buff.IsHalo)
            s_Halos++;
        return buff;
    }

    public static void Retire(BaseBuff buff)
    {
        s_Retired.Add(buff);
        s_Buffs--;
        if (buff.IsHalo)
            s_Halos--;
    }

    public static void Recycle()
    {
        if (s_Retired.Count == 0)
            return;
        foreach (var buff in s_Retired)
        {
            if (!s_Free.TryGetValue(buff.buffType, out var free))
                s_Free[buff.buffType] = free = [];
            free.Push(buff);
        }
        s_Retired.Clear();
    }

    public static void Clear()
    {
        s_Free.Clear();
        s_Retired.Clear();
        s_Offers = s_Buffs = s_Halos = 0;
        s_HasRefused = false;
    }
}
