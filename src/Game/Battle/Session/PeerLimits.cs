using Frameward.Game.Battle.FrameSync;
using Netprotocol;

namespace Frameward.Game.Battle.Session;

/// <summary>What others may ask of a battle: players, servers, and whoever has written a record.</summary>
/// <remarks>
/// Each bound lies far beyond any real fight. What goes beyond is left out, or the battle does not begin, and the log says so once.
/// Players, servers and verifiers all read these numbers, since each must leave out the same.
/// </remarks>
public static class PeerLimits
{
    // One start

    public const int MaxPlayers = 64;

    /// <summary>That the server gives to the units of a level, in sum. A command may give as many.</summary>
    public const int MaxServerBuffs = 1000;

    /// <summary>In all groups that can be there at the same time.</summary>
    public const int MaxMonstersPerPhase = 300;

    /// <summary>Four hours.</summary>
    public const uint MaxLogicSteps = 4 * 60 * 60 * 1000 / FrameSyncMgr.LogicFrameMs;

    // One command, one frame of commands, one step

    public const int MaxCommandBytes = 16 << 10;
    public const int MaxCommandsPerFrame = 1000;

    /// <summary>That are offered to all units together, by whatever cause. One that costs more time counts as several.</summary>
    public const int MaxBuffsAddedPerStep = 6000;

    /// <summary>That all units together have at a time, since each looks at every unit in every step.</summary>
    public const int MaxHalos = 2000;

    /// <summary>That all units together have at a time, since each death looks at them all.</summary>
    public const int MaxBuffs = 20_000;

    /// <summary>What the commands of players can give at once, and what each step adds to it, see <see cref="CommandBudget"/>.</summary>
    public const int MaxPlayerCommandBudget = 400, PlayerBudgetPerStep = 2;

    /// <summary>The same for the server, which can give <see cref="MaxServerBuffs"/> at once and may send its whole list again at each change.</summary>
    public const int ServerBudgetPerStep = 10;

    /// <summary>The seat from which buffs and scripts are given. The views of all clients want them alike, and this one's player says it for all.</summary>
    /// <param name="seats">Of the players who are still in the battle, robots excepted.</param>
    public static int FindBuffSenderSeat(IEnumerable<int> seats) => seats.DefaultIfEmpty(-1).Min();

    // One reconnect

    /// <summary>About a quarter of an hour.</summary>
    public const int MaxMissedFrames = 1 << 15;

    /// <summary>What a battle has too much of to begin, or null.</summary>
    public static string? FindLimitError(BattleInfo battle)
    {
        var level = battle.LevelInfo;
        if (battle.PlayerList.Count > MaxPlayers)
            return $"it has more than {MaxPlayers} players";
        if (level.BuffList.Sum(buff => Math.Max(1L, buff.Count)) > MaxServerBuffs)
            return $"its level gives more than {MaxServerBuffs} buffs";
        if (level.RoomInfos.Any(room => room.SceneInfo is { } scene
            && (HasTooManyMonsters(scene.NormalList) || HasTooManyMonsters(scene.BossList) || HasTooManyMonsters(scene.NpcList))))
            return $"a phase has more than {MaxMonstersPerPhase} monsters at a time";
        return null;
    }

    // The groups of an entity come one after the other.
    private static bool HasTooManyMonsters(IEnumerable<BattlePhaseInfo> phases) => phases.Any(phase =>
        phase.EntityList.Sum(entity => entity.MonsterGroupList.Select(group => group.MonsterList.Count).DefaultIfEmpty().Max()) > MaxMonstersPerPhase);
}
