using Netprotocol;

namespace Frameward.Game.Tests.Support;

/// <summary>The sample's set-ups of players against players, for an <see cref="Arena"/>. The sides begin five metres apart.</summary>
public static class Court
{
    /// <param name="robots">Whether the set-up's robots stay robots; else everybody stands still until it is told otherwise.</param>
    public static ArenaSetup Setup(string name, bool robots = false)
    {
        var setup = BattleSetup.Read(name, SampleFiles.Read);
        return new ArenaSetup
        {
            Level = setup.LevelInfo.LevelId,
            Heroes = [.. setup.Seats.Select(seat => seat.RoleBaseInfo.JobId == 1 ? "Blade" : "Lamplighter")],
            Server = info =>
            {
                foreach (var (player, seat) in info.PlayerList.Zip(setup.Seats))
                {
                    (player.Camp, player.BattleRobotInfo) = (seat.Camp, robots ? seat.BattleRobotInfo : null);
                    player.EntityBaseInfo.PosInfo = new MapPosInfo { X = 12_000 + seat.Camp * 5000, Dir = 90_000 + seat.Camp * 180_000 };
                }
            },
        };
    }

    /// <summary>Waits for the end of the next count-down.</summary>
    public static void AwaitRound(this Arena arena)
    {
        if (!arena.StepsUntil(() => BTimerManager.Instance.CountDountWaitTime > 0) || !arena.StepsUntil(() => BTimerManager.Instance.CountDountWaitTime <= 0))
            throw new InvalidOperationException("No round begins: " + string.Join('\n', arena.Errors));
    }

    public static BattleHero Red(this Arena arena) => arena.Scene.GetAllHeros().Single(hero => hero.Camp == UNIT_CAMP.Hero);
    public static BattleHero Blue(this Arena arena) => arena.Scene.GetAllHeros().Single(hero => hero.Camp != UNIT_CAMP.Hero);
}
