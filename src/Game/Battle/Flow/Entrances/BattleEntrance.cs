namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>One way into a battle: what has to be asked and loaded first, and then the battle itself.</summary>
public abstract partial class BattleEntrance
{
    private const string BattleScene = "GamePlay";

    private Action<bool>? m_LoadCallback;

    /// <summary>The scene of the battle stands, and the battle can be driven.</summary>
    public bool IsFinished { get; private set; }

    /// <param name="loadCallback">Told false when the way ends before there is a battle.</param>
    public void Enter(Action<bool> loadCallback)
    {
        m_LoadCallback = loadCallback;
        InitGameNetwork();
    }

    public void EnterBattleFailed()
    {
        var callback = m_LoadCallback;
        m_LoadCallback = null;
        callback?.Invoke(false);
    }

    /// <summary>One frame of the program.</summary>
    public virtual void Update(int delta) { }

    public virtual void Dispose()
    {
        IsFinished = false;
        m_LoadCallback = null;
    }

    protected virtual void InitGameNetwork() { }

    protected virtual void OnCreateBattle() { }

    protected virtual void StartLoading()
    {
        InputManager.Instance.Active = false;
        BattleManager.Instance.Start(CoroutineLoad());
    }

    protected virtual IEnumerator<Wait> CoroutineLoad()
    {
        yield return Wait.Frame;
        DataManager.Instance.InitConfig(LoadConfigDataComplete, EnterBattleFailed);
    }

    protected virtual void LoadConfigDataComplete() => SceneLoadManager.Instance.LoadScene(BattleScene, _ => OnLoadSceneFinished(), []);

    protected virtual void OnLoadSceneFinished()
    {
        IsFinished = true;
        OnCreateBattle();
    }
}
