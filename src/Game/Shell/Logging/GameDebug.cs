namespace Frameward.Game.Shell.Logging;

/// <summary>The debug settings, kept in a small file of the device.</summary>
public class GameDebug
{
    /// <summary>The settings in force.</summary>
    public static GameDebug Instance = new();

    /// <summary>Whether the debug log is on when no file says so.</summary>
    public static bool IsLogOnByDefault;

    public bool IsGameLogEnable = IsLogOnByDefault;

    /// <summary>Puts the defaults in force.</summary>
    public static void Init() => Instance = new GameDebug();
}
