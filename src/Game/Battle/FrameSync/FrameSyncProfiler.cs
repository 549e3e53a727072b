namespace Frameward.Game.Battle.FrameSync;

/// <summary>Measures the round-trip time of the local player's commands in ms.</summary>
public sealed class FrameSyncProfiler
{
    private const uint DefaultDelayMs = 30;

    private readonly uint[] m_DelayCollector = new uint[10];
    private uint m_DelayIndex;

    public uint TotalSample { get; private set; }
    public uint MaxDelay { get; private set; }
    public uint TotalDelay { get; private set; }
    public uint TotalAvgDelay { get; private set; }
    public uint AvgDelay { get; private set; } = DefaultDelayMs;

    public void AddDelay(uint delay)
    {
        TotalSample++;
        TotalDelay += delay;
        TotalAvgDelay = TotalDelay / TotalSample;
        MaxDelay = Math.Max(MaxDelay, delay);
        m_DelayCollector[m_DelayIndex] = delay;
        m_DelayIndex = (m_DelayIndex + 1) % (uint)m_DelayCollector.Length;

        ulong sum = 0;
        uint count = 0;
        foreach (uint sample in m_DelayCollector)
        {
            if (sample == 0)
                continue;
            sum += sample;
            count++;
        }
        AvgDelay = count == 0 ? DefaultDelayMs : (uint)(sum / count);
    }
}
