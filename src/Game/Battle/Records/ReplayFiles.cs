using System.Globalization;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Config;
using Google.Protobuf;
using Netprotocol;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Records;

/// <summary>Reads files from the replay folder. The files can come from untrusted sources, so all content is validated.</summary>
internal static class ReplayFiles
{
    public const char OldHeaderSeparator = '_';

    private const string InvalidReplaySummary = "invalid";

    /// <summary>The maximum size of a replay file. Large enough for a multiplayer battle that lasts many hours.</summary>
    private const long MaxFileBytes = 128 << 20;

    /// <summary>
    /// Returns the path of a replay file, or null if the name points outside the replay folder. The name of a file in this folder is always valid, even if it
    /// contains a colon.
    /// </summary>
    public static string? GetPath(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        string folder = GameUtil.GetRecordPath(), path = $"{folder}/{name}";
        return Path.GetFileName(name) == name && File.Exists(path) ? path : VirtualFileSystem.ResolvePathInFolder(folder, name);
    }

    /// <summary>Opens a file. Returns null if it is missing, locked or too large.</summary>
    public static StreamReader? Open(string? path)
    {
        try
        {
            return File.Exists(path) && new FileInfo(path).Length <= MaxFileBytes
                ? new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite))
                : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Reads a file that contains a single message. Returns null if it is invalid.</summary>
    public static T? Read<T>(string? path) where T : class, IMessage, new()
    {
        using var reader = Open(path);
        return reader == null ? null : Parse<T>(reader.ReadToEnd());
    }

    /// <summary>Parses a message from JSON. Returns null if the text is invalid.</summary>
    public static T? Parse<T>(string json) where T : class, IMessage, new()
    {
        try
        {
            return JsonParser.Default.Parse<T>(json);
        }
        catch (Exception e) when (e is IOException or InvalidOperationException or ArgumentException or FormatException or OverflowException)
        {
            return null; // invalid JSON raises an IOException, but the parser can also throw other exceptions
        }
    }

    public static ClientRecordHeader? ParseHeader(string line)
    {
        try
        {
            return (ClientRecordHeader?)RecordFile.Parse(line, typeof(ClientRecordHeader));
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// Returns a short description of a replay file and its battle data, if it contains any. The description is "invalid" if the file is not a valid replay.
    /// Throws an exception if a client replay has a valid header but invalid battle data.
    /// </summary>
    public static (string Summary, BattleInfo? Battle) SummarizeReplay(string name) => FrameSyncMgr.RecordPlayType switch
    {
        RecordPlayType.ClientRecord => SummarizeClientReplay(name),
        RecordPlayType.VerifyServerRecord => SummarizeReplay(Read<BattleVerifyReqNet>(GetPath(name))?.RecordInfo),
        RecordPlayType.FeedbackRecord => SummarizeReplay(Read<BattleRecordInfo>(GetPath(name))),
        _ => (InvalidReplaySummary, null),
    };

    private static (string Summary, BattleInfo? Battle) SummarizeReplay(BattleRecordInfo? record) => record?.BattleInfo?.LevelInfo is { } level
        ? (FormattableString.Invariant($"levelId:{level.LevelId}\nbattleUid:{record.BattleUid}"), record.BattleInfo)
        : (InvalidReplaySummary, null);

    private static (string Summary, BattleInfo? Battle) SummarizeClientReplay(string name)
    {
        using var reader = Open(GetPath(name));
        if (reader?.ReadLine() is not { } first || (RecordData.IsClientOldHeader ? FormatOldHeader(first, name) : FormatHeader(first)) is not { } preview)
            return (InvalidReplaySummary, null);
        return (preview, reader.ReadLine() is { Length: > 0 } second ? JsonParser.Default.Parse<BattleInfo>(second) : null);
    }

    private static string? FormatHeader(string line) => ParseHeader(line) is { roleId: not 0 } header
        ? FormattableString.Invariant($"roleId:{header.roleId}\n{header.roleName}\nlevelId:{header.levelId}\nbattleUid:{header.battleUid}")
        : null;

    private static string? FormatOldHeader(string line, string name)
    {
        if (line.Split(OldHeaderSeparator) is not [var levelId, var roleId, var checksum, var text, ..])
            return null;
        string date = name.Split('.')[0];
        if (DateTime.TryParseExact(date, RecordData.TimestampFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time))
            date = time.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        return $"roleId:{roleId}\n{text}\nlevelId:{levelId}\n{checksum}\n{date}";
    }
}
