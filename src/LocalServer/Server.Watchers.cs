using Frameward.Game.Net;

namespace Frameward.LocalServer;

// Those who only look on: they get a battle's frames over TCP, and nobody ever waits for them.
public sealed partial class Server
{
    private readonly List<Watcher> _watchers = [];

    private bool HandleForWatchers(Connection link, CSMsgId id, ReadOnlySpan<byte> body)
    {
        var watcher = _watchers.Find(one => one.Link == link);
        switch (id)
        {
            case CSMsgId.CsObEnter:
                bool canWatch = FindWatchable(OBEnterReqNet.Parser.ParseFrom(body).BattleUid) != null;
                link.Send(CSMsgId.ScObEnter, new OBEnterRspNet { TcpAddr = canWatch ? Address : "" });
                return true;
            case CSMsgId.CsObEnterRoom when watcher == null && link.Seat == null:
                Admit(link, FindWatchable(OBEnterRoomReqNet.Parser.ParseFrom(body).BattleUid));
                return true;
            case CSMsgId.CsObLeaveRoom: // also from one who has been sent off at the end
                if (watcher != null)
                    Dismiss(watcher);
                return true;
            default:
                // A watcher loads and sees monsters die like a player, and tells of it like one.
                return link.IsWatcher && id is CSMsgId.CsLoadingLevel or CSMsgId.CsKillMonster;
        }
    }

    /// <summary>Uid 0 means the newest battle. One that a single player steps by its own clock has no frames here.</summary>
    private HostedBattle? FindWatchable(long uid) =>
        _battles.FindLast(battle => uid == 0 || battle.Uid == uid) is { IsShared: true, IsDescribed: true, HasEnded: false } found ? found : null;

    private void Admit(Connection link, HostedBattle? battle)
    {
        var past = battle == null ? null
            : new OBEnterRoomRspNet { BattleInfo = battle.Info, FrameList = { battle.Frames.From(1) }, MaxFrameId = battle.Frames.LastFrame };
        if (past == null || past.CalculateSize() > BattleTcpNetwork.BufferSize - 64)
        {
            // The only refusal that a watcher understands: an end without a last frame.
            link.Send(CSMsgId.ScObUpdate, new OBUpdateNotifyNet { BattleEnd = true });
            return;
        }
        link.IsWatcher = true;
        link.Send(CSMsgId.ScObEnterRoom, past);
        _watchers.Add(new Watcher(link, battle!) { SentFrame = past.MaxFrameId });
        TellCount(battle!);
    }

    private void Dismiss(Watcher watcher)
    {
        _watchers.Remove(watcher);
        TellCount(watcher.Battle);
    }

    private void TellCount(HostedBattle battle)
    {
        var notice = new OBUpdateNotifyNet { Count = CountWatchers(battle) };
        foreach (var watcher in _watchers)
            if (watcher.Battle == battle)
                watcher.Link.Send(CSMsgId.ScObUpdate, notice);
    }

    private int CountWatchers(HostedBattle battle) => _watchers.Count(watcher => watcher.Battle == battle);

    private void UpdateWatchers()
    {
        while (_watchers.Find(static watcher => !watcher.Link.IsOpen) is { } gone)
            Dismiss(gone);
        foreach (var watcher in _watchers)
        {
            var (link, battle) = watcher;
            while (watcher.SentFrame < battle.Frames.LastFrame)
                link.Send(CSMsgId.ScFrameSync, battle.Frames[++watcher.SentFrame]);
            watcher.HasSeenAll = battle.HasEnded || !_battles.Contains(battle);
            if (watcher.HasSeenAll)
                link.Send(CSMsgId.ScObUpdate, new OBUpdateNotifyNet { Count = CountWatchers(battle), EndFrameId = watcher.SentFrame, BattleEnd = true });
        }
        _watchers.RemoveAll(static watcher => watcher.HasSeenAll);
    }

    private sealed record Watcher(Connection Link, HostedBattle Battle)
    {
        public uint SentFrame { get; set; }
        public bool HasSeenAll { get; set; }
    }
}
