using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Update;
using Netprotocol;

namespace Frameward.App;

/// <summary>Provides scripts with the command-line options and prints the battle result.</summary>
public sealed class LaunchOptions
{
    private readonly string? _resourceServerUrlOverride;

    internal LaunchOptions(CommandLineOptions options)
    {
        (Battle, AutoFight, IsHeadless, _resourceServerUrlOverride) = (options.BattleToStart, options.AutoFight, options.IsHeadless, options.ResourceServerUrl);
        OpenEditor = options.OpenEditor;
    }

    /// <summary>
    /// The URL of the resource server, without a trailing slash. It is empty if no server is configured or if the game does not run from a release package.
    /// </summary>
    public string ResourceServerUrl => AssetBundleManager.IsRunningFromReleasePackage
        ? (_resourceServerUrlOverride ?? GameChannelConfig.Load()?.channelConfigUrl ?? "").TrimEnd('/') : "";

    /// <summary>The battle to start immediately, or null to show the title screen.</summary>
    public string? Battle { get; }

    /// <summary>Whether the hero fights automatically. If true, scripts also confirm all dialogs.</summary>
    public bool AutoFight { get; }

    public bool IsHeadless { get; }

    /// <summary>Whether to open the battle editor.</summary>
    public bool OpenEditor { get; }

    /// <summary>The battle that was interrupted to repair corrupted files. The scripts re-enter it after the restart.</summary>
    public string? InterruptedBattle { get; set; }

    /// <summary>How many times the game has restarted to repair its files.</summary>
    public int RepairRestartCount { get; set; }

    /// <summary>The battle result: "Win", "Failure", "GiveUp" or "Tie". It is null until the server has confirmed the result.</summary>
    /// <remarks>A lost Dragon Conference battle is a "Failure", although the client reports it to the server as a win.</remarks>
    public string? BattleOutcome => BattlePlayerManager.Instance.FinishResponse?.FinishType is not { } type ? null
        : (type == FinishType.Win && BattleManager.Instance.GetDragonConferenceResult() is [0, ..] ? FinishType.Failure : type).ToString();

    /// <summary>Prints the battle result, followed by the final checksum if checksums are enabled.</summary>
    public void PrintBattleResult()
    {
        var frameSync = FrameSyncMgr.Instance;
        string checksum = frameSync.LastChecksum is { } digest ? ", checksum " + digest : "";
        Console.WriteLine($"Battle over: {BattleOutcome} after {frameSync.FinishRequestedAtFrame} steps{checksum}");
    }

    /// <summary>Returns whether a battle setup is valid, and logs its errors. The token has the form "setup" or "setup:hero".</summary>
    internal static bool ValidateBattleSetup(string token)
    {
        string[] words = token.Split(':', 2), setupNames = GameApi.GetFileNamesWithoutExtension(BattleSetup.Folder);
        if (!setupNames.Contains(words[0]))
        {
            Log.Error($"Unknown battle setup \"{words[0]}\". Available setups: {string.Join(", ", setupNames)}");
            return false;
        }
        var faults = GameApi.ReadSetup(words[0], words.ElementAtOrDefault(1)).Errors;
        foreach (var (path, text) in faults)
            Log.Error($"{token}, {path}: {text}");
        return faults.Count == 0;
    }
}
