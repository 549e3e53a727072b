namespace Frameward.Engine;

/// <summary>Counts the frames in which an operation fails, to distinguish persistent failures from transient ones.</summary>
internal struct FailureCounter
{
    public const int MaxFailedFrames = 10;

    /// <summary>The count is reset after this many frames without a failure.</summary>
    private const int RecoveryFrames = 30;

    private long _lastFailedFrame;
    private int _count;

    /// <summary>Records a failure in the current frame. Returns the number of frames with failures since the last reset.</summary>
    public int Add()
    {
        if (Clock.FrameNumber - _lastFailedFrame is < 0 or > RecoveryFrames)
            _count = 0;
        if (_count == 0 || Clock.FrameNumber != _lastFailedFrame)
            _count++;
        _lastFailedFrame = Clock.FrameNumber;
        return _count;
    }
}
