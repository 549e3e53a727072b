/*
 * Runs chests and NPCs in a small test arena and checks their opening time, clips, blocked cells,
 * interactions and labels. xUnit builds the class anew for each test case, so _arena and its scene
 * start fresh. Chest and Npc put one unit at Place under the shared Uid and fetch it back from the
 * scene. A test then calls the unit or the scene, runs some arena steps and reads the state, so
 * the step counts are part of what is tested.
 */
namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Chests and NPCs.</summary>
public class FixtureTests
{
    private const ulong Uid = 7;

    /// <summary>
    /// Lies in the middle of a half-unit grid cell (15.0 to 15.5 and 0.0 to 0.5), so cells counted
    /// from here line up with the grid.
    /// </summary>
    private static readonly Vec3 Place = new(15.25f, 0, 0.25f);

    private readonly Arena _arena = new(new ArenaSetup
    {
        Files = new MemorySource
        {
            ["Models/NPC/Prop.model.json"] = """{ "parts": [{ "box": [1, 1, 1], "color": "#ffffff" }], "states": "Animation/Unit" }""",
            ["Animation/Prop/Open.clip.json"] = """{ "ms": 60 }""",
            ["Config/ModelBlock/Prop.json"] = """{ "AreaSize": [1.2, 0.5], "GridSize": [0.5, 0.5], "Blocks": [[0], [0], [1]] }""",
        },
    });

    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 4)]
    public void AnInterruptedOpeningBeginsAnewUnlessTheChestKeepsIt(bool keeps, int stepsLeft)
    {
        // Opening takes 10 steps. Six run before the break, so a chest that keeps its progress
        // needs 4 more and the other needs 10 again; the 20 idle steps must add nothing.
        var chest = Chest(keeps);
        var opened = new List<ulong>();
        chest.Opening(opened.Add);
        _arena.Steps(6);
        Assert.False(chest.OnTrigger(chest.GetPosition()));
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
        _arena.Steps(20);
        // Offsets of 2 are still in reach, because triggerSize counts to each side with its edge,
        // and the height of 9 is ignored.
        Assert.True(chest.OnTrigger(chest.GetPosition() + new FVector3(2f, 9, -2)));

        chest.Opening(opened.Add);
        _arena.Steps(stepsLeft - 1);
        Assert.Empty(opened);
        _arena.Steps(5);
        Assert.Equal([Uid], opened);
    }

    [Fact]
    public void AConfirmedChestPlaysItsClipsAndWithdrawsItsTip()
    {
        var chest = Chest(false);
        var animator = chest.Root!.Children[0].Get<Animator>()!;
        _arena.Hero.ForceSetPosition(new FVector3(14f, 0, 0), true);
        _arena.Steps();
        Assert.True(chest.IsTipping);

        _arena.Scene.TreasureBoxOpen(Uid);
        _arena.Steps(2);
        Assert.Equal(("action_skill_0", false), (animator.State, chest.IsTipping));
        _arena.Steps();
        Assert.Equal("action_skill_1", animator.State);
    }

    [Fact]
    public void AChestBlocksItsTurnedCellsWhileItStands()
    {
        var chest = Chest(false);
        // The 90 degree turn moves the third cell from +x to -z. It spans 0.25 to 0.75 from the
        // centre, so 0.65 falls in it although half of AreaSize is 0.6.
        Assert.Equal((true, false), (IsBlocked(0, -0.65f), IsBlocked(0.65f, 0)));
        chest.Dispose();
        Assert.False(IsBlocked(0, -0.65f));

        bool IsBlocked(float x, float z) => _arena.Scene.BlockData.IsInBlock(new FVector3(Place + new Vec3(x, 0, z)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnNpcCountsItsInteractionsAndLeavesWhenTold(bool withAll)
    {
        var npc = Npc(NPCFuncType.WishingPool);
        npc.NpcData.funparamConfig = new NPCFuncParamConfig { interactiveCount = 1 };
        Assert.True(npc.CanInteractive());
        // One interaction uses up interactiveCount = 1. Both calls find the NPC by uid, while
        // RemoveNpc below goes by EntityIndex.
        _arena.Scene.NPCInteractived(Uid, 0);
        _arena.Scene.BuyCommodtiy(Uid);
        Assert.Equal((false, true), (npc.CanInteractive(), npc.NpcData.bought));

        if (withAll)
            _arena.Scene.RemoveAllNpc();
        else
            _arena.Scene.RemoveNpc(npc.EntityIndex);
        Assert.Null(_arena.Scene.GetUnit<BattleNpc>(npc.EntityIndex));
        Assert.Empty(_arena.Scene.GetAllNpc());
    }

    [Fact]
    public void ABubbleTakesThePlaceOfTheNameUntilThreeSecondsAfterTheLastWord()
    {
        var npc = Npc(NPCFuncType.GreedCorridorGrimReaper);
        var (name, bubble) = (npc.Root!.Find("NpcBattleHud")!, npc.Root.Find("GreedBubbleHud")!);
        npc.RefreshNpcBubbleTxt("Item_Tea");
        _arena.Steps(60);
        // The second text restarts the three seconds: 93 steps of 32 ms are 2976 ms, and the 94th
        // passes 3000. On the first text's time alone the bubble would be gone after 34 of these
        // steps.
        npc.RefreshNpcBubbleTxt("Item_Bark");
        _arena.Steps(93);
        Assert.Equal((false, true), (name.Active, bubble.Active));
        Assert.Equal(DataManager.GetContainer<LanguagesConfig>().GetText("Item_Bark"), bubble.Find("lab_talk")!.Get<Label>()!.Text);
        _arena.Steps();
        Assert.Equal((true, false), (name.Active, bubble.Active));
    }

    [Fact]
    public void AMessageRenamesAnNpc()
    {
        var npc = Npc(NPCFuncType.GreedCorridorGrimReaper);
        // Args holds the new name and the entity index, split by a colon.
        _arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UpdateNpcHud, Args = $"Ferryman:{npc.EntityIndex}" });
        Assert.Equal("Ferryman", npc.Root!.Find("NpcBattleHud").GetChildWithName("Name")!.Get<Label>()!.Text);
    }

    private BattleNpc Npc(NPCFuncType function)
    {
        _arena.Scene.CreateNpc(new LevelNPCData { uid = Uid, config = new NPCConfig { resId = "Prop", functionType = (int)function }, position = Place });
        return Assert.Single(_arena.Scene.GetAllNpc());
    }

    private BattleTreasureBox Chest(bool keepsProgress)
    {
        _arena.Scene.CreateTreasureBox(new LevelTreasureBoxData
        {
            uid = Uid,
            config = new TreasureBoxConfig { resId = "Prop", aniRes = "Prop", interAni = "Open", ModelBlock = "Prop" },
            position = Place,
            rotation = new Vec3(0, 90, 0),
            scale = Vec3.One,
            triggerSize = new Vec2(2, 2),
            CD = 10 * Arena.Step,
            IsContuine = keepsProgress,
        });
        return _arena.Scene.GetGlobalEntityList().OfType<BattleTreasureBox>().Single();
    }
}
