using System.Diagnostics.CodeAnalysis;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Session;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Net;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>The base class for all ways to enter a battle. Loads the required data and then creates the battle.</summary>
public abstract class BattleEntrance
{
    /// <summary>The percentage of the loading bar that is reserved for config tables.</summary>
    public const int ConfigLoadingPercent = 10;

    protected int m_LevelId;
    /// <summary>
    /// Identifies the requested battle to the game server. Contains the battle setup, the hero and the game version, separated by colons. Empty for spectators.
    /// </summary>
    protected string? m_MatchToken;
    private Action<bool>? m_LoadCallback;

    // Tables and scenes continue to load after Dispose. This flag prevents their callbacks from creating a battle.
    private bool _isDisposed;

    /// <summary>Whether the local player is a spectator.</summary>
    public bool m_IsWatchBattle { get; protected init; }

    /// <summary>Whether the scene has been loaded and the battle can be updated.</summary>
    public bool IsFinished { get; private set; }

    /// <summary>The name of the scene in which the battle is created.</summary>
    protected virtual string SceneName => "GamePlay";

    /// <param name="loadCallback">Called with false if the battle cannot be entered.</param>
    public void Enter(Action<bool> loadCallback)
    {
        m_LoadCallback = loadCallback;
        InitGameNetwork();
    }

    /// <summary>Reports to the battle manager that the battle cannot be entered. The battle manager then disposes this entrance.</summary>
    public void EnterBattleFailed()
    {
        var callback = m_LoadCallback;
        m_LoadCallback = null;
        callback?.Invoke(false);
    }

    public void SetLevelId(int levelId) => m_LevelId = levelId;

    public void SetMatchToken(string? matchToken) => m_MatchToken = matchToken;

    /// <summary>Tries to reconnect to the battle server.</summary>
    public void ReconnectBattleNet() => ReqReconnectBattle();

    public virtual void OnReqEnterBattleResp() { }

    public virtual void OnReqEnterLevelResp() { }

    /// <summary>Called once per engine frame.</summary>
    public virtual void Update(int delta) { }

    public virtual void Dispose()
    {
        IsFinished = false;
        m_LoadCallback = null;
        m_LevelId = 0;
        m_MatchToken = "";
        _isDisposed = true;
    }

    protected static bool TickAndCheckExpired(ref int remainingMs, int delta) => (remainingMs -= delta) < 1;

    /// <summary>Returns whether the battle data contains a level and complete player data.</summary>
    protected static bool IsValidBattleInfo([NotNullWhen(true)] BattleInfo? info) =>
        info is { LevelInfo: not null, PlayerList.Count: > 0 } && info.PlayerList.All(player => player.RoleBaseInfo != null);

    /// <summary>Initialises the session data of a replay or a spectated battle. The battle is shown from the given player's perspective.</summary>
    protected static void InitPlaybackSession(BattleInfo info, ulong roleId, FRAMESYNC_MODE mode)
    {
        ClientPlayer.BattleLevelInfo = info;
        ClientPlayer.LevelConfigId = info.LevelInfo.LevelId;
        ClientPlayer.RandomSeed = info.LevelInfo.RandomSeed;
        ClientPlayer.PlayerId = roleId;
        ClientPlayer.GameSyncMode = mode;
        ClientPlayer.NetRecordMode = NET_RECORD_MODE.None;
        ClientPlayer.IsPlayRecord = mode != FRAMESYNC_MODE.ServerFrameSync;
    }

    protected virtual void ReqReconnectBattle() { }

    protected virtual void ReqEnterBattle() { }

    protected virtual void OnCreateBattle() { }

    /// <summary>Connects to the game server. Overridden for replays and tests, which load the battle without a connection.</summary>
    protected virtual void InitGameNetwork()
    {
        NetLogicBattle.Instance.Init();
        GameTcpNetwork.Instance.Init(GetGameTcpSuccess);
    }

    protected virtual void StartLoading()
    {
        GameLuaBridge.EnterGameBattle();
        InputManager.Instance.Active = false;
        DataManager.Instance.SetLoadProgressSection(0, ConfigLoadingPercent);
        BattleManager.Instance.StartCoroutine(CoroutineLoad());
    }

    protected virtual IEnumerator<Wait> CoroutineLoad()
    {
        yield return Wait.NextFrame;
        if (_isDisposed)
            yield break;
        GameLuaBridge.LuaGc();
        GameUtil.GCCollect();
        DataManager.Instance.InitConfig(() => RunLoadingStep(LoadConfigDataComplete), EnterBattleFailed);
    }

    protected virtual void LoadConfigDataComplete()
    {
        DataManager.GetContainer<RoomsConfig>().Preload(ClientPlayer.BattleLevelInfo?.LevelInfo?.RoomConfig);
        SceneLoadManager.Instance.LoadScene(SceneName, _ => RunLoadingStep(OnLoadSceneFinished), []);
    }

    protected virtual void OnLoadSceneFinished()
    {
        IsFinished = true;
        GameLuaBridge.CollectAllGC();
        OnCreateBattle();
    }

    private void GetGameTcpSuccess(bool success)
    {
        if (success)
        {
            ReqEnterBattle();
            return;
        }
        GameLog.Log("Get GameTcp failed...");
        NetLogicBattle.Instance.Dispose();
        GameTcpNetwork.Instance.Dispose();
        EnterBattleFailed();
    }

    private void RunLoadingStep(Action nextStep)
    {
        if (_isDisposed)
            return;
        try
        {
            nextStep();
        }
        catch (Exception e)
        {
            BattleManager.Instance.AbortBattleEntry(e);
        }
    }
}
