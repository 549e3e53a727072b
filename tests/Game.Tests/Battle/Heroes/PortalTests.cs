namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>When the party goes through a portal.</summary>
public class PortalTests
{
    private const int Countdown = 3000 / Arena.Step + 2;
    private const float Door = 15;

    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Blade", "Lamplighter"] });

    private static bool IsLeaving => BattleMain.Instance.BattleLevel!.IsSceneTransfer;

    [Theory]
    [InlineData(1, 0, false, false)]
    [InlineData(2, 0, false, true)]
    [InlineData(3, 0, true, true)]
    [InlineData(2, 1, true, true)]
    public void AllLivingHeroesLeaveAtOnceAndMoreThanHalfAfterACountdown(int atDoor, int dead, bool leavesAtOnce, bool leavesLater)
    {
        Open(LevelScenePortalDirType.Right);
        if (dead > 0)
            _arena.HeroAt(2).ForceKill();
        Enter([.. Enumerable.Range(0, atDoor)]);
        Assert.Equal(leavesAtOnce, _arena.StepsUntil(() => IsLeaving, Countdown - 4));
        Assert.Equal(leavesLater, _arena.StepsUntil(() => IsLeaving, 4));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoStepsBackStopsTheCountdownAndSoDoesTheEndOfTheDoor(bool doorEnds)
    {
        var portal = Open(LevelScenePortalDirType.Right);
        Enter(0, 1);
        _arena.Steps(10);
        if (doorEnds)
            portal.SetRegionCanRemove();
        else
            _arena.Hero.ForceSetPosition(new FVector3(Door - 5, 0, 0), true);

        Assert.False(_arena.StepsUntil(() => IsLeaving, Countdown));
        Assert.Equal((-1, null), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor));
    }

    [Fact]
    public void WhoCrossesAnotherDoorLeavesTheCountdownOfTheOthersAlone()
    {
        Open(LevelScenePortalDirType.Right);
        var other = new LevelBattlePortalData { ConfigId = 205, To = LevelScenePortalDirType.Right, position = new(Door - 5, 0, 0), radius = 1 };
        other.SetPortalType(LevelSceneRegionConfigType.ShenYuanFastPortal);
        _arena.Scene.CreatePortal(other);
        Enter(0, 1);
        _arena.Steps(20);
        _arena.HeroAt(2).ForceSetPosition(new FVector3(Door - 5, 0, 0), true);
        _arena.Steps(5);
        Assert.Equal(LevelSceneRegionConfigType.ShenYuanFastPortal, _arena.HeroAt(2).BattleDoor?.GetRegionType());

        _arena.HeroAt(2).ForceSetPosition(new FVector3(5f, 0, 0), true);
        Assert.True(_arena.StepsUntil(() => IsLeaving, Countdown - 25));
    }

    [Fact]
    public void AnyPlayerCanCallTheCountdownOff()
    {
        Open(LevelScenePortalDirType.Right);
        Enter(0, 1);
        _arena.Steps(10);
        _arena.Command(2, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.CancelShenYuan });

        Assert.False(_arena.StepsUntil(() => IsLeaving, Countdown));
    }

    [Fact]
    public void APortalToNoRoomIsNoDoor()
    {
        Open(LevelScenePortalDirType.Top);
        Enter(0);
        _arena.Steps(2);

        Assert.Equal(-1, _arena.Hero.StandDoorGlobalId);
        Assert.Contains("inconsistent with the room direction", Assert.Single(_arena.Errors));
    }

    [Fact]
    public void ADoorAtTheEdgeTakesWhoStandsBehindIt()
    {
        _arena.HeroAt(1).ForceKill();
        _arena.HeroAt(2).ForceKill();
        _arena.Hero.SetPosition(new FVector3(-4900, 0, 0), true);
        Assert.Equal(-4900, _arena.Hero.GetPosition().x);
        Open(LevelScenePortalDirType.Right, at: 0.7f);
        Assert.True(_arena.StepsUntil(() => IsLeaving, 3));
    }

    [Fact]
    public void AHeroByItselfGoesRoundTheWallBeforeADoor()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(10.25f, 0, 0.75f), 3, 7, true);
        Open(LevelScenePortalDirType.Right);
        _arena.Command(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.StepsUntil(() => _arena.Hero.BattleDoor != null, 300), $"{_arena.Hero.GetPosition()}");
    }

    [Fact]
    public void AHeroWhoWasLedElsewhereForgetsTheWayHeWasOn()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(10.25f, 0, -0.75f), 1, 17, true);
        Open(LevelScenePortalDirType.Right);
        _arena.Command(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.StepsUntil(() => _arena.Hero.GetPosition().z > 10000, 300), "goes round the wall");
        _arena.Hero.ForceSetPosition(new FVector3(Door - 3, 0, 0), true);
        Assert.True(_arena.StepsUntil(() => _arena.Hero.BattleDoor != null, 40), $"{_arena.Hero.GetPosition()}");
    }

    [Fact]
    public void AHeroByItselfFindsThePortalWhoseMiddleLiesInAWall()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(Door, 0, 0), 1, 1, true);
        _arena.Scene.BlockData.SetBlock(new FVector3(10.25f, 0, 0.75f), 3, 7, true);
        Open(LevelScenePortalDirType.Top);
        _arena.Command(0, new ToggleAIFrame { IsToggle = true });
        Assert.True(_arena.StepsUntil(() => _arena.Hero.BattleDoor != null, 300), $"{_arena.Hero.GetPosition()}");
    }

    /// <summary>Opens a portal where nobody stands.</summary>
    private BattleRegion Open(LevelScenePortalDirType side, float at = Door)
    {
        // The arena has one room: its right side leads back into it.
        _arena.Scene.Room.SetRightLink(_arena.Scene.ID);
        _arena.Scene.Room.InitLink();
        _arena.Scene.CreatePortal(new LevelBattlePortalData { ConfigId = 201, To = side, position = new(at, 0, 0), radius = 1 });
        return _arena.Scene.GetRegionWithType(LevelSceneRegionConfigType.BattlePortal)!;
    }

    private void Enter(params ReadOnlySpan<int> seats)
    {
        foreach (int seat in seats)
            _arena.HeroAt(seat).ForceSetPosition(new FVector3(Door, 0, 0), true);
    }
}
