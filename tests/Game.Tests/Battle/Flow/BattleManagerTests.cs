/*
 * Drives battles through the battle manager and checks what the UI, camera, scripts and battle
 * clock get to see. A test usually builds an Arena, directly or inside a LuaTestBattle that
 * records calls to the named script functions, advances it in fixed steps and then queries the
 * manager. The manager and the other singletons are static, so some tests create an Arena only for
 * its effect on them.
 */
using static Frameward.Game.Tests.Battle.Flow.LuaTestBattle;

namespace Frameward.Game.Tests.Battle.Flow;

public class BattleManagerTests
{
    private const int BarklingMonsterId = 1001, RebirthShieldBuffId = 1028;

    [Fact]
    public void LoadingReportsIncreasingProgress()
    {
        // The host's own battle is left and a second Arena created, so that one complete load runs
        // while calls are being recorded.
        var host = new LuaTestBattle(null, "SetLoadProgress", "SetLoadFinished");
        host.Arena.LeaveBattle();
        _ = new Arena();

        // Calls are separated by ", " and a name from its argument by a space, so "SetLoadProgress
        // 20" yields 20. The last call, SetLoadFinished, has no number and must be cut off before
        // parsing.
        string[] told = host.TakeRecordedCalls().Split(", ");
        int[] percents = [.. told[..^1].Select(call => int.Parse(call.Split(' ')[1]))];
        Assert.Equal([20, 30, 50], percents[..3]);
        Assert.Equal([90, 100], percents[^2..]);
        // Comparing the list with its sorted self proves that progress never goes backwards;
        // repeated values are allowed.
        Assert.Equal(percents.Order(), percents);
        Assert.InRange(percents[3], 60, 65);
        Assert.Equal("SetLoadFinished", told[^1]);
    }

    [Fact]
    public void PreloadErrorDisposesBattle()
    {
        var view = new FailingEffectManager();
        var nullView = new NoBattleView();
        BattleView.Install(nullView, nullView, view, nullView, nullView);
        Assert.Contains("effects cannot be loaded", Assert.Throws<InvalidOperationException>(() => new Arena()).Message);
        // The exception leaves the Arena constructor, so there is no object to clean up with. The
        // static singletons must already be back in their idle state.
        Assert.Equal((null, 0, false), (BattleMain.Instance.Battle, BattlePlayerManager.Instance.GetPlayerCount(), ClientPlayer.IsInBattle()));
    }

    [Fact]
    public void NewBattleReplacesFinishedBattle()
    {
        var host = new LuaTestBattle();
        Manager.GiveUp();
        host.RunUntilFinished();
        Manager.EnterTestBattle();
        // Entering only begins the load, so there is no battle yet. In the loop below, a null
        // battle also counts as "not in the Battle flow" and keeps the frames running.
        Assert.Null(BattleMain.Instance.Battle);
        for (int frame = 0; frame < 1000 && BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle; frame++)
            MainLoop.RunFrame(0.032);

        Assert.Equal((BATTLE_FLOW_TYPE.Battle, false, true), (CurrentFlow, Manager.IsSendFinishBattle(), Manager.CanLocalPause()));
        Assert.Equal((10001, 1), (host.Arena.Scene.ID, Manager.GetMainActorJobId()));
        BattleFactory.CreateFriendPlayerData(2, false);
        var players = Manager.GetBattleViewPlayersInfo();
        Assert.Equal([1, 2], players.Select(info => info.jobId));
        Assert.Distinct(players.Select(info => info.roleId)); // otherwise, the HP bar of one hero would show the HP of the other
    }

    [Fact]
    public void BattleClockPausesUntilLevelDialogCloses()
    {
        var arena = new Arena();
        // The clock stands still for the ten steps while dialog 5 is open. Closing it does not
        // change the flow at once: the next step does, and that same step is already counted in
        // the battle time.
        CurrentBattle.OpenDialogIds.Add(5);
        Manager.SetTalk(true);
        arena.RunSteps(10);
        Manager.FinishDialog(5);
        Assert.Equal((BATTLE_FLOW_TYPE.Talking, 0), (CurrentFlow, Manager.GetBattleTime()));
        arena.RunSteps();
        Assert.Equal((BATTLE_FLOW_TYPE.Battle, Arena.StepMs), (CurrentFlow, Manager.GetBattleTime()));
    }

    /// <summary>Otherwise, the HP would differ between the clients.</summary>
    [Fact]
    public void DialogueOnSingleClientDoesNotProtectHeroes()
    {
        var arena = new Arena();
        Manager.SetTalk(true);
        arena.Hero.ForceKill();
        Assert.True(arena.Hero.IsDead());
    }

    [Theory]
    [InlineData(0, "ToSelf", 1, 0)]
    [InlineData(0, "ToAllHero", 1, 1)]
    [InlineData(1, "ToAllHero", 0, 0)] // only the client with the lowest seat sends
    public void OnlyClientWithLowestSeatSendsScriptBuffs(int seat, string targetSuffix, int first, int second)
    {
        var host = new LuaTestBattle(new ArenaSetup { Heroes = ["Blade", "Blade"], LocalSeat = seat });
        // With two dollar signs only double braces interpolate, so the single braces reach Lua as
        // a table: ({ 1028 }, nil).
        host.Lua.DoString($$"""BattleManager.Instance:LuaAddBuffOrPandora{{targetSuffix}}({ {{RebirthShieldBuffId}} }, nil)""");
        host.Arena.RunSteps();
        Assert.Equal([first, second], host.Arena.Scene.GetAllHeros().Select(hero => hero.BuffController.GetBuffCount(RebirthShieldBuffId)));
    }

