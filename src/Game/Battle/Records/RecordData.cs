using Google.Protobuf;

namespace Frameward.Game.Battle.Records;

/// <summary>Writes battle records and sync logs to files.</summary>
public static partial class RecordData
{
    public static void SetLogAndRecordEnable(bool logEnable, bool recordEnable) { }
    public static void CheckBattleLogDir() { } // UNBUILT
    public static void StartWrite() { }
    public static void WriteLog(string text) { }

    /// <summary>Also log which entities every step leaves behind.</summary>
    public static bool LogSceneHash;

    public static void WriteSceneHashLog(string text) { }
    public static void WriteBattleLogRecord(string log) { }
    public static void WriteRecordMessage(IMessage message) { }
    public static void DisableLog() { }
    public static void EndWrite() { }
    public static void SetRecordLogFullPath(string? path) { }
    public static void WriteDefeatFolderRecord() { } // UNBUILT

    public static bool GetBattleWriteRecordEnable() => false; // UNBUILT
    public static float RecordPlaySpeed = 1;
    public static int RecordPlayerIndex;
}
