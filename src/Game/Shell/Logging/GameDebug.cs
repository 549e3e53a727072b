namespace Frameward.Game.Shell.Logging;

/// <summary>The debug settings, which are saved in a file on the device.</summary>
public class GameDebug
{
    /// <summary>The current settings.</summary>
    public static GameDebug Instance = new();

    /// <summary>Whether the debug log is enabled if no settings file exists.</summary>
    public static bool IsLogEnabledByDefault;

    public bool IsGameLogEnable = IsLogEnabledByDefault;

    /// <summary>Resets the current settings to the defaults.</summary>
    public static void Init() => Instance = new GameDebug();
}
