using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Frameward.Engine;

/// <summary>Provides information about the machine.</summary>
[ScriptAccessible]
public sealed class SystemInfo
{
    private string? _installationId;

    internal SystemInfo()
    {
        ProcessorName = ReadProcessorNameAndSpeed(out int mhz);
        ProcessorMhz = mhz;
    }

    /// <summary>A random id that identifies this installation.</summary>
    public string InstallationId => _installationId ??= LoadOrCreateInstallationId();

    public string Model { get; } = RuntimeInformation.OSDescription;

    public int MemoryMb { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public string ProcessorName { get; }

    /// <summary>The clock speed in MHz, or 0 if it is unknown.</summary>
    public int ProcessorMhz { get; }

    public int ProcessorCount { get; } = Environment.ProcessorCount;

    /// <summary>The name of the graphics card. Set when the window is created.</summary>
    public string GraphicsCardName { get; set; } = "none";

    private static string LoadOrCreateInstallationId()
    {
        string file = Application.UserDataFolder + "/device-id";
        try
        {
            if (File.Exists(file) && File.ReadAllText(file).Trim() is { Length: 32 } existing)
                return existing;
            string created = Guid.NewGuid().ToString("n");
            AtomicFile.Write(file, Encoding.ASCII.GetBytes(created));
            return created;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The device id cannot be saved: {e.Message}");
            return Guid.NewGuid().ToString("n");
        }
    }

    private static string ReadProcessorNameAndSpeed(out int mhz)
    {
        mhz = 0;
        string name = Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER") ?? RuntimeInformation.ProcessArchitecture.ToString();
        if (!OperatingSystem.IsLinux() || !File.Exists("/proc/cpuinfo"))
            return name;
        foreach (string line in File.ReadLines("/proc/cpuinfo").TakeWhile(line => line != ""))
        {
            string value = line[(line.IndexOf(':') + 1)..].Trim();
            if (line.StartsWith("model name", StringComparison.Ordinal))
                name = value;
            else if (line.StartsWith("cpu MHz", StringComparison.Ordinal) && double.TryParse(value, CultureInfo.InvariantCulture, out double speed))
                mhz = (int)speed;
        }
        return name;
    }
}
