namespace Frameward.Game.Battle.Helpers;

// Playing records of battles back, and writing them.
public partial class BattleHelper
{
    /// <summary>Plays the record again and again; its name is noted when it starts.</summary>
    public static bool IsLoopPlayRecord;

    public static string LoopPlayRecordName = "";

    /// <summary>Hides the interface while a record plays.</summary>
    public static bool IsPlayRecordHideUI;

    public static void WriteBattleLog(string? content) => RecordData.WriteBattleLogRecord(content ?? "");
}
