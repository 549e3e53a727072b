using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>
/// Replays a recorded battle in headless mode to verify the results submitted by its players. The callback is not called if the battle cannot be replayed.
/// </summary>
public sealed partial class VerifyBattleEntrance(BattleVerifyReqNet data, Action<BattleVerifyRspNet>? callback) : BattleEntrance
{
    /// <summary>The name of the empty scene in which the battle is created. The verification server also loads it between battles.</summary>
    public const string EmptySceneName = "VerifyEmpty";

    /// <summary>The players who were still in the battle when it ended, sorted by seat.</summary>
    private readonly List<(int Seat, ulong RoleId)> roleList = [];

    private BattleVerifyReqNet? verifyData = data;
    private Action<BattleVerifyRspNet>? verifyBack = callback;
    private uint endDataFrameId;
    private bool isPlaying;
    private bool isResultOutput;

    public enum VerifyResultType
    {
        /// <summary>The submitted result matches the replay, or was not checked, for example because the player left early.</summary>
        Valid = 0,
        MemoryCheat = 1,
        /// <summary>Unused.</summary>
        NetCheat = 2,
    }

    protected override string SceneName => EmptySceneName;

    private BattleRecordInfo Record => verifyData!.RecordInfo;

    /// <summary>Writes a verification request to a file, so that a verification server can process it without a network connection.</summary>
    public static void WriteVerifyRecord(string? folderName, string validUid, string content)
    {
        if (string.IsNullOrEmpty(folderName) || VirtualFileSystem.ResolvePathInFolder(folderName, validUid + ".log") is not { } path)
            return;
        Directory.CreateDirectory(folderName);
        File.WriteAllLines(path, [content]);
    }

    public uint GetEndFrameId() => endDataFrameId;

    public bool IsInEndRoleList(ulong roleId) => roleList.Exists(role => role.RoleId == roleId);

    public void StartPlayRecord() => (isPlaying, isResultOutput) = (true, false);

    public override void Update(int delta)
    {
        var frameSync = FrameSyncMgr.Instance;
        if (!frameSync.IsFrameUpdating)
            return;
        if (isPlaying)
        {
            isPlaying = false;
            frameSync.LastFrameToSimulate = endDataFrameId;
            foreach (var frame in Record.FrameList)
                frameSync.PlayRecordFrameCmd(frame);
        }
        if (isResultOutput || frameSync.GetCurRunFrame < endDataFrameId)
            return;
        GameLog.LogFormat("Verify run to max frame: {0}, finish verifybattle!", endDataFrameId);
        FinishVerify();
    }

    /// <summary>Ends the verification and sends its results. Does nothing if they have already been sent.</summary>
    public void FinishVerify()
    {
        if (isResultOutput || verifyData == null)
            return;
        isResultOutput = true;
        CallBackVerifyResult();
    }

    public override void Dispose()
    {
        base.Dispose();
        (verifyData, verifyBack, isPlaying) = (null, null, false);
    }

    protected override void InitGameNetwork()
    {
        if (FindRequestError(verifyData!) is { } error)
        {
            Log.Error("The job cannot be verified: " + error);
            EnterBattleFailed();
            return;
        }
        ParseRecordData();
        StartLoading();
    }

    protected override void StartLoading() => DataManager.Instance.InitConfig(LoadConfigDataComplete, EnterBattleFailed);

    protected override void OnCreateBattle()
    {
        GameLog.Log("VerifyServer CreateBattle");
        StartPlayRecord();
        BattleMain.Instance.CreateBattle(ClientPlayer.LevelConfigId, ClientPlayer.GameSyncMode);
    }

    private static string? FindRequestError(BattleVerifyReqNet request) => request switch
    {
        _ when !IsValidBattleInfo(request.RecordInfo?.BattleInfo) => "the level or the players are missing",
        { RecordInfo.MaxFrameId: > BattleLimits.MaxLogicSteps } => $"the record has more than {BattleLimits.MaxLogicSteps} logic steps",
        _ when request.ResultInfos.Any(result => result.SubmitInfo == null) => "a submitted result is empty",
        _ => null,
    };

    private void ParseRecordData()
    {
        var info = Record.BattleInfo;
        CollectRemainingPlayers();
        ulong roleId = roleList is [var first, ..] ? first.RoleId : verifyData!.ResultInfos.FirstOrDefault()?.RoleId ?? 0;
        endDataFrameId = Record.MaxFrameId;
        GameLog.LogFormat("VerifyRecord MaxFrameId {0}, roleId: {1}, battleUid: {2}", endDataFrameId, roleId, Record.BattleUid);

        InitPlaybackSession(info, roleId, FRAMESYNC_MODE.VerifyFrameSync);
        ClientPlayer.LevelUid = Record.BattleUid;
    }

    private void CollectRemainingPlayers()
    {
        roleList.AddRange(Record.BattleInfo.PlayerList.OrderBy(player => player.Seat).Select(player => (player.Seat, player.RoleBaseInfo.RoleId)));
        foreach (var package in Record.FrameList.SelectMany(frame => frame.Package))
        {
            bool hasLeft = package.Id is FRAMESYNC_CMD_ID.PlayerLeave or FRAMESYNC_CMD_ID.PlayerQuit;
            if (hasLeft && roleList.FindIndex(role => role.Seat == package.SeatPos) is >= 0 and var index)
                roleList.RemoveAt(index);
        }
    }
}
