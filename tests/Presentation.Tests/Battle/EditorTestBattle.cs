using Netprotocol;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>Starts a battle in the battle editor's test level.</summary>
public sealed class EditorTestBattle : IDisposable
{
    /// <param name="window">If null, the battle has no models, camera or UI.</param>
    public EditorTestBattle(FakeWindow? window)
    {
        MainLoop.Reset();
        Assets.AddSource(new FolderSource(ContentPackage.FindContentSourceFolder()!));
        DataManager.IsUseDbLoad = GameUtil.ASSETBUNDLE_LOAD = false;
        SceneFile.RegisterComponent<PostProcessing>();
        SceneFile.RegisterComponent<PostProcessingVolume>();
        new SceneObject("Application").Add<TestScriptHost>().CreateLua(withBridge: false);
        if (window != null)
        {
            BattlePresentation.Install();
            MainLoop.Attach(window);
        }
        World.Load("Boot");
        MainLoop.RunFrame(0.01);
        MainLoop.RunFrame(0.01);
        Enter();
    }

    public BattleScene Scene => BattleMain.Instance.BattleScene!;
    public BattleHero Hero => Scene.MainActor!;

    /// <summary>Enters the battle and waits until it has started.</summary>
    public static void Enter()
    {
        BattleManager.Instance.Enter(new Entrance());
        for (int frame = 0; frame < 1000 && BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle; frame++)
            MainLoop.RunFrame(0.01);
    }

    public void Dispose()
    {
        BattleManager.Instance.Dispose();
        BattleView.Uninstall();
        MainLoop.Reset();
    }

    /// <summary>Starts a battle as the editor does, but with a fixed random seed.</summary>
    private sealed class Entrance : TestBattleEntrance
    {
        protected override void CreateLocalTestData()
        {
            base.CreateLocalTestData();
            ClientPlayer.RandomSeed = 20;
        }
    }
}
