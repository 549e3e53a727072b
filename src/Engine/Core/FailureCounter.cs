namespace Frameward.Engine;

/// <summary>Tells what goes wrong frame after frame from what does so now and then. Nothing needs to be done while all is well.</summary>
internal struct FailureCounter
{
    public const int MaxFailedFrames = 10;

    /// <summary>So many frames without a failure make up for all before them.</summary>
    private const int RecoveryFrames = 30;

    private long _lastFrame;
    private int _count;

    /// <summary>Notes a failure, and answers in how many frames there has been one, this frame included.</summary>
    public int Add()
    {
        if (Clock.FrameNumber - _lastFrame is < 0 or > RecoveryFrames)
            _count = 0;
        if (_count == 0 || Clock.FrameNumber != _lastFrame)
            _count++;
        _lastFrame = Clock.FrameNumber;
        return _count;
    }
}
