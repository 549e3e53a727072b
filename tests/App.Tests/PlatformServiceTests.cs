/*
 * Runs the game against the offline store and switches the account during a battle. The store's
 * list of sent events serves both as the clock between steps and as the result.
 */
namespace Frameward.App.Tests;

public class PlatformServiceTests : AppTest
{
    private static OfflineStoreSdk Store => (OfflineStoreSdk)PlatformServices.Store;

    [Fact]
    public void AccountSwitchEndsBattle()
    {
        StartGame();
        // Waiting for the exact count makes sure one step has been reported before the next
        // begins.
        RunUntil(() => Store.UploadedEvents.Count == 1);
        GameMain.Instance!.GetLua()!.DoString("require('App.Session').play('Causeway')");
        RunUntil(() => Store.UploadedEvents.Count == 2);
        Store.SwitchAccount();
        RunUntil(() => Store.UploadedEvents.Count == 3);
        Assert.Equal(["RoleEnter", "PlayMode", "RoleEnter"], Store.UploadedEvents.Select(sent => sent.Name));
        Assert.Equal(["guest1", "guest2"], Store.ReportedCharacters.Select(report => report.Role.gameRoleID));
        Assert.Null(BattleMain.Instance.Battle);
        Assert.Empty(Errors);
    }
}
