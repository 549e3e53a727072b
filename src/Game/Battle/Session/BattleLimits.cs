using Frameward.Game.Battle.FrameSync;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

/// <summary>Limits for the data that a battle accepts from other players, servers and replays.</summary>
/// <remarks>
/// Data beyond a limit is ignored, or prevents the battle from starting. All clients, servers and verifiers must use the same limits to stay in sync.
/// </remarks>
public static class BattleLimits
{
    // Limits for the start of a battle

    public const int MaxPlayers = 64;

    /// <summary>The maximum number of buffs that the server can add at the start of a level or with a single command.</summary>
    public const int MaxBuffsPerServerCommand = 1000;

    /// <summary>The maximum number of monsters in a wave. While this many monsters are alive in a room, further waves wait.</summary>
    public const int MaxMonstersAtOnce = 300;

    /// <summary>The maximum length of a battle that can be verified: four hours.</summary>
    public const uint MaxLogicSteps = 4 * 60 * 60 * 1000 / FrameSyncMgr.LogicFrameMs;

    // Limits while the battle is running

    public const int MaxCommandBytes = 16 << 10;
    public const int MaxCommandsPerFrame = 1000;

    /// <summary>The maximum total cost of the buffs that are added in one logic step. A simple buff costs 1. Auras and scripted buffs cost more.</summary>
    public const int MaxBuffCostPerStep = 6000;

    /// <summary>The maximum total number of auras. Limited because every aura checks every unit in every step.</summary>
    public const int MaxAuras = 2000;

    /// <summary>The maximum total number of buffs on all units. Limited because every unit death iterates over all buffs.</summary>
    public const int MaxBuffs = 20_000;

    /// <summary>The size of the <see cref="CommandBudget"/> shared by all players, and the amount that is restored in each logic step.</summary>
    public const int MaxSharedPlayerBudget = 400, SharedPlayerBudgetRefillPerStep = 2;

    /// <summary>The amount restored to the server's <see cref="CommandBudget"/> in each logic step.</summary>
    public const int ServerCommandBudgetRefillPerStep = 10;

    /// <summary>
    /// Returns the seat of the only client that may send LuaAddFrame commands. All clients run the same scripts, so every client would otherwise send the same
    /// commands.
    /// </summary>
    /// <param name="seats">The seats of all human players who are still in the battle.</param>
    public static int GetScriptCommandSenderSeat(IEnumerable<int> seats) => seats.DefaultIfEmpty(-1).Min();

    // Limits for a reconnect

    /// <summary>The maximum number of frames that can be missed during an outage. This corresponds to about 17 minutes.</summary>
    public const int MaxMissedFrames = 1 << 15;

    /// <summary>Checks whether the battle setup exceeds a limit. Returns an error message if it does, otherwise null.</summary>
    public static string? FindLimitViolation(BattleInfo battle)
    {
        var level = battle.LevelInfo;
        if (battle.PlayerList.Count > MaxPlayers)
            return $"it has more than {MaxPlayers} players";
        if (level.BuffList.Sum(buff => Math.Max(1L, buff.Count)) > MaxBuffsPerServerCommand)
            return $"its level adds more than {MaxBuffsPerServerCommand} buffs";
        if (level.RoomInfos.Any(room => room.SceneInfo is { } scene
            && (HasTooLargeWave(scene.NormalList) || HasTooLargeWave(scene.BossList) || HasTooLargeWave(scene.NpcList))))
            return $"a wave has more than {MaxMonstersAtOnce} monsters";
        return null;
    }

    private static bool HasTooLargeWave(IEnumerable<BattlePhaseInfo> phases) =>
        phases.Any(phase => phase.EntityList.Any(entity => entity.MonsterGroupList.Any(wave => wave.MonsterList.Count > MaxMonstersAtOnce)));
}
