/*
 * Runs Lua scripts against the SDK functions and checks both what the scripts are told and what
 * the offline store received. Run returns the notes taken during the script, a bar, then those of
 * the next frame, so the side of the bar in each expected string states when a callback fires.
 * Store.SimulatedOutcome selects the answer of the next store operation and has to be set before
 * the script that triggers it. Most store tests first call InitAndLogIn.
 */
using static Frameward.Game.Shell.Sdk.OfflineStoreSdk;

namespace Frameward.Game.Tests.Shell.Sdk;

public class StoreSdkTests : SdkTest
{
    /// <summary>
    /// The order ID is 2^53 + 1, which a double cannot hold, so it survives only if it is passed as
    /// int64. Each role field has its own name as its value, which lets the purchase test compare
    /// them all in one loop.
    /// </summary>
    private const string OrderAndRoleScript = """
        order = { goodsID = "tea", cpOrderID = int64('9007199254740993'), drelkaParam = "more", price = 1.5, amount = "3", count = 2 }
        role = {}
        for key in ([[serverName serverID gameRoleName gameRoleID gameRoleBalance vipLevel gameRoleLevel partyName roleCreateTime profession
          gameRoleGender gameRolePower partyId professionId partyRoleId partyRoleName friendlist]]):gmatch("%S+") do role[key] = key end
        """;

    [Theory]
    [InlineData(Outcome.Success, Outcome.Success, "true", "true", "guest1")]
    [InlineData(Outcome.Success, Outcome.Cancel, "true", "false", "")]
    [InlineData(Outcome.Failure, Outcome.Success, "false", "false", "")]
    public void InitAndLoginReportResultInNextFrame(Outcome init, Outcome login, string inited, string loggedIn, string uid)
    {
        // Before Init, a login does not even call back.
        Assert.Equal("|", Run("Sdk.Login(note)"));
        Store.SimulatedOutcome = init;
        Assert.Equal($"|{inited} {inited}", Run("Sdk.Init(function(ok) note(ok, Sdk.Inited) end)"));
        Store.SimulatedOutcome = login;
        // The trailing space comes from a third callback argument that prints as nothing.
        Assert.Equal($"|{loggedIn} 0 ", Run("Sdk.Login(note)"));
        // AutoLogin follows the state left by the login above, and the open ID is empty unless
        // that login succeeded.
        Assert.Equal($"{uid}|{loggedIn} {loggedIn}", Run("note(Sdk.GetOpenId 'x') Sdk.AutoLogin(function(ok) note(ok, Sdk.Logined) end)"));
    }

    [Fact]
    public void AccountSwitchReturnsToLogin()
    {
        InitAndLogIn();
        string first = Store.Account!.token;
        Assert.Equal($"{first} {first}|", Run("note(Sdk.GetToken(), Sdk.GetSessionId())"));
        // The switch happens inside the store, without a script call; the scripts hear of it in
        // the next frame.
        Store.SwitchAccount();
        string second = Store.Account.token;
        Assert.Equal("|BackToLogin", Run());
        // With true, logging out takes effect at once and sends no BackToLogin; with false, as
        // below, the notice follows in the next frame.
        Assert.Equal("true guest2, false|", Run("note(Sdk.Logined, Sdk.GetOpenId '') Sdk.LogoutSDK(true) note(Sdk.Logined)"));
        Assert.Equal("|BackToLogin", Run("Sdk.LogoutSDK(false)"));
        Assert.Null(Store.Account);
        Assert.Contains("""SdkEventCallback {"eventID":1,"eventValue":1,"eventDesc":""}""", LogLines);
        // Account tokens must not appear in the log, so keep them out of messages.
        Assert.DoesNotContain(LogLines, line => line.Contains(first) || line.Contains(second));
    }

