using Frameward.Game.Shell.Resources;
using Netprotocol;

namespace Frameward.Game.Config;

/// <summary>The player records of the content's heroes, as a server would keep them: protobuf JSON, with comments.</summary>
public static class HeroFiles
{
    public const string Folder = "Config/Server/Heroes";

    /// <summary>A record of the caller's own, without ids, seat and place of birth; null when the content has no such hero.</summary>
    public static BattlePlayerInfo? Load(string name) => ResourcesManager.Instance.LoadConfig(name, Folder, false) is { } text ? Parse(text) : null;

    /// <exception cref="InvalidDataException">The text is no player record.</exception>
    public static BattlePlayerInfo Parse(string text) => RecordFile.ReadMessage<BattlePlayerInfo>(text);
}
