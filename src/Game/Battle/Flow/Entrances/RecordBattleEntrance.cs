using System.Globalization;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Records;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Plays a replay by passing one frame per logic step to the frame sync system.</summary>
public sealed class RecordBattleEntrance : BattleEntrance
{
    private const string FileMissingMessage = "RecordFile is not exist! filePath:";
    private const string InvalidFormatMessage = "RecordFile format invalid! filePath: ";
    private const string InvalidHeaderMessage = "RecordFile header json invalid! filePath: ";
    private const string InvalidOldHeaderMessage = "RecordFile header invalid! filePath: ";
    private const string InvalidDataMessage = "RecordFile data invalid! filePath: ";

    private readonly FrameSyncRspNet emptyFrame = new();

    /// <summary>The name of the replay file, or null if the replay came from a message instead of a file.</summary>
    private string? recordFileName;

    /// <summary>The message that contains the replay, or null if the replay is loaded from a file.</summary>
    private BattleRecordInfo? battleRecordInfo;

    private StreamReader? recordReader;
    private Queue<FrameSyncRspNet> serverSideFrameList = [];
    private FrameSyncRspNet? nextFrame;
    private uint totalFrame;
    private int totalTime;
    private bool isPlaying;
    private uint m_MaxFrame;

    /// <summary>The path of the replay file, or null if the replay came from a message instead of a file.</summary>
    public string? ReplayPath { get; private set; }

    /// <summary>The checksum of the config tables with which the replay was recorded.</summary>
    public string? recordConfigSum { get; private set; }

    /// <summary>Whether the replay specifies its last frame. If not, playback continues until the battle has finished.</summary>
    private static bool HasEndFrame => FrameSyncMgr.RecordPlayType is RecordPlayType.VerifyServerRecord or RecordPlayType.BattleRecord;

    private bool IsAtEnd => HasEndFrame && totalFrame >= m_MaxFrame;

    /// <summary>Whether a dialogue is still open although the replay has no commands left to close it.</summary>
    private bool IsStuckInDialogue => nextFrame == null && BattleMain.Instance.Battle is { OpenDialogIds.Count: > 0 };

    public void SetRecordFile(string? name) => recordFileName = name;

    public void SetRecordInfo(BattleRecordInfo? info) => battleRecordInfo = info;