    /// <summary>
    /// A cancelled purchase never calls back, unlike a failed one.
    /// </summary>
    [Theory]
    [InlineData(Outcome.Success, "|true ")]
    [InlineData(Outcome.Failure, "|false ")]
    [InlineData(Outcome.Cancel, "|")]
    public void PurchaseSendsOrderAndCharacter(Outcome answer, string expected)
    {
        InitAndLogIn();
        Store.SimulatedOutcome = answer;
        Assert.Equal(expected, Run(OrderAndRoleScript + " Sdk.PurchaseProduct(order, role, note)"));
        var (order, role) = Assert.Single(Store.Orders);
        // Order fields missing from the Lua table arrive as empty strings, and the amount given as
        // the text "3" becomes a number.
        Assert.Equal(new StoreOrder("tea", "", "", "", "9007199254740993", "", "more", 1.5, 3, 2), order);
        // The loop runs over the properties of the type, so a newly added one fails here until the
        // script's list has it too.
        Assert.All(typeof(PlayerCharacterInfo).GetProperties(), field => Assert.Equal(field.Name, field.GetValue(role)));
    }

    /// <summary>
    /// The first three rows raise a Lua error, which pcall turns into false; the extra parentheses
    /// drop the error message. Leaving out the role does nothing at all, and the form with separate
    /// arguments answers false at once.
    /// </summary>
    [Theory]
    [InlineData("order.price = nil note((pcall(Sdk.PurchaseProduct, order, role, note)))", "false|")]
    [InlineData("order.price = '1,50' note((pcall(Sdk.PurchaseProduct, order, role, note)))", "false|")]
    [InlineData("role.friendlist = nil note((pcall(Sdk.PurchaseProduct, order, role, note)))", "false|")]
    [InlineData("Sdk.PurchaseProduct(order, note)", "|")]
    [InlineData("Sdk.PurchaseProduct('p', 'o', 'tea', 'Tea', 150, 'cent', '', '', note)", "false 0|")]
    public void InvalidPurchaseIsNotSentToStore(string script, string expected)
    {
        InitAndLogIn();
        Assert.Equal(expected, Run($"{OrderAndRoleScript} {script}"));
        Assert.Empty(Store.Orders);
    }

    /// <summary>
    /// Without an exit dialog of the store, the script gets false at once and the game keeps
    /// running. With one, the script hears nothing and only a confirmed dialog quits.
    /// </summary>
    [Theory]
    [InlineData(false, Outcome.Success, "false|", false)]
    [InlineData(true, Outcome.Cancel, "|", false)]
    [InlineData(true, Outcome.Success, "|", true)]
    public void ExitDialogDecidesWhetherGameQuits(bool hasDialog, Outcome answer, string expected, bool quits)
    {
        InitAndLogIn();
        (Store.HasExitDialog, Store.SimulatedOutcome) = (hasDialog, answer);
        // The tuple is evaluated from left to right, so IsQuitting is read after the script and
        // its frame have run.
        Assert.Equal((expected, quits), (Run("Sdk.SDKExitGame(note)"), Application.IsQuitting));
    }

    [Fact]
    public void OnlyKnownEventsAreSentToScripts()
    {
        Run("CsharpBridge.ReceiveSDKCallback = function(id) note(id) end");
        // IDs outside the known set, such as 0, 3 and 20, are dropped without an error; the others
        // arrive during the call.
        Assert.Equal("1, 2, 4, 5, 6, 7, 11, 14, 15, 16, 17, 18, 19|", Run("for id = -1, 20 do Sdk.SdkEventCallback(id, 5, 'x') end"));
        // An event can also be passed as one JSON string. These two together cause a single
        // BackToLogin and no callback with an ID.
        Assert.Equal("BackToLogin|", Run("""Sdk.SdkEventCallback '{"eventID":2}' Sdk.SdkEventCallback '{"eventID":1,"eventValue":0}'"""));
    }

    [Theory]
    [InlineData(NetworkType.Local, "1 wifi true|")]
    [InlineData(NetworkType.Cellular, "2 mobile true|")]
    [InlineData(NetworkType.None, "0 none false|")]
    public void NetworkTypeIsReadFromDevice(NetworkType networkType, string expected)
    {
        PlatformServices.Device = new FakeDeviceInfo(networkType);
        Assert.Equal(expected, Run("note(Sdk.GetNetworkType(), Sdk.GetNettType(), Sdk.IsNetworkConnected())"));
    }

