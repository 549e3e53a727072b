using Netprotocol;

namespace Frameward.Game.Tests.Battle.FrameSync;

public class FrameSyncTests : IDisposable
{
    private readonly FrameSyncMgr _frameSync = new() { MaxLogicMsPerUpdate = int.MaxValue }; // makes the test independent of the CPU load
    private readonly FakeBattleLogic _battle = new();

    public void Dispose() => _frameSync.Dispose();

    [Fact]
    public void LocalUpdateRunsWholeFramesAndInterpolatesRemainder()
    {
        StartFrameSync(FRAMESYNC_MODE.LocalFrameSync);
        _frameSync.UpdateFrame(50);
        Assert.Equal((1, 18 / 32f), (_battle.LogicStepCount, _battle.LastLerpValue));
        _frameSync.UpdateFrame(333);
        Assert.Equal((11, 31 / 32f), (_battle.LogicStepCount, _battle.LastLerpValue));
    }

    [Fact]
    public void LocalCommandIsRecordedInNextFrame()
    {
        StartFrameSync(FRAMESYNC_MODE.LocalFrameSync);
        _battle.OnLogicStep = () =>
        {
            if (_battle.LogicStepCount == 2)
                _frameSync.SendFrameCommand(new CheckSumFrame { FrameIndex = 9 });
        };
        _frameSync.UpdateFrame(32 * 4);
        var frame = Assert.Single(_frameSync.GetServerFrameList);
        Assert.Equal((3u, FRAMESYNC_CMD_ID.CheckSum), (frame.Id, Assert.Single(frame.Package).Id));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(3, 1)] // two frames stay in the buffer
    [InlineData(150, 100)] // the maximum number of frames per tick
    public void QueuedServerFramesDetermineStepsPerUpdate(int received, int run)
    {
        StartFrameSync(FRAMESYNC_MODE.ServerFrameSync);
        for (uint id = 1; id <= received; id++)
            ReceiveFrame(id, 32);
        _frameSync.UpdateFrame(32);
        Assert.Equal(run, _battle.LogicStepCount);
    }

    [Fact]
    public void TimeWithoutServerFramesIsNotAccumulated()
    {
        StartFrameSync(FRAMESYNC_MODE.ServerFrameSync);
        _frameSync.UpdateFrame(320);
        Assert.Equal((0, 1f), (_battle.LogicStepCount, _battle.LastLerpValue));
        ReceiveFrame(1, 32);
        ReceiveFrame(2, 32);
        _frameSync.UpdateFrame(32);
        Assert.Equal(1, _battle.LogicStepCount);
    }

    [Fact]
    public void JitterBufferGrowsFasterThanItShrinks()
    {
        StartFrameSync(FRAMESYNC_MODE.ServerFrameSync);
        uint id = 0;
        for (int i = 0; i < 5; i++)
            ReceiveFrame(++id, 10);
        for (int i = 0; i < 5; i++)
            ReceiveFrame(++id, 80);
        Assert.Equal(3u, _frameSync.NetBufferLengthInFrames); // the average jitter of 70 ms is longer than two frames
        while (id < 200)
            ReceiveFrame(++id, 32 + id % 2);
        Assert.Equal(3u, _frameSync.NetBufferLengthInFrames);
        ReceiveFrame(++id, 32);
        Assert.Equal(2u, _frameSync.NetBufferLengthInFrames);
        while (id < 401)
            ReceiveFrame(++id, 32 + id % 2);
        Assert.Equal(2u, _frameSync.NetBufferLengthInFrames);
        ReceiveFrame(++id, 32);
        Assert.Equal(1u, _frameSync.NetBufferLengthInFrames);
    }

    [Fact]
    public void DuplicateFrameIsIgnored()
    {
        StartFrameSync(FRAMESYNC_MODE.RecordFrameSync);
        var frame = new FrameSyncRspNet { Id = 1, Package = { new BattleStartFrame().ToPackage(0, 0) } };
        _frameSync.PlayRecordFrameCmd(frame);
        _frameSync.PlayRecordFrameCmd(frame);
        Assert.Single(_frameSync.GetServerFrameList);
    }

    [Fact]
    public void FeedbackReportOfLongBattleFitsIntoMessage()
    {
        StartFrameSync(FRAMESYNC_MODE.RecordFrameSync);
        for (uint id = 1; id < 400_000; id++)
            _frameSync.PlayRecordFrameCmd(new FrameSyncRspNet { Id = id });
        var report = new FeedbackBattleReqNet { RecordFrames = { _frameSync.GetServerFrameList }, IssueDesc = new string('x', 100_000) };
        Assert.InRange(report.CalculateSize(), BattleTcpNetwork.ReceiveBufferSize / 2, BattleTcpNetwork.ReceiveBufferSize);
    }

    [Fact]
    public void ReplayStopsAtLastFrameToSimulate()
    {
        StartFrameSync(FRAMESYNC_MODE.VerifyFrameSync);
        _frameSync.LastFrameToSimulate = 5;
        _frameSync.UpdateFrame(3200);
        Assert.Equal(5, _battle.LogicStepCount);
    }

    private void StartFrameSync(FRAMESYNC_MODE mode)
    {
        _frameSync.SetBattleLogic(_battle);
        _frameSync.Init(mode, NET_RECORD_MODE.None);
        _frameSync.StartFrameSync();
    }

    // Simulates receiving a frame. <c>intervalMs</c> is the time since the previous frame was received.
    private void ReceiveFrame(uint id, uint intervalMs)
    {
        _frameSync.m_ReceiveFrameTime = FrameSyncDefine.GetRealtimeSincStartup() - intervalMs;
        _frameSync.PushNetFrameCommand(new FrameSyncRspNet { Id = id });
    }

    private sealed class FakeBattleLogic : IBattleLogic
    {
        public int LogicStepCount;
        public float LastLerpValue;
        public Action? OnLogicStep;

        public void UpdateLogic(int delta)
        {
            LogicStepCount++;
            OnLogicStep?.Invoke();
        }

        public void UpdateGraphic(int delta, float lerpValue) => LastLerpValue = lerpValue;
        public void UpdateLateGraphic(int delta) { }
        public void Dispose() { }
    }
}
