using System.Globalization;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Records;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>The way into a battle that is over: reads its record, and hands frame sync one frame for each step.</summary>
/// <remarks>A client's record is read line by line while it plays; the other kinds are one message each.</remarks>
public sealed class RecordBattleEntrance : BattleEntrance
{
    private const string FileMissingMessage = "RecordFile is not exist! filePath:";
    private const string InvalidFormatMessage = "RecordFile format invalid! filePath: ";
    private const string InvalidHeaderMessage = "RecordFile header json invalid! filePath: ";
    private const string InvalidOldHeaderMessage = "RecordFile header invalid! filePath: ";
    private const string InvalidDataMessage = "RecordFile data invalid! filePath: ";

    private readonly FrameSyncRspNet emptyFrame = new();

    // What is to be played, one or the other
    private string? recordFileName;
    private BattleRecordInfo? battleRecordInfo;

    private string? _recordPath;
    private StreamReader? recordReader;
    private Queue<FrameSyncRspNet> serverSideFrameList = [];
    private FrameSyncRspNet? nextFrame;
    private uint totalFrame;
    private int totalTime;
    private bool isPlaying;
    private uint m_MaxFrame;

    /// <summary>The checksum of the tables that a client's record was made with.</summary>
    public string? recordConfigSum { get; private set; }

    /// <summary>Without an end frame a replay goes on until its battle ends by itself.</summary>
    private static bool HasEndFrame => FrameSyncMgr.RecordPlayType is RecordPlayType.VerifyServerRecord or RecordPlayType.BattleRecord;

    private bool IsAtEnd => HasEndFrame && totalFrame >= m_MaxFrame;

    /// <summary>The battle was given up before anybody had read this dialogue, or the AUTO of its hero leads to one that nobody has seen.</summary>
    private bool IsStuckInDialogue => nextFrame == null && BattleMain.Instance.Battle is { OpenDialogIds.Count: > 0 };

    public void SetRecordFile(string? name) => recordFileName = name;

    public void SetRecordInfo(BattleRecordInfo? info) => battleRecordInfo = info;

    /// <summary>Counts the same time in the same steps as frame sync, just before it: so each frame is there when its step runs.</summary>
    public override void Update(int delta)
    {
        if (!isPlaying || !FrameSyncMgr.Instance.IsFrameUpdating)
            return;
        if (IsAtEnd || IsStuckInDialogue)
        {
            BattleMain.Instance.Battle?.SetBattleFlow(BATTLE_FLOW_TYPE.Finish);
            return;
        }
        for (totalTime += delta; totalTime >= FrameSyncMgr.LogicFrameMs && !IsAtEnd; totalTime -= FrameSyncMgr.LogicFrameMs)
            PlayNextFrame();
    }

    public void EndPlayRecord() => (isPlaying, totalFrame) = (false, 0);

    public override void Dispose()
    {
        base.Dispose();
        EndPlayRecord();
        nextFrame = null;
        recordReader?.Dispose();
        recordReader = null;
    }

    protected override void InitGameNetwork()
    {
        _recordPath = RecordFiles.GetPath(recordFileName);
        bool isParsed = FrameSyncMgr.RecordPlayType switch
        {
            RecordPlayType.ClientRecord => CheckFileExists() && ParseClientRecord(),
            RecordPlayType.VerifyServerRecord => CheckFileExists() && ParseServerRecord(),
            RecordPlayType.FeedbackRecord => CheckFileExists() && ParseFeedLog(),
            RecordPlayType.BattleRecord => ParseBattleRecord(battleRecordInfo),
            _ => false,
        };
        if (isParsed)
            StartLoading();
        else
            EnterBattleFailed();
    }

    protected override void OnCreateBattle()
    {
        BattleMain.Instance.CreateBattle(ClientPlayer.LevelConfigId, ClientPlayer.GameSyncMode);
        StartPlayRecord();
    }

    private static ulong GetViewedRoleId(BattleInfo info)
    {
        var players = info.PlayerList;
        if (FrameSyncMgr.RecordPlayType != RecordPlayType.BattleRecord)
            return (players.ElementAtOrDefault(RecordData.RecordPlayerIndex) ?? players[0]).RoleBaseInfo.RoleId;
        ulong own = GameLuaBridge.GetRoleId();
        return players.Any(player => player.RoleBaseInfo.RoleId == own) ? own : players[0].RoleBaseInfo.RoleId;
    }

    private bool CheckFileExists() => File.Exists(_recordPath) || FailWithWarning(FileMissingMessage);