    /// <summary>
    /// The order of JSON members is fixed and differs from the argument order: in RoleExit the
    /// fifth argument, 'came', is written near the end. Nil becomes null in some members but an
    /// empty string in extMapData, whose content is JSON inside a string and therefore has escaped
    /// quotes.
    /// </summary>
    [Theory]
    [InlineData("ReportRoleMoneyChange(10, 25, 3, nil)", """RoleMoneyChange {"oldValue":10,"newValue":25,"type":3,"reason":null}""")]
    [InlineData("ReportRoleExit('r', 2, 'n', 'made', 'came', 's', 'S', 'c', 'v', 'b', 3, 'p', 'z', 'Z', 'long', 0)", """
        RoleExit {"roleId":"r","roleLevel":2,"roleName":"n","roleCreateTime":"made","serverId":"s","serverName":"S","combatValue":"c",
        "pointValue":"v","pointBalance":"b","pointVip":3,"pointParty":"p","zoneId":"z","zoneName":"Z","duration":"long","roleEnterTime":"came",
        "isDeviceJailBreak":0}
        """)]
    [InlineData("ReportUserSnap(1, 'c', 'g', 2, 3, 4, 5, '', 6, 7, 8, 'e', nil, '', 'b', '', 9, 10, '', 11, nil)", """
        UserSnap {"career_id":"1","career_name":"c","gender":"g","fight_value":"2","strength_points":"3","pay_amt_td":"4","main_currency_stock":"5",
        "magic_tolvalue":"6","rank_level":"7","trans_currency":"8","equips_on":"e","bag_system":"b","phy_atk":"9","magic_atk":"10","soul_value":"11",
        "soul_partner":"","others":null}
        """)]
    [InlineData("ReportWeaponCustomization(7, { 11, 12 })", """
        ActivityFlow {"activityType":"4","actionType":"32","activityId":"1","activitySubId":"","activitySceneId":"",
        "extMapData":"{\"id\":\"7\",\"component_1\":\"11\",\"component_2\":\"12\"}"}
        """)]
    [InlineData("ReportActivityFlow('a', 'b', 'c', 'd', 'e', nil)",
        """ActivityFlow {"activityType":"a","actionType":"b","activityId":"c","activitySubId":"d","activitySceneId":"e","extMapData":""}""")]
    [InlineData("ReportActivityFlow('a', 'b', 'c', 'd', 'e', GameUtil.TableToDict({ k = 1 }))",
        """ActivityFlow {"activityType":"a","actionType":"b","activityId":"c","activitySubId":"d","activitySceneId":"e","extMapData":"{\"k\":\"1\"}"}""")]
    public void ReportedEventJsonKeepsMemberOrder(string call, string expected)
    {
        Run("LogReportManager." + call);
        var (name, json, device) = Assert.Single(Store.UploadedEvents);
        // The expected texts are wrapped only for reading, so their line breaks are removed before
        // the comparison.
        Assert.Equal((expected.ReplaceLineEndings(""), Application.SystemInfo.InstallationId), ($"{name} {json}", device));
    }

    [Fact]
    public void LevelUpReportChangesOnlyLevel()
    {
        // The second call passes another role ID and empty texts, which must not overwrite what
        // the first one stored.
        Run("""
            LogReportManager.ReportRoleCreate('r', 1, 'n', 'made', 's', 'S', 'power', 'z', 'Z', 'job', 'Job', 'f')
            LogReportManager.ReportRoleLevelUp('other', 2, '', '', '', '', '', '', '', 0, '', '', '', 1, 0, 0)
            """);
        // Fields that the creation report does not supply are sent as "0".
        var role = new PlayerCharacterInfo("S", "s", "n", "r", "0", "0", "1", "Z", "made", "0", "f", "power", "z", "0", "0", "0", "0");
        // The flag is true for a new character and false for an update.
        Assert.Equal([(role, true), (role with { gameRoleLevel = "2" }, false)], Store.ReportedCharacters);
    }

    /// <summary>
    /// Init and Login need separate Run calls, because the result of Init arrives only in the next
    /// frame. Tests that want another outcome set it after this method, so that it does not affect
    /// these two steps.
    /// </summary>
    private void InitAndLogIn()
    {
        Run("Sdk.Init()");
        Run("Sdk.Login()");
    }
}
