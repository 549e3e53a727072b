/*
 * Runs the whole game headless on the offline channel and judges an account switch by the events
 * and roles that channel recorded.
 */
namespace Frameward.App.Tests;

public class ServiceTests : AppTest
{
    private static OfflineChannel Channel => (OfflineChannel)PlatformServices.Channel;

    [Fact]
    public void AccountSwitchDuringBattleReturnsToTitleAndLogsInAgain()
    {
        StartGame();
        RunUntil(() => Channel.UploadedEvents.Count == 1);
        GameMain.Instance!.GetLua()!.DoString("require('App.Session').play('Causeway')");
        RunUntil(() => Channel.UploadedEvents.Count == 2);
        // Switching only after the second event ensures a battle is under way, so the final null
        // check shows that the switch ended it.
        Channel.SwitchAccount();
        RunUntil(() => Channel.UploadedEvents.Count == 3);
        Assert.Equal(["RoleEnter", "PlayMode", "RoleEnter"], Channel.UploadedEvents.Select(sent => sent.Name));
        Assert.Equal(["guest1", "guest2"], Channel.ReportedRoles.Select(report => report.Role.gameRoleID));
        Assert.Null(BattleMain.Instance.Battle);
        Assert.Empty(Errors);
    }
}
