namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests the conditions under which a portal moves the party to another room.</summary>
public class PortalTests
{
    private const int StepsUntilTransfer = 3000 / Arena.StepMs + 2;
    private const float PortalX = 15;
    private const int Attack = 0, Dodge = 8;

    private Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Blade", "Lamplighter"] });

    private static bool IsTransferring => BattleMain.Instance.BattleLevel!.IsSceneTransfer;

    [Theory]
    [InlineData(1, 0, false, false)]
    [InlineData(2, 0, false, true)]
    [InlineData(3, 0, true, true)]
    [InlineData(2, 1, true, true)]
    public void PartyChangesRoomIfMostHeroesAreAtPortal(int heroesAtPortal, int dead, bool leavesAtOnce, bool leavesLater)
    {
        CreatePortal(LevelScenePortalDirType.Right);
        if (dead > 0)
            _arena.GetHero(2).ForceKill();
        MoveHeroesToPortal([.. Enumerable.Range(0, heroesAtPortal)]);
        Assert.Equal(leavesAtOnce, _arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer - 4));
        Assert.Equal(leavesLater, _arena.RunStepsUntil(() => IsTransferring, 4));
    }

    [Fact]
    public void CountdownStartsWhenDeathLeavesMajorityAtPortal()
    {
        _arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Blade", "Blade", "Blade"] });
        CreatePortal(LevelScenePortalDirType.Right);
        MoveHeroesToPortal(0, 1);
        Assert.False(_arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer));
        _arena.GetHero(3).ForceKill();
        Assert.False(_arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer - 4));
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, 5));
    }

    [Fact]
    public void CountdownOfFastPortalStartsWhenDeathLeavesMajorityAtPortal()
    {
        var scripts = (TestScriptHost)ApplicationHost.Instance!;
        scripts.CreateLua().DoString("CsharpBridge.ShowShenYuanAgainSelect = note");
        CreateFastPortal();
        MoveHeroesToPortal(0);
        _arena.RunSteps(3);
        Assert.Equal("", scripts.TakeRecordedCalls());
        _arena.GetHero(1).ForceKill();
        _arena.GetHero(2).ForceKill();
        _arena.RunSteps(5);
        Assert.Equal("true 3", scripts.TakeRecordedCalls());

        _arena.Scene.CancelShenYuanAgain();
        _arena.RunSteps(5);
        Assert.Equal("false 3", scripts.TakeRecordedCalls());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LeavingOrRemovingPortalStopsCountdown(bool isPortalRemoved)
    {
        var portal = CreatePortal(LevelScenePortalDirType.Right);
        MoveHeroesToPortal(0, 1);
        _arena.RunSteps(10);
        if (isPortalRemoved)
            portal.SetRegionCanRemove();
        else
            _arena.Hero.ForceSetPosition(new FVector3(PortalX - 5, 0, 0), true);

        Assert.False(_arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer));
        Assert.Equal((-1, null), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor));
    }

    [Theory]
    [InlineData(3, false)]
    [InlineData(4, true)]
    public void CountdownContinuesAfterPlayerLeavesBattleOnlyIfMajorityRemains(int heroes, bool continues)
    {
        _arena = new Arena(new ArenaSetup { Heroes = [.. Enumerable.Repeat("Blade", heroes)] });
        CreatePortal(LevelScenePortalDirType.Right);
        MoveHeroesToPortal([.. Enumerable.Range(0, heroes - 1)]);
        _arena.RunSteps(10);
        _arena.Scene.PlayerLeaveUid(_arena.GetHero(1).GetUid());
        Assert.Equal(continues, _arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer - 10));
    }

    [Fact]
    public void CountdownContinuesIfOtherHeroEntersAndLeavesAnotherPortal()
    {
        CreatePortal(LevelScenePortalDirType.Right);
        CreateFastPortal(PortalX - 5);
        MoveHeroesToPortal(0, 1);
        _arena.RunSteps(20);
        _arena.GetHero(2).ForceSetPosition(new FVector3(PortalX - 5, 0, 0), true);
        _arena.RunSteps(5);
        Assert.Equal(LevelSceneRegionConfigType.ShenYuanFastPortal, _arena.GetHero(2).BattleDoor?.GetRegionType());

        _arena.GetHero(2).ForceSetPosition(new FVector3(5f, 0, 0), true);
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer - 25));
    }

    [Fact]
    public void AnyPlayerCanCancelCountdown()
    {
        CreatePortal(LevelScenePortalDirType.Right);
        MoveHeroesToPortal(0, 1);
        _arena.RunSteps(10);
        _arena.SendCommand(2, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.CancelShenYuan });

        Assert.False(_arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer));
    }

    [Theory]
    [InlineData(null, false)]
    [InlineData(0, true)]
    [InlineData(180_000, true)]
    [InlineData(90_000, true)]
    [InlineData(-90_000, false)] // away from the next room
    public void PortalThatOpensAroundHeroWaitsUntilHeroMoves(int? degree, bool leaves)
    {
        OpenPortalAroundOnlyHero();
        _arena.RunSteps(10);
        Assert.False(IsTransferring);
        if (degree is { } direction)
            _arena.SendCommand(0, new MoveFrame { Degree = direction, IsRun = true });
        Assert.Equal(leaves, _arena.RunStepsUntil(() => IsTransferring, 30));
    }

    [Theory]
    [InlineData(Attack, null, 0, false)]
    [InlineData(Attack, 0, 5, false)] // aims with the stick
    [InlineData(Attack, 90_000, 30, true)]
    [InlineData(Attack, -90_000, 30, false)]
    [InlineData(Dodge, null, 0, false)]
    [InlineData(Dodge, 0, 5, false)]
    [InlineData(Dodge, 0, 30, true)] // walks after the dodge
    public void HeroWhoFightsInNewPortalLeavesOnlyIfStickIsHeld(int slot, int? degree, int stickSteps, bool leaves)
    {
        OpenPortalAroundOnlyHero(radius: 4);
        if (degree is { } direction)
            _arena.SendCommand(0, new MoveFrame { Degree = direction, IsRun = true });
        for (int step = 0; step < 60 && !IsTransferring; step++)
        {
            if (step == stickSteps)
                _arena.SendCommand(0, new MoveStopFrame());
            // The client sends the direction of a dodge one or two steps before the dodge.
            if (slot == Attack || step == 2)
                _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = slot });
            _arena.RunSteps();
        }
        Assert.Equal(leaves, IsTransferring);
        Assert.NotNull(_arena.Hero.BattleDoor);
    }

    [Fact]
    public void HeroPushedInsideNewPortalStays()
    {
        OpenPortalAroundOnlyHero();
        _arena.RunSteps(2);
        _arena.Hero.ForceSetPosition(new FVector3(PortalX + 0.5f, 0, 0), true);
        Assert.False(_arena.RunStepsUntil(() => IsTransferring, 10));
    }

    [Fact]
    public void HeroInsideNewPortalIsAtPortalForScriptsAndAi()
    {
        _arena.GetHero(2).ForceKill();
        MoveHeroesToPortal(0);
        var portal = CreatePortal(LevelScenePortalDirType.Right);
        bool isReported = false;
        portal.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnEnterBattleRegion, (_, _) => isReported = true);
        _arena.RunSteps(3);
        Assert.Equal((portal, true), (_arena.Hero.BattleDoor, isReported));
        _arena.SendCommand(1, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, 200));
    }

    [Fact]
    public void BotDoesNotTakeIdlePlayerThroughNewPortal()
    {
        _arena.GetHero(1).PlayerData!.IsRobot = true;
        _arena.GetHero(2).ForceKill();
        MoveHeroesToPortal(0);
        var portal = CreatePortal(LevelScenePortalDirType.Right);
        _arena.SendCommand(1, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.RunStepsUntil(() => _arena.GetHero(1).BattleDoor == portal, 200));
        Assert.False(_arena.RunStepsUntil(() => IsTransferring, StepsUntilTransfer));
        _arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, 5));
    }

    [Fact]
    public void PortalThatOpensAroundHeroTakesHeroWhoComesBack()
    {
        OpenPortalAroundOnlyHero();
        _arena.RunSteps(2);
        _arena.Hero.ForceSetPosition(new FVector3(PortalX - 5, 0, 0), true);
        _arena.RunSteps(2);
        MoveHeroesToPortal(0);
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, 3));
    }

    [Fact]
    public void AutoBattleUsesPortalThatOpensAroundHero()
    {
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        OpenPortalAroundOnlyHero();
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, 60));
    }

    [Fact]
    public void PortalWithoutTargetRoomIsIgnored()
    {
        CreatePortal(LevelScenePortalDirType.Top);
        MoveHeroesToPortal(0);
        _arena.RunSteps(2);

        Assert.Equal(-1, _arena.Hero.StandDoorGlobalId);
        Assert.Contains("inconsistent with the room direction", Assert.Single(_arena.Errors));
    }

    [Fact]
    public void PortalAtRoomEdgeDetectsHeroBehindIt()
    {
        _arena.GetHero(1).ForceKill();
        _arena.GetHero(2).ForceKill();
        CreatePortal(LevelScenePortalDirType.Right, x: 0.7f);
        _arena.Hero.SetPosition(new FVector3(-4900, 0, 0), true);
        Assert.Equal(-4900, _arena.Hero.GetPosition().x);
        Assert.True(_arena.RunStepsUntil(() => IsTransferring, 3));
    }

    [Fact]
    public void AiControlledHeroWalksAroundWallToPortal()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(10.25f, 0, 0.75f), 3, 7, true);
        CreatePortal(LevelScenePortalDirType.Right);
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.BattleDoor != null, 300), $"{_arena.Hero.GetPosition()}");
    }

    [Fact]
    public void AiHeroFindsNewPathAfterBeingMoved()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(10.25f, 0, -0.75f), 1, 17, true);
        CreatePortal(LevelScenePortalDirType.Right);
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.GetPosition().z > 10000, 300), "the hero must walk around the wall");
        _arena.Hero.ForceSetPosition(new FVector3(PortalX - 3, 0, 0), true);
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.BattleDoor != null, 40), $"{_arena.Hero.GetPosition()}");
    }

    [Fact]
    public void AiHeroReachesPortalWithBlockedCenter()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(PortalX, 0, 0), 1, 1, true);
        _arena.Scene.BlockData.SetBlock(new FVector3(10.25f, 0, 0.75f), 3, 7, true);
        CreatePortal(LevelScenePortalDirType.Top);
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.RunStepsUntil(() => _arena.Hero.BattleDoor != null, 300), $"{_arena.Hero.GetPosition()}");
    }

    private BattleRegion CreatePortal(LevelScenePortalDirType side, float x = PortalX, float radius = 1)
    {
        // The arena has only one room, so link its right exit back to the same room.
        _arena.Scene.Room.SetRightLink(_arena.Scene.ID);
        _arena.Scene.Room.InitLink();
        _arena.Scene.CreatePortal(new LevelBattlePortalData { ConfigId = 201, To = side, position = new(x, 0, 0), radius = radius });
        return _arena.Scene.GetRegionWithType(LevelSceneRegionConfigType.BattlePortal)!;
    }

    private void CreateFastPortal(float x = PortalX)
    {
        var portal = new LevelBattlePortalData { ConfigId = 205, To = LevelScenePortalDirType.Right, position = new(x, 0, 0), radius = 1 };
        portal.SetPortalType(LevelSceneRegionConfigType.ShenYuanFastPortal);
        _arena.Scene.CreatePortal(portal);
    }

    private void OpenPortalAroundOnlyHero(float radius = 1)
    {
        _arena.GetHero(1).ForceKill();
        _arena.GetHero(2).ForceKill();
        MoveHeroesToPortal(0);
        CreatePortal(LevelScenePortalDirType.Right, radius: radius);
    }

    private void MoveHeroesToPortal(params ReadOnlySpan<int> seats)
    {
        foreach (int seat in seats)
            _arena.GetHero(seat).ForceSetPosition(new FVector3(PortalX, 0, 0), true);
    }
}
