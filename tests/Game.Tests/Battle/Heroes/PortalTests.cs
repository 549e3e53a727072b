using System.Runtime.CompilerServices;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>When the party goes through a portal.</summary>
public class PortalTests
{
    private const int Countdown = 3000 / Arena.Step + 2;

    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Blade", "Lamplighter"] });

    private static bool IsLeaving => BattleMain.Instance.BattleLevel!.IsSceneTransfer;

    [Theory]
    [InlineData(1, 0, false, false)]
    [InlineData(2, 0, false, true)]
    [InlineData(3, 0, true, true)]
    [InlineData(2, 1, true, true)]
    public void AllLivingHeroesLeaveAtOnceAndMoreThanHalfAfterACountdown(int atDoor, int dead, bool leavesAtOnce, bool leavesLater)
    {
        var portal = Open(LevelScenePortalDirType.Right);
        if (dead > 0)
            _arena.HeroAt(2).ForceKill();
        portal.Inside.AddRange(Enumerable.Range(0, atDoor).Select(_arena.HeroAt));
        Assert.Equal(leavesAtOnce, _arena.StepsUntil(() => IsLeaving, Countdown - 4));
        Assert.Equal(leavesLater, _arena.StepsUntil(() => IsLeaving, 4));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoStepsBackStopsTheCountdownAndSoDoesTheEndOfTheDoor(bool doorEnds)
    {
        var portal = Open(LevelScenePortalDirType.Right);
        portal.Inside.AddRange(_arena.Hero, _arena.HeroAt(1));
        _arena.Steps(10);
        if (doorEnds)
            portal.SetRegionCanRemove();
        else
            portal.Inside.Remove(_arena.Hero);

        Assert.False(_arena.StepsUntil(() => IsLeaving, Countdown));
        Assert.Equal((-1, null), (_arena.Hero.StandDoorGlobalId, _arena.Hero.BattleDoor));
    }

    [Fact]
    public void AnyPlayerCanCallTheCountdownOff()
    {
        Open(LevelScenePortalDirType.Right).Inside.AddRange(_arena.Hero, _arena.HeroAt(1));
        _arena.Steps(10);
        _arena.Command(2, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.CancelShenYuan });

        Assert.False(_arena.StepsUntil(() => IsLeaving, Countdown));
    }

    [Fact]
    public void APortalToNoRoomIsNoDoor()
    {
        Open(LevelScenePortalDirType.Top).Inside.Add(_arena.Hero);
        _arena.Steps(2);

        Assert.Equal(-1, _arena.Hero.StandDoorGlobalId);
        Assert.Contains("inconsistent with the room direction", Assert.Single(_arena.Errors));
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "m_Regions")]
    private static extern ref List<BattleRegion> RegionsOf(BattleScene scene);

    private Portal Open(LevelScenePortalDirType side)
    {
        // The arena has one room: its right side leads back into it.
        _arena.Scene.Room.SetRightLink(_arena.Scene.ID);
        _arena.Scene.Room.InitLink();
        var portal = new Portal(side);
        portal.SetScene(_arena.Scene);
        RegionsOf(_arena.Scene).Add(portal);
        return portal;
    }

    /// <summary>A portal in which stands whom the test names.</summary>
    private sealed class Portal : BattleRegion
    {
        private readonly HashSet<BattleUnit> _entered = [];

        public Portal(LevelScenePortalDirType side)
        {
            RegionConfig = new SceneRegionConfig { type = (int)LevelSceneRegionConfigType.BattlePortal, timeLife = -1 };
            RegionData = new LevelBattlePortalData { To = side };
        }

        public List<BattleUnit> Inside { get; } = [];

        public override LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger)
        {
            isTrigger = Inside.Contains(unit) && _entered.Add(unit);
            if (isTrigger)
                return LevelSceneRegionTriggerType.Enter;
            return !Inside.Contains(unit) && _entered.Remove(unit) ? LevelSceneRegionTriggerType.Exit : LevelSceneRegionTriggerType.Nothing;
        }
    }
}