    [Fact]
    public void UsingUnusableItemFromScriptShowsMessage()
    {
        var host = new LuaTestBattle(null, "ShowNormalTip");
        int medicine = host.Arena.Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.ConfigId;
        // GetLanguage is replaced by a function that returns its key, so the message does not
        // depend on language data.
        host.Lua.DoString($"function CsharpBridge.GetLanguage(key) return key end BattleManager.Instance:UseItem({medicine})");
        Assert.StartsWith("ShowNormalTip", host.TakeRecordedCalls());
    }

    [Fact]
    public void LocalPlayerIsListedFirst()
    {
        _ = new Arena(new ArenaSetup { Heroes = ["Blade", "Blade", "Lamplighter"], LocalSeat = 2 });
        // The local seat moves to the front and the others keep their seat order.
        Assert.Equal([2, 0, 1], Manager.GetBattleViewPlayersInfo().Select(info => info.seat));
    }

    [Fact]
    public void AttributesAreFormattedForUi()
    {
        _ = new Arena(new ArenaSetup { Heroes = ["Blade", "Blade"], LocalSeat = 1 });
        Manager.ToolClearAndSetAttr(0, (int)BATTLE_ATTR_TYPE.BaseAttr, (int)BATTLE_BASE_ATTR.BaseStr, 125);
        Manager.ToolClearAndSetAttr(0, 2, 2, 200);
        Manager.ToolClearAndSetAttr(0, 2, 14, 7);
        Manager.ToolClearAndSetAttr(0, 2, 12, 0.125f);
        // The third number of a request selects the format: 0 gives a plain number and 1 a
        // percentage, so 0.125 becomes "12.5%". The incomplete "2,2", the non-numeric "x,2,0" and
        // the format 5 add no text, not even a comma.
        Assert.Equal("307,12.5%,", Manager.GetMainActorAttr("2,2,0|2,2|x,2,0|2,12,1|2,2,5"));
    }

    [Fact]
    public void CameraFollowsAllyOnlyAfterMainHeroDies()
    {
        var arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Blade"] });
        Manager.CameraFollowPlayer(arena.GetHero(1).GetUid());
        // The request is ignored while the local hero lives; the same call succeeds after its
        // death. From the second hero, the next one to follow is the local hero again.
        Assert.Same(arena.Hero, BattleView.Followed);
        arena.Hero.SuperKill(false, true);
        Manager.CameraFollowPlayer(arena.GetHero(1).GetUid());
        Assert.Same(arena.GetHero(1), BattleView.Followed);
        Manager.FollowNextPlayer();
        Assert.Same(arena.Hero, BattleView.Followed);
    }

    [Fact]
    public void ReplayViewerCanFollowAnyLivingHero()
    {
        var arena = new Arena(new ArenaSetup { Heroes = ["Blade", "Blade"] });
        // Watching a replay lifts the restriction to the own hero, and the scene's viewed hero
        // changes along with the camera.
        ClientPlayer.IsPlayRecord = true;
        Manager.CameraFollowPlayer(arena.GetHero(1).GetUid());
        Assert.Equal((arena.GetHero(1), arena.GetHero(1)), (BattleView.Followed, arena.Scene.ViewedHero));
    }

    [Fact]
    public void LocalReplayDoesNotChangeTypeOfRunningReplay()
    {
        // The entrance makes a replay count as running. It is static, so it is cleared again at
        // the end of the test.
        Manager.m_BattleEntrance = new RecordBattleEntrance();
        FrameSyncMgr.RecordPlayType = RecordPlayType.BattleRecord;
        Manager.PlayBattleRecord("other.log");
        Assert.True(Manager.IsPvpRecord());
        Manager.m_BattleEntrance = null;
    }

    [Fact]
    public void DebugCommandsKillEnemiesAndAddDelayedBuffs()
    {
        var arena = new Arena();
        var monster = arena.CreateMonster(BarklingMonsterId, 29);
        arena.RunSteps(60);
        Manager.ToolKillAllMonster();
        // The buff lasts 1000 ms and is due after 500 ms. With steps of 32 ms, 15 steps reach 480
        // ms, so it is still absent; the 16th reaches 512 ms and adds it.
        Manager.ToolAddBuff(0, 0, RebirthShieldBuffId, 1000, 500);
        arena.RunSteps(15);
        Assert.Equal((true, 0), (Statistics.IsDeath(monster.GetUid()), Manager.GetBuffSurplusTime(RebirthShieldBuffId, null)));
        arena.RunSteps();
        Assert.InRange(Manager.GetBuffSurplusTime(RebirthShieldBuffId, null), 900, 1000);
    }

    private sealed class FailingEffectManager : IEffectManager
    {
        /// <summary>
        /// Makes battle preloading fail; the message is what the test looks for in the exception.
        /// </summary>
        public void SpawnPreEffects(string name, int count) => throw new InvalidOperationException("effects cannot be loaded");
    }
}
