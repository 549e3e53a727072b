namespace Frameward.Game.Battle.FrameSync;

// Adjusts the number of buffered server frames based on network jitter.
public sealed partial class FrameSyncMgr
{
    private const int m_DelaySampleCount = 50;
    private const int m_JitterDelaySampleLength = 5;
    private const uint m_MinusBufferThreshold = 200;
    private const uint m_MaxNetBufferFrameLength = 10;
    private const uint m_DefaultNetBufferFrameLength = 2;

    private readonly List<uint> m_FrameDelayList = [];
    private readonly List<uint> m_DelaySortList = [];
    /// <summary>The number of received frames that can wait in the queue before the client runs several frames at once to catch up.</summary>
    private uint m_NetBufferFrameLength;
    private uint m_MinusBufferNum;

    /// <summary>The time in ms at which the last frame was received. Set to the current time when the battle starts.</summary>
    public uint m_ReceiveFrameTime;

    public uint NetBufferLengthInFrames => m_NetBufferFrameLength;

    public void SetNetBufferFrameLength(uint length) => m_NetBufferFrameLength = Math.Min(length, m_MaxNetBufferFrameLength);

    private void RecordFrameArrival(uint now)
    {
        uint delay = now - m_ReceiveFrameTime;
        m_ReceiveFrameTime = now;
        if (IsPaused)
            return; // the server sends no frames during a pause, so this delay is not jitter
        if (m_FrameDelayList.Count >= m_DelaySampleCount)
            m_FrameDelayList.RemoveRange(0, m_FrameDelayList.Count - m_DelaySampleCount + 1);
        m_FrameDelayList.Add(delay);
        UpdateBufferLength();
    }

    // Grows the buffer immediately, but shrinks it slowly in case the jitter returns.
    private void UpdateBufferLength()
    {
        int count = m_FrameDelayList.Count;
        if (count < 2 * m_JitterDelaySampleLength)
        {
            SetNetBufferFrameLength(m_DefaultNetBufferFrameLength);
            return;
        }
        m_DelaySortList.Clear();
        m_DelaySortList.AddRange(m_FrameDelayList);
        m_DelaySortList.Sort();
        uint jitter = 0;
        for (int i = 0; i < m_JitterDelaySampleLength; i++)
            jitter += m_DelaySortList[count - 1 - i] - m_DelaySortList[i];
        uint requiredLength = (jitter / m_JitterDelaySampleLength + LogicFrameMs - 1) / LogicFrameMs;

        if (requiredLength > m_NetBufferFrameLength)
            SetNetBufferFrameLength(requiredLength);
        else if (requiredLength != 0 && requiredLength < m_NetBufferFrameLength && m_ServerFrame - m_MinusBufferNum > m_MinusBufferThreshold)
        {
            SetNetBufferFrameLength(m_NetBufferFrameLength - 1);
            m_MinusBufferNum = m_ServerFrame;
        }
    }
}
