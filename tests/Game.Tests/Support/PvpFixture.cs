using Netprotocol;

namespace Frameward.Game.Tests.Support;

/// <summary>Creates <see cref="Arena"/> setups from the PvP battles of the sample game. The two sides start five metres apart.</summary>
public static class PvpFixture
{
    /// <param name="keepsBotAi">Whether bots are controlled by their AI. If false, all heroes only react to commands.</param>
    public static ArenaSetup CreateSetup(string name, bool keepsBotAi = false)
    {
        var setup = BattleSetup.Read(name, SampleFiles.Read);
        return new ArenaSetup
        {
            LevelId = setup.LevelInfo.LevelId,
            Heroes = [.. setup.HeroesBySeat.Select(seat => seat.RoleBaseInfo.JobId == 1 ? "Blade" : "Lamplighter")],
            ModifyBattleInfo = info =>
            {
                foreach (var (player, seat) in info.PlayerList.Zip(setup.HeroesBySeat))
                {
                    (player.Camp, player.BattleRobotInfo) = (seat.Camp, keepsBotAi ? seat.BattleRobotInfo : null);
                    player.EntityBaseInfo.PosInfo = new MapPosInfo { X = 12_000 + seat.Camp * 5000, Dir = 90_000 + seat.Camp * 180_000 };
                }
            },
        };
    }

    /// <summary>Advances the battle until the next countdown has ended.</summary>
    public static void RunUntilRoundStarts(this Arena arena)
    {
        if (!arena.RunStepsUntil(() => BTimerManager.Instance.CountDountWaitTime > 0)
            || !arena.RunStepsUntil(() => BTimerManager.Instance.CountDountWaitTime <= 0))
            throw new InvalidOperationException("No round starts: " + string.Join('\n', arena.Errors));
    }

    public static BattleHero GetRedHero(this Arena arena) => arena.Scene.GetAllHeros().Single(hero => hero.Camp == UNIT_CAMP.Hero);
    public static BattleHero GetBlueHero(this Arena arena) => arena.Scene.GetAllHeros().Single(hero => hero.Camp != UNIT_CAMP.Hero);
}
