namespace Frameward.App.Tests;

public class ServiceTests : AppTest
{
    private static OfflineChannel Channel => (OfflineChannel)Services.Channel;

    [Fact]
    public void TheTitleLogsInAndAgainWhenTheAccountGoesInABattle()
    {
        Begin();
        FramesUntil(() => Channel.Events.Count == 1);
        GameMain.Instance!.GetLua()!.DoString("require('App.Session').play('Causeway')");
        FramesUntil(() => Channel.Events.Count == 2);
        Channel.SwitchAccount();
        FramesUntil(() => Channel.Events.Count == 3);
        Assert.Equal(["RoleEnter", "PlayMode", "RoleEnter"], Channel.Events.Select(sent => sent.Name));
        Assert.Equal(["guest1", "guest2"], Channel.Roles.Select(report => report.Role.gameRoleID));
        Assert.Null(BattleMain.Instance.Battle);
        Assert.Empty(Errors);
    }
}
