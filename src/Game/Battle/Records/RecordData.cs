using System.Globalization;
using System.Text;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Config;
using Google.Protobuf;
using Newtonsoft.Json;
using SharpCompress.Compressors.LZMA;

namespace Frameward.Game.Battle.Records;

/// <summary>Writes the files of a battle: the replay, the sync log and the script log.</summary>
/// <remarks>
/// Each line is written to disk immediately, so that it is available after a crash. A file error stops the recording but does not affect the battle.
/// </remarks>
public static class RecordData
{
    public const string ReplayFileExtension = ".record.log";

    internal const string TimestampFormat = "yyyyMMddHHmmss";

    private const double MaxBattleLogAgeHours = 48;

    /// <summary>The playback speed of replays. 1 is normal speed.</summary>
    public static float RecordPlaySpeed = 1;

    /// <summary>Whether the sync log is compressed after the battle.</summary>
    public static bool IsCompressLog;

    /// <summary>Whether client replay files are expected to have the old header format.</summary>
    public static bool IsClientOldHeader;

    /// <summary>Set by scripts to enable the scene hash log. Has no effect, because this log is never written.</summary>
    public static bool LogSceneHash;

    // Unused. Scripts can set these values, but they have no effect.
    public static bool LogHpChange;
    public static bool LogSceneUnitIndex;
    public static string RecordLogFullPath = "";

    /// <summary>The index of the player from whose perspective a replay is shown.</summary>
    public static int RecordPlayerIndex;

    /// <summary>The first line of the most recently opened client replay file.</summary>
    public static string? m_CurLogHead;

    private static bool enableLog;
    private static bool enableRecord;
    private static string? m_BattleLogFileName;
    private static string? m_DataStr;

    /// <summary>The path of the sync log of the last recorded battle. The file only exists if sync logging was enabled.</summary>
    public static string? m_LogFileName { get; private set; }

    /// <summary>The path of the most recent replay file. Also set if only the sync log is enabled, although no replay file is written in that case.</summary>
    public static string? m_RecordFileName { get; private set; }

    public static void SetLogAndRecordEnable(bool logEnable, bool recordEnable) => (enableLog, enableRecord) = (logEnable, recordEnable);
    /// <summary>Unused. The setting is overwritten at the start of each battle.</summary>
    public static void SetLogEnable(bool value) => enableLog = value;
    /// <summary>Unused. The setting is overwritten at the start of each battle.</summary>
    public static void SetRecordEnable(bool value) => enableRecord = value;
    public static bool IsLogEnable() => enableLog;
    public static bool IsRecordEnable() => enableRecord;
    /// <summary>Sets the playback speed of replays. A running replay keeps its speed until it is paused and resumed.</summary>
    public static void SetRecordSpeed(float speed) => RecordPlaySpeed = speed;
    public static void SetRecordLogFullPath(string? path) => RecordLogFullPath = path ?? "";

    /// <summary>
    /// Returns whether the sync log should reuse the header of the replay file instead of creating a new one. True while a replay is playing.
    /// </summary>
    public static bool IsFixRecordHeader() => BattleManager.Instance.IsRecordEntrance();

    /// <summary>Deletes battle logs that are older than two days.</summary>
    public static void CheckBattleLogDir()
    {
        var folder = new DirectoryInfo(GameUtil.GetBattleLogPath());
        if (!folder.Exists)
            return;
        var now = DateTime.UtcNow;
        TryRunFileOperation(() =>
        {
            foreach (var file in folder.GetFiles("*.battlelog"))
                if ((now - file.CreationTimeUtc).TotalHours > MaxBattleLogAgeHours)
                    file.Delete();
        });
    }

    /// <summary>Creates the replay and log files for a new battle, if they are enabled, and writes their headers.</summary>
    public static void StartWrite()
    {
        m_BattleLogFileName = "";
        if (!enableLog && !enableRecord || !TryRunFileOperation(PrepareFilePaths))
            return;
        var player = BattlePlayerManager.Instance.GetMainPlayer()?.Data;
        var header = new ClientRecordHeader
        {
            levelId = ClientPlayer.BattleLevelInfo?.LevelInfo?.LevelId ?? 0,
            battleUid = ClientPlayer.LevelUid,
            roleName = player?.RoleName,
            configCheckSum = DataManager.Instance.ConfigChecksum,
            dateStr = m_DataStr,
            roleId = player?.RoleId ?? 0,
        };
        string headerText = JsonConvert.SerializeObject(header);
        if (enableRecord)
        {
            WriteRecord(headerText);
            WriteRecordMessage(ClientPlayer.BattleLevelInfo ?? new());
            WriteBattleLogRecord(headerText);
            WriteBattleLogRecord("------gameLog------");
        }
        WriteLog(string.Format(CultureInfo.InvariantCulture, "roleId: {0}, roleName: {1}, levelId: {2}, config: {3}, recordHeader: {4}",
            header.roleId, header.roleName, header.levelId, header.configCheckSum, IsFixRecordHeader() ? m_CurLogHead : headerText));
    }

