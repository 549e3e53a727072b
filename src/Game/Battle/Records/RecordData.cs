using Google.Protobuf;

namespace Frameward.Game.Battle.Records;

/// <summary>Writes battle records and sync logs to files.</summary>
public static partial class RecordData
{
    public static void SetLogAndRecordEnable(bool logEnable, bool recordEnable) { } // UNBUILT
    public static void CheckBattleLogDir() { } // UNBUILT
    public static void StartWrite() { } // UNBUILT
    public static void WriteLog(string text) { } // UNBUILT

    /// <summary>Also log which entities every step leaves behind.</summary>
    public static bool LogSceneHash;

    public static void WriteSceneHashLog(string text) { } // UNBUILT
    public static void WriteBattleLogRecord(string log) { } // UNBUILT
    public static void WriteRecordMessage(IMessage message) { } // UNBUILT
    public static void DisableLog() { } // UNBUILT
    public static void EndWrite() { } // UNBUILT
    public static void SetRecordLogFullPath(string? path) { } // UNBUILT
    public static void WriteDefeatFolderRecord() { } // UNBUILT

    public static bool GetBattleWriteRecordEnable() => false; // UNBUILT
    public static float RecordPlaySpeed = 1;
    public static int RecordPlayerIndex;
}
