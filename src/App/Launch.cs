using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Update;

namespace Frameward.App;

/// <summary>Passes command-line options to the scripts, and prints the battle result for them.</summary>
public sealed class Launch
{
    private readonly string? _updateUrl;

    internal Launch(CommandLineOptions options)
    {
        (Battle, IsAuto, IsHeadless, _updateUrl) = (options.BattleToken, options.IsAuto, options.IsHeadless, options.UpdateUrl);
        IsEditor = options.IsEditor;
    }

    /// <summary>Base URL of the resource server without a trailing slash. Empty if there is no server or if the game runs from a source checkout.</summary>
    public string UpdateAddress => AssetBundleManager.IsReleasePackage ? (_updateUrl ?? GameChannelConfig.Load()?.channelConfigUrl ?? "").TrimEnd('/') : "";

    /// <summary>Match token of the battle to start, or null to show the title.</summary>
    public string? Battle { get; }

    /// <summary>Whether the hero fights by itself and the scripts confirm all dialogs.</summary>
    public bool IsAuto { get; }

    public bool IsHeadless { get; }

    /// <summary>Whether to open the battle editor.</summary>
    public bool IsEditor { get; }

    /// <summary>Match token of the battle that was interrupted to repair damaged files. The scripts re-enter it after the restart.</summary>
    public string? InterruptedBattle { get; set; }

    /// <summary>How many times the game has restarted after repairing files.</summary>
    public int RepairCount { get; set; }

    /// <summary>The result confirmed by the server: "Win", "Failure", "GiveUp" or "Tie". Null until the server has responded.</summary>
    public string? Outcome => BattlePlayerManager.Instance.FinishData?.FinishType.ToString();

    /// <summary>Prints the battle result. The checksum is included only if sync checking is enabled.</summary>
    public void PrintResult()
    {
        var frameSync = FrameSyncMgr.Instance;
        string checksum = frameSync.FinishChecksum is { } digest ? ", checksum " + digest : "";
        Console.WriteLine($"Battle over: {Outcome} after {frameSync.FinishFrame} steps{checksum}");
    }

    /// <summary>Returns whether the content can create the battle for a token. Otherwise logs the reason, or the setups that exist.</summary>
    internal static bool CanCreateBattle(string token)
    {
        string[] words = token.Split(':', 2), setupNames = Content.GetFileNames(BattleSetup.Folder);
        if (!setupNames.Contains(words[0]))
        {
            Log.Error($"Unknown battle setup \"{words[0]}\". Available setups: {string.Join(", ", setupNames)}");
            return false;
        }
        var faults = Content.ReadSetup(words[0], words.ElementAtOrDefault(1)).Errors;
        foreach (var (path, text) in faults)
            Log.Error($"{token}, {path}: {text}");
        return faults.Count == 0;
    }
}
