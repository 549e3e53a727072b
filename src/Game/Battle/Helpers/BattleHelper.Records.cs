using System.Reflection;
using System.Text;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Records;
using Frameward.Game.Shell.LuaHost;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.Helpers;

// Settings for recording battles and playing replays.
public partial class BattleHelper
{
    /// <summary>
    /// Whether the replay should loop. This is only a flag for scripts, which must play <see cref="LoopPlayRecordName"/> again when the replay ends.
    /// </summary>
    public static bool IsLoopPlayRecord;

    /// <summary>The name of the replay file to loop. Set when a local replay starts while IsLoopPlayRecord is true.</summary>
    public static string LoopPlayRecordName = "";

    /// <summary>Whether to hide the whole UI during replays. Set this before a replay starts, and do not change it until the replay has ended.</summary>
    public static bool IsPlayRecordHideUI;

    /// <summary>
    /// Pauses or resumes the recording of the current battle. Cannot start a recording in the middle of a battle. Each new battle resets this to the
    /// "SyncWriteRecord" preference.
    /// </summary>
    public static void SetSyncCheckRecordWriteEnable(bool IsEnable) => FrameSyncMgr.IsWriteRecord = IsEnable;

    /// <summary>Returns whether recording is enabled. Replays and spectated battles are never recorded, even if this returns true.</summary>
    public static bool GetBattleWriteRecordEnable() => FrameSyncMgr.IsWriteRecord;
    /// <summary>Sets the playback speed of replays, where 1 is normal speed. Takes effect when a replay starts or is resumed after a pause.</summary>
    public static void SetRecordPlaySpeed(float speed) => RecordData.SetRecordSpeed(speed);
    public static void SetRecordPlayType(int value) => FrameSyncMgr.RecordPlayType = (RecordPlayType)value;
    public static int GetRecordPlayType() => (int)FrameSyncMgr.RecordPlayType;

    /// <summary>Has no effect, because writing this log is not implemented.</summary>
    public static void SetRecordLogSceneHash(bool value) => RecordData.LogSceneHash = value;
    public static bool GetRecordLogSceneHash() => RecordData.LogSceneHash;
    /// <summary>Sets whether the sync log is compressed after the battle.</summary>
    public static void SetRecordLogCompress(bool value) => RecordData.IsCompressLog = value;
    public static bool GetRecordLogCompress() => RecordData.IsCompressLog;

    /// <summary>Not implemented: the flag is stored, but nothing reads it.</summary>
    public static void SetRecordLogHpChange(bool value) => RecordData.LogHpChange = value;
    public static bool GetRecordLogHpChange() => RecordData.LogHpChange;

    /// <summary>Not implemented: the flag is stored, but nothing reads it.</summary>
    public static void SetRecordLogSceneUnitIndex(bool value) => RecordData.LogSceneUnitIndex = value;
    public static bool GetRecordLogSceneUnitIndex() => RecordData.LogSceneUnitIndex;
    public static void SetClientRecordOldHead(bool isOld) => RecordData.IsClientOldHeader = isOld;
    public static bool IsClientRecordOldHead() => RecordData.IsClientOldHeader;
    public static void SetRecordPlayerIndex(int index) => RecordData.RecordPlayerIndex = index;
    public static int GetRecordPlayerIndex() => RecordData.RecordPlayerIndex;

    /// <summary>Returns the index of the player who recorded the battle, or 0 if the replay file cannot be read.</summary>
    public static int FindReplayOwnerIndex(string? recordName)
    {
        using var reader = ReplayFiles.Open(ReplayFiles.GetPath(recordName));
        if (reader?.ReadLine() is not { } header || reader.ReadLine() is not { } battle || ReplayFiles.ParseHeader(header) is not { } recordHeader)
            return 0;
        var players = ReplayFiles.Parse<BattleInfo>(battle)?.PlayerList.ToList();
        return Math.Max(players?.FindIndex(player => player.RoleBaseInfo?.RoleId == recordHeader.roleId) ?? 0, 0);
    }

    public static void SetLoopPlayRecord(bool isLoop)
    {
        IsLoopPlayRecord = isLoop;
        if (!isLoop)
            LoopPlayRecordName = "";
    }

    /// <summary>Writes a line to the script log. Does nothing if neither recording nor the sync log was enabled at the start of the battle.</summary>
    public static void WriteBattleLog(string? content) => RecordData.WriteBattleLogRecord(content ?? "");

    /// <summary>Returns the names of all files in the replay folder, unsorted, or null if the folder does not exist.</summary>
    public static string[]? GetRecordFiles() =>
        new DirectoryInfo(GameUtil.GetRecordPath()) is { Exists: true } folder ? Array.ConvertAll(folder.GetFiles(), file => file.Name) : null;

    /// <summary>
    /// Returns a short description of a replay file, or "invalid" if the file is not a valid replay of the type set with <see cref="SetRecordPlayType"/>.
    /// </summary>
    /// <exception cref="IOException">The replay file has a valid header, but invalid battle data.</exception>
    public static string? GetRecordHeader(string? recordName)
    {
        if (string.IsNullOrEmpty(recordName))
            return null;
        var (summary, battle) = ReplayFiles.SummarizeReplay(recordName);
        if (battle != null)
            GameLuaBridge.SetRecordPlayers([.. battle.PlayerList.Select(player => player.RoleBaseInfo?.Name ?? "")]);
        return summary;
    }

    /// <summary>Plays the replay that is contained in a serialized server response. Does nothing if the response is invalid.</summary>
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

    /// <summary>Returns all public fields and properties of an object as text, one per line. For debugging.</summary>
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