    private bool ParseClientRecord()
    {
        recordReader = RecordFiles.Open(_recordPath);
        if (recordReader == null)
            return FailWithWarning(InvalidDataMessage);
        string? header = RecordData.m_CurLogHead = ReadRecordLine();
        string? battle = ReadRecordLine();
        if (string.IsNullOrEmpty(header) || string.IsNullOrEmpty(battle))
            return FailWithWarning(InvalidFormatMessage);
        bool hasHeader = RecordData.IsClientOldHeader ? ParseOldHeader(header, out int levelId) : ParseHeader(header, out levelId);
        return hasHeader && InitSession(RecordFiles.Parse<BattleInfo>(battle), levelId);
    }

    private bool ParseHeader(string line, out int levelId)
    {
        var header = RecordFiles.ParseHeader(line);
        (levelId, recordConfigSum) = (header?.levelId ?? 0, header?.configCheckSum);
        return header != null || FailWithWarning(InvalidHeaderMessage);
    }

    private bool ParseOldHeader(string line, out int levelId)
    {
        levelId = 0;
        if (line.Split(RecordFiles.OldHeaderSeparator) is not [var level, _, var checksum, _, _, _])
            return FailWithWarning(InvalidOldHeaderMessage);
        recordConfigSum = checksum;
        return int.TryParse(level, CultureInfo.InvariantCulture, out levelId) || FailWithWarning(InvalidDataMessage);
    }

    private bool ParseServerRecord() => ParseBattleRecord(RecordFiles.Read<BattleVerifyReqNet>(_recordPath)?.RecordInfo);

    private bool ParseFeedLog() => ParseBattleRecord(RecordFiles.Read<BattleRecordInfo>(_recordPath));

    private bool ParseBattleRecord(BattleRecordInfo? recordInfo)
    {
        if (recordInfo == null)
            return FailWithWarning(InvalidDataMessage);
        serverSideFrameList = new(recordInfo.FrameList);
        m_MaxFrame = HasEndFrame ? recordInfo.MaxFrameId : 0;
        return InitSession(recordInfo.BattleInfo);
    }

    /// <param name="levelId">Stands before the one that the battle itself names.</param>
    private bool InitSession(BattleInfo? info, int? levelId = null)
    {
        if (!IsValidBattleInfo(info))
            return FailWithWarning(InvalidDataMessage);
        InitSpectatorSession(info, GetViewedRoleId(info), FRAMESYNC_MODE.RecordFrameSync);
        ClientPlayer.LevelConfigId = levelId ?? info.LevelInfo.LevelId;
        return true;
    }

    /// <summary>Always false.</summary>
    private bool FailWithWarning(string text)
    {
        GameLog.LogWarning(text + (_recordPath ?? recordFileName));
        return false;
    }

    private void StartPlayRecord()
    {
        isPlaying = true;
        SetNextFrame();
    }

    /// <summary>It plays all the same: the tables also hold much that no battle depends on.</summary>
    private void WarnIfTablesDiffer()
    {
        string own = DataManager.Instance.ConfigChecksum;
        if (string.IsNullOrEmpty(recordConfigSum) || recordConfigSum == own)
            return;
        GameLog.LogWarning($"RecordFile was made with the tables {recordConfigSum}, not with {own}: {_recordPath}");
        GameLuaBridge.ShowNormalTip(LanguagesConfig.GetTextOrEmpty(nameof(LanguageKey.recordOfOtherContent)));
    }

    private void PlayNextFrame()
    {
        if (totalFrame == 0)
            WarnIfTablesDiffer();
        emptyFrame.Id = ++totalFrame;
        if (nextFrame == null || nextFrame.Id > totalFrame)
        {
            FrameSyncMgr.Instance.PlayRecordFrameCmd(emptyFrame);
            return;
        }
        FrameSyncMgr.Instance.PlayRecordFrameCmd(nextFrame);
        SetNextFrame();
    }

    // A client records frames as they came, also one that came twice.
    private void SetNextFrame()
    {
        do
            nextFrame = ReadFrame();
        while (nextFrame?.Id <= totalFrame);
    }

    /// <summary>Null at the end of the record, which is also where it was cut off or is damaged.</summary>
    private FrameSyncRspNet? ReadFrame()
    {
        if (serverSideFrameList.TryDequeue(out var frame) || ReadRecordLine() is not { Length: > 0 } line)
            return frame;
        frame = RecordFiles.Parse<FrameSyncRspNet>(line);
        if (frame == null)
            FailWithWarning(InvalidDataMessage);
        return frame;
    }

    private string? ReadRecordLine() => recordReader?.ReadLine();
}
