/*
 * Drives treasure boxes and NPCs through an arena and checks triggers, prompts, clips, blocked
 * cells and name labels. CreateChest and CreateNpc each put one entity at the same Position under
 * the same Uid. Tests then call the entity or the scene and mostly step the arena, since timers,
 * animations and prompts advance with the steps. Scene calls such as TreasureBoxOpen find the
 * entity by Uid, while RemoveNpc takes its EntityIndex.
 */
namespace Frameward.Game.Tests.Battle.Rooms;

public class TreasureBoxAndNpcTests
{
    private const ulong Uid = 7;

    private static readonly Vec3 Position = new(15.25f, 0, 0.25f);

    private readonly Arena _arena = new(new ArenaSetup
    {
        Heroes = ["Blade", "Lamplighter"],
        Files = new MemorySource
        {
            ["Models/NPC/Prop.model.json"] = """{ "parts": [{ "box": [1, 1, 1], "color": "#ffffff" }], "states": "Animation/Unit" }""",
            ["Animation/Prop/Open.clip.json"] = """{ "ms": 60 }""",
            ["Config/Json/GreedWindingsConfig.json"] = """
                [{ "id": 1, "maxGreed": 0 }, { "id": 2, "minGreed": 1, "maxGreed": 7 }, { "id": 3, "minGreed": 8, "maxGreed": 9 }]
                """,
            ["Config/ModelBlock/Prop.json"] = """{ "AreaSize": [1.2, 0.5], "GridSize": [0.5, 0.5], "Blocks": [[0], [0], [1]] }""",
        },
    });

