namespace Frameward.Presentation.Tests.Battle;

/// <summary>The first room of the sample game's level, entered as the program enters it.</summary>
public sealed class SampleBattle : IDisposable
{
    /// <param name="watcher">Null: no presentation at all, as on a server.</param>
    public SampleBattle(Watcher? watcher)
    {
        Loop.Reset();
        Assets.AddSource(new FolderSource(ContentPackage.FindSources()!));
        DataManager.IsUseDbLoad = GameUtil.ASSETBUNDLE_LOAD = false;
        SceneFile.Know<CameraLook>();
        SceneFile.Know<LookArea>();
        new SceneObject("Application").Add<ApplicationHost>();
        if (watcher != null)
        {
            BattlePresentation.Install();
            Loop.Attach(watcher);
        }
        World.Load("Boot");
        Loop.Frame(0.01);
        Loop.Frame(0.01);
        Enter();
    }

    public BattleScene Scene => BattleMain.Instance.BattleScene!;
    public BattleHero Hero => Scene.MainActor!;

    /// <summary>Goes into the battle and waits until it has begun.</summary>
    public static void Enter()
    {
        BattleManager.Instance.Enter(new TestBattleEntrance { Seed = 20 });
        for (int frame = 0; frame < 1000 && BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle; frame++)
            Loop.Frame(0.01);
    }

    public void Dispose()
    {
        BattleManager.Instance.Dispose();
        BattleView.Uninstall();
        Loop.Reset();
    }
}
