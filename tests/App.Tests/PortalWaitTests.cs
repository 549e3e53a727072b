/*
 * Builds a two-hero arena directly, without starting the app, places the heroes by coordinates,
 * lets three steps run and asks GameApi whose player is waiting.
 */
namespace Frameward.App.Tests;

/// <summary>Tests which player is reported as waiting when not all heroes are at the same portal.</summary>
public class PortalWaitTests
{
    /// <summary>
    /// The portals have radius 1, so x = 5 lies outside both, and 10 and 20 cannot be confused.
    /// </summary>
    private const float Outside = 5, LeftPortal = 10, RightPortal = 20;

    [Theory]
    [InlineData(Outside, Outside, 0, null)]
    [InlineData(RightPortal, Outside, 0, 0)]
    [InlineData(RightPortal, Outside, 1, 0)]
    [InlineData(LeftPortal, RightPortal, 0, 0)]
    [InlineData(LeftPortal, RightPortal, 1, 1)]
    [InlineData(RightPortal, RightPortal, 0, null)]
    public void PlayerWaitsUntilAllHeroesAreAtSamePortal(float firstX, float secondX, int localSeat, int? waitingSeat)
    {
        var arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Blade"], LocalSeat = localSeat });
        // The link leads back to the arena's own scene, which gives the room an exit to the right
        // without a second room.
        arena.Scene.Room.SetRightLink(arena.Scene.ID);
        arena.Scene.Room.InitLink();
        arena.Scene.CreatePortal(new LevelBattlePortalData { ConfigId = 203, To = LevelScenePortalDirType.Left, position = new(LeftPortal, 0, 0), radius = 1 });
        arena.Scene.CreatePortal(new LevelBattlePortalData { ConfigId = 201, To = LevelScenePortalDirType.Right, position = new(RightPortal, 0, 0), radius = 1 });
        arena.GetHero(0).ForceSetPosition(new FVector3(firstX, 0, 0), true);
        arena.GetHero(1).ForceSetPosition(new FVector3(secondX, 0, 0), true);
        arena.RunSteps(3);
        // A null seat means that nobody waits. With the heroes at different portals, the local
        // seat is expected.
        Assert.Equal(waitingSeat is { } seat ? arena.GetHero(seat).GetRoleId() : null, GameApi.FindRoleIdOfPlayerAtPortal());
    }
}