    /// <summary>
    /// The chest needs ten steps (CD is 10 * StepMs). The break comes after six, so an opening that
    /// keeps its progress needs 10 - 6 = 4 more, and one that starts over needs the full ten.
    /// </summary>
    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 4)]
    public void InterruptedChestOpeningCanKeepProgress(bool keepsProgress, int remainingSteps)
    {
        var chest = CreateChest(keepsProgress);
        var opened = new List<ulong>();
        chest.Opening(opened.Add);
        _arena.RunSteps(6);
        Assert.False(chest.OnTrigger(chest.GetPosition()));
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        // Twenty steps would finish an opening that still ran; the later check for an empty list
        // shows that the break stopped it.
        _arena.RunSteps(20);
        // Two units away on x and z still counts with a triggerSize of (2, 2), and a height of
        // nine does not rule the point out.
        Assert.True(chest.OnTrigger(chest.GetPosition() + new FVector3(2f, 9, -2)));

        chest.Opening(opened.Add);
        _arena.RunSteps(remainingSteps - 1);
        Assert.Empty(opened);
        // Running on past the end shows that the callback fires once.
        _arena.RunSteps(5);
        Assert.Equal([Uid], opened);
    }

    [Fact]
    public void OpenedChestPlaysClipsAndHidesPrompt()
    {
        var chest = CreateChest(false);
        var animator = chest.Root!.Children[0].Get<Animator>()!;
        _arena.Hero.ForceSetPosition(new FVector3(14f, 0, 0), true);
        _arena.RunSteps();
        Assert.True(chest.IsTipping);

        _arena.Scene.TreasureBoxOpen(Uid);
        _arena.RunSteps(2);
        Assert.Equal(("action_skill_0", false), (animator.State, chest.IsTipping));
        _arena.RunSteps();
        Assert.Equal("action_skill_1", animator.State);
    }

    [Fact]
    public void RotatedChestBlocksItsCellsUntilDisposed()
    {
        var chest = CreateChest(false);
        // Prop.json has three cells along x, with the last one blocked. Turned by 90 degrees, that
        // cell lies on the z side: (0, 0.65) is blocked and (0.65, 0) is free.
        Assert.Equal((true, false), (IsBlocked(0, 0.65f), IsBlocked(0.65f, 0)));
        chest.Dispose();
        Assert.False(IsBlocked(0, 0.65f));

        bool IsBlocked(float x, float z) => _arena.Scene.BlockData.IsInBlock(new FVector3(Position + new Vec3(x, 0, z)));
    }

    [Fact]
    public void NpcInteractionsAreLimited()
    {
        var npc = CreateNpc(NPCFuncType.WishingPool);
        npc.NpcData.funparamConfig = new NPCFuncParamConfig { interactiveCount = 1 };
        Assert.True(npc.CanInteractive());
        _arena.Scene.NPCInteractived(Uid, 0);
        _arena.Scene.BuyCommodtiy(Uid);
        Assert.Equal((false, true), (npc.CanInteractive(), npc.NpcData.bought));
    }

    [Fact]
    public void OnlyLocalHeroShowsPromptOfNpc()
    {
        var npc = CreateNpc(NPCFuncType.WishingPool);
        // One hero stands at the NPC and the other far off. Seat 0 is the local player; going back
        // to seat 1 also checks that the prompt disappears once the local hero has left.
        foreach (int seat in new[] { 1, 0, 1 })
        {
            _arena.GetHero(seat).ForceSetPosition(npc.GetPosition(), true);
            _arena.GetHero(1 - seat).ForceSetPosition(new FVector3(5f, 0, 0), true);
            _arena.RunSteps(2);
            Assert.Equal(seat == 0, npc.IsTipping);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NpcCanBeRemoved(bool withAll)
    {
        var npc = CreateNpc(NPCFuncType.WishingPool);
        if (withAll)
            _arena.Scene.RemoveAllNpc();
        else
            _arena.Scene.RemoveNpc(npc.EntityIndex);
        Assert.Null(_arena.Scene.GetUnit<BattleNpc>(npc.EntityIndex));
        Assert.Empty(_arena.Scene.GetAllNpc());
    }

    [Fact]
    public void SpeechBubbleReplacesNpcNameForThreeSeconds()
    {
        var npc = CreateNpc(NPCFuncType.GreedCorridorGrimReaper);
        var (name, bubble) = (npc.Root!.Find("NpcBattleHud")!, npc.Root.Find("GreedBubbleHud")!);
        npc.RefreshNpcBubbleTxt("Item_Tea");
        _arena.RunSteps(60);
        // The second text must restart the time: the bubble is still up 60 + 93 = 153 steps after
        // the first text, and ends one step later, 94 steps after the second.
        npc.RefreshNpcBubbleTxt("Item_Bark");
        _arena.RunSteps(93);
        Assert.Equal((false, true), (name.Active, bubble.Active));
        Assert.Equal(DataManager.GetContainer<LanguagesConfig>().GetText("Item_Bark"), bubble.Find("lab_talk")!.Get<Label>()!.Text);
        _arena.RunSteps();
        Assert.Equal((true, false), (name.Active, bubble.Active));
    }

    [Fact]
    public void UpdateNpcHudMessageChangesNpcName()
    {
        var npc = CreateNpc(NPCFuncType.GreedCorridorGrimReaper);
        _arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UpdateNpcHud, Args = $"Ferryman:{npc.EntityIndex}" });
        Assert.Equal("Ferryman", npc.Root!.Find("NpcBattleHud").GetChildWithName("Name")!.Get<Label>()!.Text);
    }

    [Fact]
    public void GreedChestShowsEndOfFirstRange()
    {
        var npc = CreateNpc(NPCFuncType.CloisterOfGreedChest);
        // The entry with a maxGreed of 0 is passed over, and the 7 comes from the range 1 to 7.
        Assert.Equal("0/7", npc.Root!.Find("NpcBattleHud").GetChildWithName("Name")!.Get<Label>()!.Text);
    }

    private BattleNpc CreateNpc(NPCFuncType function)
    {
        _arena.Scene.CreateNpc(new LevelNPCData { uid = Uid, config = new NPCConfig { resId = "Prop", functionType = (int)function }, position = Position });
        // Assert.Single fails if the scene holds another NPC, so a test can call this once.
        return Assert.Single(_arena.Scene.GetAllNpc());
    }

    private BattleTreasureBox CreateChest(bool keepsProgress)
    {
        _arena.Scene.CreateTreasureBox(new LevelTreasureBoxData
        {
            uid = Uid,
            config = new TreasureBoxConfig { resId = "Prop", aniRes = "Prop", interAni = "Open", ModelBlock = "Prop" },
            position = Position,
            rotation = new Vec3(0, 90, 0),
            scale = Vec3.One,
            triggerSize = new Vec2(2, 2),
            CD = 10 * Arena.StepMs,
            IsContuine = keepsProgress,
        });
        return _arena.Scene.GetGlobalEntityList().OfType<BattleTreasureBox>().Single();
    }
}
