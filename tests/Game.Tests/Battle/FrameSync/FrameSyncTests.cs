using Netprotocol;

namespace Frameward.Game.Tests.Battle.FrameSync;

public class FrameSyncTests : IDisposable
{
    private readonly FrameSyncMgr _sync = new() { MostMsOfWork = int.MaxValue }; // however busy the machine is
    private readonly Steps _battle = new();

    public void Dispose() => _sync.Dispose();

    [Fact]
    public void LocalTimeBecomesWholeLogicFramesAndTheRestMovesTheDisplay()
    {
        Start(FRAMESYNC_MODE.LocalFrameSync);
        _sync.UpdateFrame(50);
        Assert.Equal((1, 18 / 32f), (_battle.Logic, _battle.Lerp));
        _sync.UpdateFrame(333);
        Assert.Equal((11, 31 / 32f), (_battle.Logic, _battle.Lerp));
    }

    [Fact]
    public void ACommandFiresInTheNextLocalFrameAndIsKeptWithIt()
    {
        Start(FRAMESYNC_MODE.LocalFrameSync);
        _battle.OnLogic = () =>
        {
            if (_battle.Logic == 2)
                _sync.SendFrameCommand(new CheckSumFrame { FrameIndex = 9 });
        };
        _sync.UpdateFrame(32 * 4);
        var frame = Assert.Single(_sync.GetServerFrameList);
        Assert.Equal((3u, FRAMESYNC_CMD_ID.CheckSum), (frame.Id, Assert.Single(frame.Package).Id));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(3, 1)] // two frames stay in the buffer
    [InlineData(150, 100)] // the most that one tick may catch up
    public void AServerTickRunsWhatTheBufferDoesNotKeep(int received, int run)
    {
        Start(FRAMESYNC_MODE.ServerFrameSync);
        for (uint id = 1; id <= received; id++)
            Receive(id, 32);
        _sync.UpdateFrame(32);
        Assert.Equal(run, _battle.Logic);
    }

    [Fact]
    public void AStarvedClientBanksNoTime()
    {
        Start(FRAMESYNC_MODE.ServerFrameSync);
        _sync.UpdateFrame(320);
        Assert.Equal((0, 1f), (_battle.Logic, _battle.Lerp));
        Receive(1, 32);
        Receive(2, 32);
        _sync.UpdateFrame(32);
        Assert.Equal(1, _battle.Logic);
    }

    [Fact]
    public void TheBufferGrowsAtOnceWithTheJitterAndShrinksSlowly()
    {
        Start(FRAMESYNC_MODE.ServerFrameSync);
        uint id = 0;
        for (int i = 0; i < 5; i++)
            Receive(++id, 10);
        for (int i = 0; i < 5; i++)
            Receive(++id, 80);
        Assert.Equal(3u, _sync.NetBufferFrameLength); // 70 ms on average are more than two frames
        while (id < 200)
            Receive(++id, 32 + id % 2);
        Assert.Equal(3u, _sync.NetBufferFrameLength);
        Receive(++id, 32);
        Assert.Equal(2u, _sync.NetBufferFrameLength);
        while (id < 401)
            Receive(++id, 32 + id % 2);
        Assert.Equal(2u, _sync.NetBufferFrameLength);
        Receive(++id, 32);
        Assert.Equal(1u, _sync.NetBufferFrameLength);
    }

    [Fact]
    public void FramesThatComeTwiceAreDroppedAndTheirCommandsFireOnce()
    {
        Start(FRAMESYNC_MODE.RecordFrameSync);
        var frame = new FrameSyncRspNet { Id = 1, Package = { new BattleStartFrame().ToPackage(0, 0) } };
        _sync.PlayRecordFrameCmd(frame);
        _sync.PlayRecordFrameCmd(frame);
        Assert.Single(_sync.GetServerFrameList);
    }

    [Fact]
    public void AReplayRunsNoStepBeyondItsLastFrame()
    {
        Start(FRAMESYNC_MODE.VerifyFrameSync);
        _sync.LastRecordFrame = 5;
        _sync.UpdateFrame(3200);
        Assert.Equal(5, _battle.Logic);
    }

    private void Start(FRAMESYNC_MODE mode)
    {
        _sync.SetBattleLogic(_battle);
        _sync.Init(mode, NET_RECORD_MODE.None);
        _sync.StartFrameSync();
    }

    // A frame that arrives so many milliseconds after the one before it.
    private void Receive(uint id, uint spacing)
    {
        _sync.m_ReceiveFrameTime = FrameSyncDefine.GetRealtimeSincStartup() - spacing;
        _sync.PushNetFrameCommand(new FrameSyncRspNet { Id = id });
    }

    private sealed class Steps : IBattleLogic
    {
        public int Logic;
        public float Lerp;
        public Action? OnLogic;

        public void UpdateLogic(int delta)
        {
            Logic++;
            OnLogic?.Invoke();
        }

        public void UpdateGraphic(int delta, float lerpValue) => Lerp = lerpValue;
        public void UpdateLateGraphic(int delta) { }
        public void Dispose() { }
    }
}
