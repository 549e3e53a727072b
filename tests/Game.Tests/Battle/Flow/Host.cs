namespace Frameward.Game.Tests.Battle.Flow;

/// <summary>An arena whose scripted interface takes down what it is told.</summary>
public sealed class Host
{
    private readonly ScriptHost _scripts = new SceneObject("Application").Add<ScriptHost>();

    /// <param name="heard">The functions of the bridge whose calls are taken down.</param>
    public Host(ArenaSetup? setup = null, params string[] heard)
    {
        Arena = new Arena(setup);
        Lua = _scripts.OpenLua();
        foreach (string name in heard)
            Lua.DoString($"function CsharpBridge.{name}(...) note('{name}', ...) end");
    }

    public static BattleManager Manager => BattleManager.Instance;
    public static BaseBattle Mode => BattleMain.Instance.Battle!;
    public static BattleStatistics Statistics => Mode.GetStatistics()!;
    public static BATTLE_FLOW_TYPE FlowNow => Mode.GetBattleFlow();

    public Arena Arena { get; }
    public LuaRuntime Lua { get; }

    public string Told() => _scripts.Notes();

    /// <summary>Kills a hero and waits until the battle has heard of it.</summary>
    public void Fell(BattleHero hero)
    {
        bool isHeard = false;
        LogicEventHandler hear = (_, _) => isHeard = true;
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.HeroDead, hear);
        hero.SuperKill(false, true);
        Assert.True(Arena.StepsUntil(() => isHeard || Manager.IsSendFinishBattle()));
        LogicEventDispatcher.Instance.RemoveListener(LOGICEVENT_TYPE.HeroDead, hear);
    }

    /// <summary>The steps until the battle is finished.</summary>
    public int StepsToFinish()
    {
        int before = Arena.StepsRun;
        Assert.True(Arena.StepsUntil(() => FlowNow == BATTLE_FLOW_TYPE.Finish));
        return Arena.StepsRun - before;
    }
}
