using System.Reflection;
using System.Text;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Records;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.Helpers;

// Playing records of battles back, and writing them.
public partial class BattleHelper
{
    /// <summary>Notes the name of each record that starts in <see cref="LoopPlayRecordName"/>. To play it again is up to the scripts.</summary>
    public static bool IsLoopPlayRecord;

    public static string LoopPlayRecordName = "";

    /// <summary>Hides the interface while a record plays.</summary>
    public static bool IsPlayRecordHideUI;

    /// <summary>Every battle that begins sets this anew, from the preference "SyncWriteRecord".</summary>
    public static void SetSyncCheckRecordWriteEnable(bool IsEnable) => FrameSyncMgr.IsWriteRecord = IsEnable;

    public static bool GetBattleWriteRecordEnable() => FrameSyncMgr.IsWriteRecord;
    public static void SetRecordPlaySpeed(float speed) => RecordData.SetRecordSpeed(speed);
    public static void SetRecordPlayType(int value) => FrameSyncMgr.RecordPlayType = (RecordPlayType)value;
    public static int GetRecordPlayType() => (int)FrameSyncMgr.RecordPlayType;

    /// <summary>Has no effect but more work: no file takes those lines.</summary>
    public static void SetRecordLogSceneHash(bool value) => RecordData.LogSceneHash = value;
    public static bool GetRecordLogSceneHash() => RecordData.LogSceneHash;
    public static void SetRecordLogCompress(bool value) => RecordData.IsCompressLog = value;
    public static bool GetRecordLogCompress() => RecordData.IsCompressLog;

    /// <summary>Has no effect: the log never tells of HP.</summary>
    public static void SetRecordLogHpChange(bool value) => RecordData.LogHpChange = value;
    public static bool GetRecordLogHpChange() => RecordData.LogHpChange;

    /// <summary>Has no effect: the log never tells the counters of ids.</summary>
    public static void SetRecordLogSceneUnitIndex(bool value) => RecordData.LogSceneUnitIndex = value;
    public static bool GetRecordLogSceneUnitIndex() => RecordData.LogSceneUnitIndex;
    public static void SetClientRecordOldHead(bool isOld) => RecordData.IsClientOldHeader = isOld;
    public static bool IsClientRecordOldHead() => RecordData.IsClientOldHeader;
    public static void SetRecordPlayerIndex(int index) => RecordData.RecordPlayerIndex = index;
    public static int GetRecordPlayerIndex() => RecordData.RecordPlayerIndex;

    /// <summary>The place, for <see cref="SetRecordPlayerIndex"/>, of the player who has made a client's record.</summary>
    public static int FindRecordingPlayerIndex(string? recordName)
    {
        using var reader = RecordFiles.Open(RecordFiles.GetPath(recordName));
        if (reader?.ReadLine() is not { } header || reader.ReadLine() is not { } battle || RecordFiles.ParseHeader(header) is not { } recordHeader)
            return 0;
        var players = RecordFiles.Parse<BattleInfo>(battle)?.PlayerList.ToList();
        return Math.Max(players?.FindIndex(player => player.RoleBaseInfo?.RoleId == recordHeader.roleId) ?? 0, 0);
    }

    public static void SetLoopPlayRecord(bool isLoop)
    {
        IsLoopPlayRecord = isLoop;
        if (!isLoop)
            LoopPlayRecordName = "";
    }

    public static void WriteBattleLog(string? content) => RecordData.WriteBattleLogRecord(content ?? "");

    /// <summary>The names of all files in the record folder, in no order; null when there is no such folder.</summary>
    public static string[]? GetRecordFiles() =>
        new DirectoryInfo(GameUtil.GetRecordPath()) is { Exists: true } folder ? Array.ConvertAll(folder.GetFiles(), file => file.Name) : null;

    /// <summary>A few lines about a record of the kind that is set, or "invalid".</summary>
    /// <exception cref="IOException">The header of a client's record is sound, but the battle after it is not.</exception>
    public static string? GetRecordHeader(string? recordName) => string.IsNullOrEmpty(recordName) ? null : RecordFiles.CreatePreview(recordName);

    /// <summary>Replays the record in a game server's answer, which the scripts hand on as it came.</summary>
    public static void PlayBattleRecord(byte[]? luaBuffer)
    {
        GetBattleRecRspNet response;
        try
        {
            response = GetBattleRecRspNet.Parser.ParseFrom(luaBuffer ?? []);
        }
        catch (InvalidProtocolBufferException)
        {
            return;
        }
        BattleManager.Instance.PlayerHistoryRecord(response.RecordInfo);
    }

    /// <summary>The public fields and properties of an object, one a line; for debugging.</summary>
    public static string GetTypeInfoString(Type type, object? obj)
    {
        var text = new StringBuilder($"Print {type.Name}\n");
        foreach (var field in type.GetFields())
            text.Append($"{field.Name}:{field.GetValue(obj)}\n");
        foreach (var property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (property.CanRead && property.GetIndexParameters().Length == 0)
                text.Append($"{property.Name}:{property.GetValue(obj)}\n");
        return text.Append("print done").ToString();
    }
}
