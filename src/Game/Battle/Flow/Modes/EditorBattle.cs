using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A battle started from the editor. All players start at the spawn point of the first player.</summary>
public class EditorBattle : PVEBattle
{
    /// <summary>Whether editor battles are always recorded. If false, the player's preference applies.</summary>
    public static bool AlwaysRecord;

    /// <summary>Creates the players' heroes. In replays, also creates the players, because the editor has not created them.</summary>
    protected override void CreatePlayers()
    {
        var playerManager = BattlePlayerManager.Instance;
        if (ClientPlayer.GameSyncMode == FRAMESYNC_MODE.RecordFrameSync)
            playerManager.InitPlayers();
        m_BattleStatistics = new BattleStatistics(playerManager.GetAllPlayers());
        foreach (var player in playerManager.GetAllPlayers())
            CreatePlayer(player);
        OnCreatePlayersFinished();
    }

    protected override void CreatePlayer(BattlePlayer? player)
    {
        if (player?.Data is { } data && GetBattleScene()?.Room is { } room)
        {
            data.BornPosition = room.GetBirthPosBySeat(0).vector3;
            data.BornDirection = room.GetBirthRotBySeat(0).vector3.Y;
        }
        base.CreatePlayer(player);
    }
}
