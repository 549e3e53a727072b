namespace Frameward.Game.Tests.Battle.Flow;

/// <summary>A test battle that records calls to the scripted UI.</summary>
public sealed class LuaTestBattle
{
    private readonly TestScriptHost _scriptHost = new SceneObject("Application").Add<TestScriptHost>();

    /// <param name="recordedFunctions">The names of the CsharpBridge functions whose calls are recorded.</param>
    public LuaTestBattle(ArenaSetup? setup = null, params string[] recordedFunctions)
    {
        Arena = new Arena(setup);
        Lua = _scriptHost.CreateLua();
        foreach (string name in recordedFunctions)
            Lua.DoString($"function CsharpBridge.{name}(...) note('{name}', ...) end");
    }

    public static BattleManager Manager => BattleManager.Instance;
    public static BaseBattle CurrentBattle => BattleMain.Instance.Battle!;
    public static BattleStatistics Statistics => CurrentBattle.GetStatistics()!;
    public static BATTLE_FLOW_TYPE CurrentFlow => CurrentBattle.GetBattleFlow();

    public Arena Arena { get; }
    public LuaRuntime Lua { get; }

    public string TakeRecordedCalls() => _scriptHost.TakeRecordedCalls();

    /// <summary>Takes all HP of a monster that is lying on the ground. The monster only dies some time later.</summary>
    public static void DefeatWhileLying(BattleMonster monster)
    {
        monster.ActionStateController.EnterState(ACTION_STATE.Lying, [], false);
        monster.HpEmpty();
        Assert.True(monster.IsAlive());
    }

    /// <summary>Kills a hero and runs the battle until the death has been reported.</summary>
    public void KillHeroAndRunUntilDeathEvent(BattleHero hero)
    {
        bool isReported = false;
        LogicEventHandler onHeroDead = (_, _) => isReported = true;
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.HeroDead, onHeroDead);
        hero.SuperKill(false, true);
        Assert.True(Arena.RunStepsUntil(() => isReported || Manager.IsSendFinishBattle()));
        LogicEventDispatcher.Instance.RemoveListener(LOGICEVENT_TYPE.HeroDead, onHeroDead);
    }

    /// <summary>Runs the battle until it has finished. Returns the number of logic steps.</summary>
    public int RunUntilFinished()
    {
        int before = Arena.StepCount;
        Assert.True(Arena.RunStepsUntil(() => CurrentFlow == BATTLE_FLOW_TYPE.Finish));
        return Arena.StepCount - before;
    }
}
