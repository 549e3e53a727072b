using Frameward.Game.Net;

namespace Frameward.LocalServer;

// Sends the frames of a battle to spectators over TCP. Players never wait for spectators.
public sealed partial class Server
{
    private readonly List<Spectator> _spectators = [];

    private bool TryHandleSpectatorMessage(Connection connection, CSMsgId id, ReadOnlySpan<byte> body)
    {
        var spectator = _spectators.Find(one => one.Connection == connection);
        switch (id)
        {
            case CSMsgId.CsObEnter:
                var request = OBEnterReqNet.Parser.ParseFrom(body);
                // A client with another version of the game would calculate a different battle.
                bool canWatch = FindBattleToWatch(request.BattleUid) is { } battle && (request.MatchToken == "" || request.MatchToken == battle.Version);
                connection.Send(CSMsgId.ScObEnter, new OBEnterRspNet { TcpAddr = canWatch ? Address : "" });
                return true;
            case CSMsgId.CsObEnterRoom when spectator == null && connection.Seat == null:
                AddOrRejectSpectator(connection, FindBattleToWatch(OBEnterRoomReqNet.Parser.ParseFrom(body).BattleUid));
                return true;
            case CSMsgId.CsObLeaveRoom: // also sent by spectators who were already removed at the end of the battle
                if (spectator != null)
                    RemoveSpectator(spectator);
                return true;
            default:
                // Ignore these messages. Spectators send them because they run the same client code as players.
                return connection.IsSpectator && id is CSMsgId.CsLoadingLevel or CSMsgId.CsKillMonster;
        }
    }

    /// <summary>
    /// Returns the battle with the given uid, or the newest battle that can be watched if <paramref name="uid"/> is 0. Returns null if there is none. Battles
    /// with a single player cannot be watched, because the server does not receive their frames while they are running.
    /// </summary>
    private HostedBattle? FindBattleToWatch(long uid) => _battles.FindLast(battle =>
        (uid == 0 || battle.Uid == uid) && battle is { IsMultiplayer: true, IsBattleInfoSent: true, HaveAllPlayersFinished: false });

    private void AddOrRejectSpectator(Connection connection, HostedBattle? battle)
    {
        var enterResponse = battle == null ? null
            : new OBEnterRoomRspNet { BattleInfo = battle.Info, FrameList = { battle.Frames.GetFramesFrom(1) }, MaxFrameId = battle.Frames.LastFrame };
        if (enterResponse == null || enterResponse.CalculateSize() > BattleTcpNetwork.ReceiveBufferSize - 64)
        {
            // The protocol has no message for refusing a spectator. Instead, report the end of the battle without an EndFrameId, which makes the client leave
            // immediately.
            connection.Send(CSMsgId.ScObUpdate, new OBUpdateNotifyNet { BattleEnd = true });
            return;
        }
        connection.IsSpectator = true;
        connection.Send(CSMsgId.ScObEnterRoom, enterResponse);
        _spectators.Add(new Spectator(connection, battle!) { LastSentFrame = enterResponse.MaxFrameId });
        SendSpectatorCount(battle!);
    }

    private void RemoveSpectator(Spectator spectator)
    {
        _spectators.Remove(spectator);
        SendSpectatorCount(spectator.Battle);
    }

    private void SendSpectatorCount(HostedBattle battle)
    {
        var notice = new OBUpdateNotifyNet { Count = CountSpectators(battle) };
        foreach (var spectator in _spectators)
            if (spectator.Battle == battle)
                spectator.Connection.Send(CSMsgId.ScObUpdate, notice);
    }

    private int CountSpectators(HostedBattle battle) => _spectators.Count(spectator => spectator.Battle == battle);

    private void UpdateSpectators()
    {
        while (_spectators.Find(static spectator => !spectator.Connection.IsOpen) is { } disconnected)
            RemoveSpectator(disconnected);
        foreach (var spectator in _spectators)
        {
            var (connection, battle) = spectator;
            while (spectator.LastSentFrame < battle.Frames.LastFrame)
                connection.Send(CSMsgId.ScFrameSync, battle.Frames[++spectator.LastSentFrame]);
            spectator.IsFinished = battle.HaveAllPlayersFinished || !_battles.Contains(battle);
            if (spectator.IsFinished)
                connection.Send(CSMsgId.ScObUpdate, new OBUpdateNotifyNet
                {
                    Count = CountSpectators(battle),
                    EndFrameId = spectator.LastSentFrame,
                    BattleEnd = true
                });
        }
        _spectators.RemoveAll(static spectator => spectator.IsFinished);
    }

    private sealed record Spectator(Connection Connection, HostedBattle Battle)
    {
        public uint LastSentFrame { get; set; }
        public bool IsFinished { get; set; }
    }
}
