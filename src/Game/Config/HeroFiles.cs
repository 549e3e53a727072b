using Frameward.Game.Shell.Resources;
using Netprotocol;

namespace Frameward.Game.Config;

/// <summary>Reads hero files. They contain player records in Protobuf JSON, with comments allowed.</summary>
public static class HeroFiles
{
    public const string Folder = "Config/Server/Heroes";

    /// <summary>Returns a new copy of the hero's record, or null if the hero does not exist. Ids, seat and spawn position are not set.</summary>
    public static BattlePlayerInfo? Load(string name) => ResourcesManager.Instance.LoadConfig(name, Folder, false) is { } text ? Parse(text) : null;

    /// <exception cref="InvalidDataException">The text is not a valid player record.</exception>
    public static BattlePlayerInfo Parse(string text) => RecordFile.ReadMessage<BattlePlayerInfo>(text);
}
