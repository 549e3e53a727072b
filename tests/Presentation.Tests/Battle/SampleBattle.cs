using Netprotocol;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>Runs the game's full startup sequence and enters the first room of the sample level.</summary>
public sealed class SampleBattle : IDisposable
{
    /// <param name="window">If null, the battle has no models, camera or UI.</param>
    public SampleBattle(FakeWindow? window)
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

    /// <summary>Starts a battle as the editor does, but with a fixed random seed and the hero at the room's spawn position.</summary>
    private sealed class Entrance : TestBattleEntrance
    {
        protected override void CreateLocalTestData()
        {
            base.CreateLocalTestData();
            ClientPlayer.RandomSeed = 20;
            ClientPlayer.BattleLevelInfo!.PlayerList[0] = HeroFiles.Load("Blade")!;
        }

        // Sets the hero's spawn position. The room is already loaded, and the hero is created in the next frame.
        protected override void OnCreateBattle()
        {
            base.OnCreateBattle();
            var room = BattleMain.Instance.BattleScene!.Room;
            FVector3 at = room.GetBirthPosBySeat(0), turn = room.GetBirthRotBySeat(0);
            var place = new MapPosInfo { X = at.x / 10, Y = at.y / 10, Z = at.z / 10, Dir = turn.y / 10 };
            ClientPlayer.BattleLevelInfo!.PlayerList[0].EntityBaseInfo = new EntityBaseInfo { PosInfo = place };
        }
    }
}