    /// <summary>Plays the recorded frames that are due. Called before frame sync runs its logic steps.</summary>
    public override void Update(int delta)
    {
        // During a pause, frame sync runs no logic steps, so do not play frames ahead of it.
        if (!isPlaying || !FrameSyncMgr.Instance.IsFrameUpdating || FrameSyncMgr.IsPaused)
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
        ReplayPath = ReplayFiles.GetPath(recordFileName);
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

    private static ulong GetRoleIdToFollow(BattleInfo info)
    {
        var players = info.PlayerList;
        if (FrameSyncMgr.RecordPlayType != RecordPlayType.BattleRecord)
            return (players.ElementAtOrDefault(RecordData.RecordPlayerIndex) ?? players[0]).RoleBaseInfo.RoleId;
        ulong own = GameLuaBridge.GetRoleId();
        return players.Any(player => player.RoleBaseInfo.RoleId == own) ? own : players[0].RoleBaseInfo.RoleId;
    }

    private bool CheckFileExists() => File.Exists(ReplayPath) || FailWithWarning(FileMissingMessage);

    private bool ParseClientRecord()
    {
        recordReader = ReplayFiles.Open(ReplayPath);
        if (recordReader == null)
            return FailWithWarning(InvalidDataMessage);
        string? header = RecordData.m_CurLogHead = ReadRecordLine();
        string? battle = ReadRecordLine();
        if (string.IsNullOrEmpty(header) || string.IsNullOrEmpty(battle))
            return FailWithWarning(InvalidFormatMessage);
        bool hasHeader = RecordData.IsClientOldHeader ? TryParseOldHeader(header, out int levelId) : TryParseHeader(header, out levelId);
        return hasHeader && TryInitSession(ReplayFiles.Parse<BattleInfo>(battle), levelId);
    }

    private bool TryParseHeader(string line, out int levelId)
    {
        var header = ReplayFiles.ParseHeader(line);
        (levelId, recordConfigSum) = (header?.levelId ?? 0, header?.configCheckSum);
        return header != null || FailWithWarning(InvalidHeaderMessage);
    }

    private bool TryParseOldHeader(string line, out int levelId)
    {
        levelId = 0;
        if (line.Split(ReplayFiles.OldHeaderSeparator) is not [var level, _, var checksum, _, _, _])
            return FailWithWarning(InvalidOldHeaderMessage);
        recordConfigSum = checksum;
        return int.TryParse(level, CultureInfo.InvariantCulture, out levelId) || FailWithWarning(InvalidDataMessage);
    }

    private bool ParseServerRecord() => ParseBattleRecord(ReplayFiles.Read<BattleVerifyReqNet>(ReplayPath)?.RecordInfo);

    private bool ParseFeedLog() => ParseBattleRecord(ReplayFiles.Read<BattleRecordInfo>(ReplayPath));

    private bool ParseBattleRecord(BattleRecordInfo? recordInfo)
    {
        if (recordInfo == null)
            return FailWithWarning(InvalidDataMessage);
        serverSideFrameList = new(recordInfo.FrameList);
        m_MaxFrame = HasEndFrame ? recordInfo.MaxFrameId : 0;
        return TryInitSession(recordInfo.BattleInfo);
    }

    /// <param name="levelId">Overrides the level id in the battle data.</param>
    private bool TryInitSession(BattleInfo? info, int? levelId = null)
    {
        if (!IsValidBattleInfo(info))
            return FailWithWarning(InvalidDataMessage);
        InitPlaybackSession(info, GetRoleIdToFollow(info), FRAMESYNC_MODE.RecordFrameSync);
        ClientPlayer.LevelConfigId = levelId ?? info.LevelInfo.LevelId;
        return true;
    }

    /// <summary>Logs a warning with the path of the replay file. Always returns false.</summary>
    private bool FailWithWarning(string text)
    {
        GameLog.LogWarning(text + (ReplayPath ?? recordFileName));
        return false;
    }

    private void StartPlayRecord()
    {
        isPlaying = true;
        SetNextFrame();
    }

    /// <summary>
    /// Warns the player if the replay was recorded with different config tables. Playback continues, because the difference may not affect it.
    /// </summary>
    private void WarnIfConfigTablesDiffer()
    {
        string own = DataManager.Instance.ConfigChecksum;
        if (string.IsNullOrEmpty(recordConfigSum) || recordConfigSum == own)
            return;
        GameLog.LogWarning($"The record {ReplayPath} may play differently, because it was created with other config tables: "
            + $"their checksum is {recordConfigSum}, but the current one is {own}");
        GameLuaBridge.ShowNormalTip(LanguagesConfig.Localize(nameof(LocalizationKey.recordOfOtherContent)));
    }

    private void PlayNextFrame()
    {
        if (totalFrame == 0)
            WarnIfConfigTablesDiffer();
        emptyFrame.Id = ++totalFrame;
        if (nextFrame == null || nextFrame.Id > totalFrame)
        {
            FrameSyncMgr.Instance.PlayRecordFrameCmd(emptyFrame);
            return;
        }
        FrameSyncMgr.Instance.PlayRecordFrameCmd(nextFrame);
        SetNextFrame();
    }

    // Reads the next frame. Skips frames that have already been played, because client replays can contain duplicates.
    private void SetNextFrame()
    {
        do
            nextFrame = ReadFrame();
        while (nextFrame?.Id <= totalFrame);
    }

    /// <summary>Returns the next frame of the replay, or null if the replay has ended or is corrupted.</summary>
    private FrameSyncRspNet? ReadFrame()
    {
        if (serverSideFrameList.TryDequeue(out var frame) || ReadRecordLine() is not { Length: > 0 } line)
            return frame;
        frame = ReplayFiles.Parse<FrameSyncRspNet>(line);
        if (frame == null)
            FailWithWarning(InvalidDataMessage);
        return frame;
    }

    private string? ReadRecordLine() => recordReader?.ReadLine();
}