    public static void WriteRecord(string log)
    {
        if (enableRecord)
            AppendLine(m_RecordFileName, Encoding.UTF8.GetBytes(log));
    }

    public static void WriteRecordMessage(IMessage message)
    {
        if (enableRecord)
            WriteRecord(JsonFormatter.Default.Format(message));
    }

    public static void WriteLog(string log) => WriteLog(Encoding.UTF8.GetBytes(log));

    /// <summary>Writes a line of UTF-8 text to the sync log.</summary>
    public static void WriteLog(ReadOnlySpan<byte> log)
    {
        if (enableLog)
            AppendLine(m_LogFileName, log);
    }

    /// <summary>Writes a line to the script log. This also works after the end of the battle.</summary>
    public static void WriteBattleLogRecord(string log) => AppendLine(m_BattleLogFileName, Encoding.UTF8.GetBytes(log));

    /// <summary>Stops writing the replay and the sync log. Compresses the log if compression is enabled.</summary>
    public static void DisableLog()
    {
        if (enableLog && IsCompressLog && File.Exists(m_LogFileName))
        {
            TryRunFileOperation(static () =>
            {
                CompressFileLZMA(m_LogFileName!, m_LogFileName + ".zip");
                File.Delete(m_LogFileName!);
            });
        }
        SetLogAndRecordEnable(false, false);
    }

    /// <summary>Compresses a file to the .lzma format. The output is not a zip archive, despite its file extension.</summary>
    public static void CompressFileLZMA(string inFile, string outFile)
    {
        using var input = File.OpenRead(inFile);
        using var output = File.Create(outFile);
        using var encoder = LzmaStream.Create(new LzmaEncoderProperties(), false, output);
        output.Write(encoder.Properties);
        output.Write(BitConverter.GetBytes(input.Length));
        input.CopyTo(encoder);
    }

    // These methods do nothing, but battle code still calls them.
    public static void WriteSceneHashLog(string log) { }
    public static void WriteDefeatFolderRecord() { }
    public static void EndWrite() { }

    private static void PrepareFilePaths()
    {
        string logs = GameUtil.GetRecordLogPath(), records = GameUtil.GetRecordPath(), battleLogs = GameUtil.GetBattleLogPath();
        foreach (string folder in (string[])[logs, records, battleLogs])
            Directory.CreateDirectory(folder);
        var mode = BattleMain.Instance.Battle?.GetSyncMode() ?? ClientPlayer.GameSyncMode;
        m_DataStr = DateTime.Now.ToString(TimestampFormat, CultureInfo.InvariantCulture);
        m_BattleLogFileName = FormattableString.Invariant($"{battleLogs}/{ClientPlayer.LevelUid}_{ClientPlayer.PlayerId}.battlelog");

        // Append a number if several battles start in the same second.
        for (int number = 1; ; number++)
        {
            string stamp = number == 1 ? m_DataStr : $"{m_DataStr}_{number}";
            (m_LogFileName, m_RecordFileName) = ($"{logs}/{stamp}_{mode}.sync.log", $"{records}/{stamp}{ReplayFileExtension}");
            if (!File.Exists(m_RecordFileName) && !File.Exists(m_LogFileName) && !File.Exists(m_LogFileName + ".zip"))
                return;
        }
    }

    private static void AppendLine(string? path, ReadOnlySpan<byte> line)
    {
        if (string.IsNullOrEmpty(path))
            return;
        try
        {
            using var file = new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite);
            file.Write(line);
            file.WriteByte((byte)'\n');
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            StopWritingAfterError(e);
        }
    }

    private static bool TryRunFileOperation(Action operation)
    {
        try
        {
            operation();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            StopWritingAfterError(e);
            return false;
        }
    }

    private static void StopWritingAfterError(Exception exception)
    {
        Log.Error("The record and log files of the battle cannot be written: " + exception.Message);
        SetLogAndRecordEnable(false, false);
        m_BattleLogFileName = "";
    }
}
