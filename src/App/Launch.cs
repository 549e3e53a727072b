using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Update;

namespace Frameward.App;

/// <summary>What the command line asks of the scripts, and the line by which they answer it.</summary>
public sealed class Launch
{
    private readonly string? _updateUrl;

    internal Launch(CommandLineOptions options)
    {
        (Battle, IsAuto, IsHeadless, _updateUrl) = (options.BattleToken, options.IsAuto, options.IsHeadless, options.UpdateUrl);
        IsEditor = options.IsEditor;
    }

    /// <summary>The root of the resource server, without a slash at its end. Empty when there is none, and for a checkout, which takes no updates.</summary>
    public string UpdateAddress => AssetBundleManager.IsReleasePackage ? (_updateUrl ?? GameChannelConfig.Load()?.channelConfigUrl ?? "").TrimEnd('/') : "";

    /// <summary>The match token of the battle to begin with; null for the title.</summary>
    public string? Battle { get; }

    /// <summary>The hero fights by itself, and the scripts answer in the player's place.</summary>
    public bool IsAuto { get; }

    public bool IsHeadless { get; }

    /// <summary>The battle editor is wanted.</summary>
    public bool IsEditor { get; }

    /// <summary>The battle that a repair has interrupted. The scripts that follow it after the restart go back to it.</summary>
    public string? InterruptedBattle { get; set; }

    /// <summary>How often the game has begun anew with repaired files.</summary>
    public int RepairCount { get; set; }

    /// <summary>The server's verdict on the battle: "Win", "Failure", "GiveUp" or "Tie". Null before there is one.</summary>
    public string? Outcome => BattlePlayerManager.Instance.FinishData?.FinishType.ToString();

    /// <summary>Prints how the battle ended. It has a checksum only while sync checking is on.</summary>
    public void PrintResult()
    {
        var frameSync = FrameSyncMgr.Instance;
        string checksum = frameSync.FinishChecksum is { } digest ? ", checksum " + digest : "";
        Console.WriteLine($"Battle over: {Outcome} after {frameSync.FinishFrame} steps{checksum}");
    }

    /// <summary>Whether the content can make the battle of a token. If not, the log tells why, or which ones it can make.</summary>
    internal static bool CanCreateBattle(string token)
    {
        string[] words = token.Split(':', 2), setupNames = Content.GetFileNames(BattleSetup.Folder);
        if (!setupNames.Contains(words[0]))
        {
            Log.Error($"There is no set-up \"{words[0]}\". These are known: {string.Join(", ", setupNames)}");
            return false;
        }
        var faults = Content.ReadSetup(words[0], words.ElementAtOrDefault(1)).Errors;
        foreach (var (path, text) in faults)
            Log.Error($"{token}, {path}: {text}");
        return faults.Count == 0;
    }
}
