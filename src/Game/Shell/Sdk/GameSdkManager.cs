namespace Frameward.Game.Shell.Sdk;

public static partial class GameSdkManager
{
    public partial struct EventData
    {
    }

    /// <summary>No channel wants to know.</summary>
    public static void ApplicationPause(bool isPause) { }

    /// <summary>The machine in one line, for reports.</summary>
    public static string GetDevInfo()
    {
        SystemFacts facts = Application.Facts;
        return $"deviceModel:{facts.Model}|memory:{facts.MemoryMb}|processorType:{facts.Processor}|processorFreq:{facts.ProcessorMhz}"
            + $"|processorCount:{facts.ProcessorCount}|graphicsDeviceName:{facts.Graphics}";
    }

    /// <summary>1 in a local network, 2 through a carrier, 0 without a network.</summary>
    public static int GetNetworkType() => Application.Reach switch
    {
        Reach.Local => 1,
        Reach.Carrier => 2,
        _ => 0,
    };
}
