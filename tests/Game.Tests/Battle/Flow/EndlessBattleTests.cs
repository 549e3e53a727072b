/*
 * Plays endless battles: the party clears phases of monsters against a time limit, and after a
 * cleared phase chooses to go on, optionally with a gift buff, or to leave with a reward that
 * depends on the greed value. Choices are sent as player commands, whose effect can be checked
 * without running another step. KillMonstersUntilPhaseEnds brings a battle to the next prompt, and
 * WaitForRewardPickup reads the outcome once the battle has finished. The battle is created on
 * first use of Host or Arena, so a test that needs other heroes must set _heroes before that.
 */
using Frameward.LocalServer;
using static Frameward.Game.Tests.Battle.Flow.LuaTestBattle;

namespace Frameward.Game.Tests.Battle.Flow;

/// <summary>Tests endless battles, using the level of the sample game and the battle data of the local server.</summary>
public sealed class EndlessBattleTests
{
    private const int ClearCooldownsBuffId = 1081, HealBuffId = 1082, MoreTimeBuffId = 1083, DoubleRewardBuffId = 1084, BetterRewardBuffId = 1085;
    private const int PoisonBuffId = 1009;
    /// <summary>
    /// A step takes 32 ms, so 1875 steps are the 60,000 ms that a phase may last.
    /// </summary>
    private const int PhaseTimeoutSteps = 1875;

    /// <summary>
    /// Read once, when Host is created; a later change has no effect on the battle.
    /// </summary>
    private string[] _heroes = ["Blade"];

    /// <summary>
    /// Created on first access and then kept. Only the two named script functions are recorded: one
    /// shows collected rewards, the other the prompt between phases.
    /// </summary>
    private LuaTestBattle Host => field ??= new(new ArenaSetup { LevelId = 3002, Heroes = _heroes, ModifyBattleInfo = FillBattleInfo }, "PickUpItem",
        "SendToOpenViewWithArgs");

    private Arena Arena => Host.Arena;
    private static EndlessBattle Endless => (EndlessBattle)CurrentBattle;

    [Fact]
    public void PhaseTimeoutLosesBattleButGrantsFullReward()
    {
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, "25:60");
        RunStepsAtFullHp(100);
        Manager.SetClockPhaseTimeStatus(true);
        RunStepsAtFullHp(50);
        // Only the first 100 steps count, 100 * 32 = 3200 ms; the 50 steps with the phase clock
        // stopped add nothing to either time.
        Assert.Equal((3200, 3200), (Manager.GetBattlePhaseTime(), Manager.GetEndlessBattleTime()));

        Manager.SetClockPhaseTimeStatus(false);
        // Together with the first 100 steps this makes 1874 counted steps, or 59,968 ms, one step
        // short of the limit.
        RunStepsAtFullHp(PhaseTimeoutSteps - 101);
        Assert.False(Manager.IsSendFinishBattle());
        RunStepsAtFullHp(1);
        Assert.True(Manager.IsEndlessFinish());
        // The battle is lost, yet the reward equals the one for leaving voluntarily with a greed
        // value of 25.
        Assert.Equal((false, "3 1 40, 1 20 1"), WaitForRewardPickup());
    }

    [Fact]
    public void TimeLimitOfLevelDoesNotReplaceTimeLimitOfPhase()
    {
        Arena.RunSteps();
        // Both level limits would expire long before the phase does. The battle must still run
        // after 1 + 1873 steps and end on step 1875.
        BattleMain.Instance.GetLevelConfig()!.showTime = 1;
        BattleMain.Instance.LevelData!.LevelLimitTime = 1000;
        RunStepsAtFullHp(PhaseTimeoutSteps - 2);
        Assert.Equal((false, false), (Manager.IsBattleTimeOver(), Manager.IsSendFinishBattle()));
        RunStepsAtFullHp(1);
        Assert.Equal((true, true), (Manager.IsBattleTimeOver(), Manager.IsSendFinishBattle()));
    }

    [Fact]
    public void SpectatorsAreNotAskedToContinue()
    {
        Arena.RunSteps();
        Manager.m_BattleEntrance = new WatchBattleEntrance();
        // KillMonstersUntilPhaseEnds cannot be used here, because it requires the prompt that a
        // spectator must not get.
        Assert.True(Arena.RunStepsUntil(() =>
        {
            KillMonsters();
            return Manager.GetClockPhaseTimeStatus();
        }));
        Manager.m_BattleEntrance = null;
        Assert.Equal("", Host.TakeRecordedCalls());
    }

    [Fact]
    public void PlayersCannotLeaveWithRewardBeforeFirstPhaseIsCleared()
    {
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, "999:60");
        SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming);
        // Leaving takes 157 steps once accepted, so 200 steps are enough to show that the command
        // was ignored.
        RunStepsAtFullHp(200);
        Assert.Equal((false, ""), (Manager.IsSendFinishBattle(), Host.TakeRecordedCalls()));
    }

    [Fact]
    public void ClearedPhaseCannotTimeOut()
    {
        KillMonstersUntilPhaseEnds();
        // The clock stops when a phase is cleared. It is restarted by hand so that the time really
        // passes 60,000 ms without causing a defeat.
        Manager.SetClockPhaseTimeStatus(false);
        Arena.RunSteps(PhaseTimeoutSteps);
        Assert.True(Manager.GetEndlessBattleTime() > 60_000);
        Assert.False(Manager.IsSendFinishBattle());
    }

    [Fact]
    public void ContinuingToNextPhaseAppliesBuffEffects()
    {
        KillMonstersUntilPhaseEnds();
        var hero = Arena.Hero;
        AddBuffsToHeroes(ClearCooldownsBuffId, HealBuffId, MoreTimeBuffId);
        hero.Attr.SetHp(1);
        hero.ForceEnterSkillCD(0);
        // Confirms that the skill is cooling down first; otherwise the check after the command
        // would prove nothing.
        Assert.True(IsCooling());
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);

        int maxHp = hero.Attr.GetMaxHp();
        // Two heals add to the single hit point, and integer division rounds both down: with a
        // maximum of 1010 HP the result is 1 + 151 + 252 = 404.
        Assert.Equal((1 + maxHp * 150 / 1000 + maxHp / 4, false), (hero.Attr.HP, IsCooling()));
        Assert.Equal((0, 0, false), (Manager.GetBattlePhaseTime(), Manager.GetEndlessBattleTime(), Manager.GetClockPhaseTimeStatus()));
        Assert.Equal((101, 90), (Arena.Scene.Room.SceneData.normalPhaseIndex, Manager.GetGreedIntervalTime()));
        Assert.StartsWith("Bubble_Deeper", GetBubbleText());

        KillMonstersUntilPhaseEnds();
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        // The longer interval of 90 carries over to the following phase and is not extended a
        // second time.
        Assert.Equal((102, 90), (Arena.Scene.Room.SceneData.normalPhaseIndex, Manager.GetGreedIntervalTime()));

        bool IsCooling() => hero.GetComboSkill(1)!.m_IsCoolDown;
    }

    /// <summary>
    /// The rows show how the buffs combine: doubling repeats the item entry after the first one,
    /// the better reward raises the amounts, and with both the raised item entry is repeated as
    /// well.
    /// </summary>
    [Theory]
    [InlineData(25, new int[0], "3 1 40, 1 20 1")]
    [InlineData(25, new[] { DoubleRewardBuffId }, "3 1 40, 1 20 1, 1 20 1")]
    [InlineData(25, new[] { BetterRewardBuffId, DoubleRewardBuffId }, "3 1 100, 1 20 2, 1 5 1, 1 20 2")]
    [InlineData(999, new[] { BetterRewardBuffId }, "3 1 900, 1 20 12, 1 8 1")]
    public void LeavingEndlessBattleGrantsReward(int greed, int[] intervalBuffs, string reward)
    {
        // The buffs must be in place before the phase is played, so they are added and the
        // continue command is sent ahead of the kills.
        AddBuffsToHeroes(intervalBuffs);
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        KillMonstersUntilPhaseEnds();
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, $"{greed}:60");
        SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming);
        Assert.Equal((greed, 60), (Endless.GetCurGreedValue(), Endless.maxGreedValue));
        Assert.StartsWith("Bubble_Leaving", GetBubbleText());
        // The battle ends on the 157th step after the choice: 156 steps are 4992 ms and 157 are
        // 5024 ms.
        Arena.RunSteps(156);
        Assert.False(Manager.IsSendFinishBattle());
        Arena.RunSteps();
        Assert.Equal((true, reward), WaitForRewardPickup());
    }

    [Theory]
    [InlineData("poison")]
    [InlineData("give up")]
    public void RewardIsSafeOnceChosen(string danger)
    {
        KillMonstersUntilPhaseEnds();
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, "25:60");
        // The argument is the number of the prompt being answered. From here on, neither lethal
        // damage nor giving up may turn the win into a loss.
        SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming, "1");
        if (danger == "poison")
            Damage(Arena.Hero, int.MaxValue);
        else
            Manager.FlowGiveUp();
        Arena.RunSteps(157);
        Assert.True(Arena.Hero.IsAlive());
        Assert.Equal((true, "3 1 40, 1 20 1"), WaitForRewardPickup());
    }

    [Fact]
    public void DyingPartyCannotTakeReward()
    {
        KillMonstersUntilPhaseEnds();
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, "41:60");
        Arena.Hero.HpEmpty();
        SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming, "1");
        // The limit of 100 steps is shorter than the 157 steps that leaving takes, so an end
        // within it can only come from the party's defeat.
        Assert.True(Arena.RunStepsUntil(Manager.IsSendFinishBattle, 100));
        Assert.Equal((false, "3 1 10"), WaitForRewardPickup());
    }

    [Fact]
    public void HeroesAreSafeBetweenPhases()
    {
        Arena.RunSteps(100);
        KillMonsters();
        Arena.RunSteps();
        Assert.True(CanLoseHp()); // the second wave of the phase is still to come
        // Waits for the second wave to appear; killing before that would hit nothing and leave the
        // phase open.
        Assert.True(Arena.RunStepsUntil(() => Arena.Scene.GetAllMonster().Exists(monster => monster.IsAlive())));
        KillMonsters();
        Arena.RunSteps();
        Assert.False(CanLoseHp()); // a projectile of a dead monster can still hit
        KillMonstersUntilPhaseEnds();
        Assert.False(CanLoseHp());
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.True(CanLoseHp());

        bool CanLoseHp()
        {
            // Resetting HP before the probe makes it repeatable: one point of damage shows whether
            // damage currently gets through.
            Arena.Hero.Attr.SetHp(1000);
            Damage(Arena.Hero, 1);
            return Arena.Hero.Attr.HP < 1000;
        }
    }

    [Fact]
    public void HandicapOfLevelOutlastsPhase()
    {
        Arena.RunSteps(100);
        // The duration of 1,000,000 far exceeds a phase, so the buff cannot simply run out before
        // the check.
        BuffControl.TryAddBuff(PoisonBuffId, 0, 1_000_000, Arena.Hero, Arena.Hero, false, null);
        KillMonstersUntilPhaseEnds();
        Assert.True(Arena.Hero.BuffController.IsExitIdBuff(PoisonBuffId));
    }

    [Fact]
    public void BodyOfBossStaysButBecomesInvisible()
    {
        const int bossId = 1401;
        Arena.RunSteps();
        var boss = Arena.CreateMonster(bossId, 5);
        boss.ForceKill();
        Arena.RunSteps(50);
        // After 50 steps the body is still at full size. After 200 it must be scaled to zero while
        // the boss still exists in the scene.
        Assert.Equal(100, boss.Avatar.ScalePercent);
        Arena.RunSteps(150);
        Assert.Equal((true, 0), (boss.IsExist(), boss.Avatar.ScalePercent));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the monsters have no HP left, but are not dead yet
    public void PhaseCannotTimeOutWhileBodiesRemain(bool isLying)
    {
        // Stops ten steps before the limit, so the 20 steps after the monsters' defeat cross it
        // while their bodies are still in the scene.
        RunStepsAtFullHp(PhaseTimeoutSteps - 10);
        if (isLying)
            Arena.Scene.GetAllMonster().ForEach(DefeatWhileLying);
        else
            KillMonsters();
        RunStepsAtFullHp(20);
        Assert.True(Arena.Scene.HasMonster());
        Assert.False(Manager.IsSendFinishBattle());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // the last living player leaves
    public void PartyLosesWhenNoHeroIsAlive(bool isLeaving)
    {
        _heroes = ["Blade", "Blade"];
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, "41:60");
        Host.KillHeroAndRunUntilDeathEvent(Arena.GetHero(0));
        Arena.RunSteps(10);
        // One dead hero of two must not end the battle; the second hero's death or departure does,
        // with the same defeat reward either way.
        Assert.False(Manager.IsSendFinishBattle());
        if (isLeaving)
            Arena.SendCommand(1, new PlayerLeaveFrame());
        else
            Host.KillHeroAndRunUntilDeathEvent(Arena.GetHero(1));
        Assert.Equal((false, "3 1 10"), WaitForRewardPickup());
    }

    [Fact]
    public void AnyPlayerCanChooseGiftForAllHeroes()
    {
        _heroes = ["Blade", "Blade"];
        KillMonstersUntilPhaseEnds();
        // The arguments are the prompt number and the chosen buff, here "1:1083". The command
        // comes from seat 1, yet both heroes get the buff.
        Arena.SendCommand(1, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, Args = $"1:{MoreTimeBuffId}" });
        Assert.Equal(90, Manager.GetGreedIntervalTime());
        Assert.True(HaveAllHeroes(MoreTimeBuffId));

        KillMonstersUntilPhaseEnds();
        // Poison is not one of the gifts, so the buff is refused, but the command still starts
        // phase 102.
        Arena.SendCommand(1, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, Args = $"2:{PoisonBuffId}" });
        Assert.Equal((102, false), (Arena.Scene.Room.SceneData.normalPhaseIndex, HaveAllHeroes(PoisonBuffId)));

        bool HaveAllHeroes(int buff) => Arena.Scene.GetAllHeros().TrueForAll(hero => hero.BuffController.IsExitIdBuff(buff));
    }

    [Fact]
    public void DeadPlayerIsNotOfferedChosenGiftAgain()
    {
        _heroes = ["Blade", "Blade"];
        KillMonstersUntilPhaseEnds();
        Arena.Scene.MainActor!.ForceKill();
        Arena.SendCommand(1, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, Args = $"1:{HealBuffId}" });
        // The choice is recorded for the battle and not looked up on the local hero, who is dead
        // and could not show the buff.
        Assert.Equal((true, false), (Endless.IsGiftChosen(HealBuffId), Endless.IsGiftChosen(MoreTimeBuffId)));
    }

    [Fact]
    public void RevivedHeroHasAllGifts()
    {
        _heroes = ["Blade", "Blade"];
        KillMonstersUntilPhaseEnds();
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, $"1:{HealBuffId}");
        var hero = Arena.GetHero(1);
        hero.ForceKill();
        KillMonstersUntilPhaseEnds();
        // Chosen while the second hero is dead, so only the revival can give it to that hero.
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, $"2:{ClearCooldownsBuffId}");
        hero.Rebirth();
        Arena.RunSteps();
        Assert.Equal((true, true), (hero.BuffController.IsExitIdBuff(HealBuffId), hero.BuffController.IsExitIdBuff(ClearCooldownsBuffId)));
    }

    [Fact]
    public void ChoiceForPreviousPromptIsIgnored()
    {
        KillMonstersUntilPhaseEnds();
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, "1");
        KillMonstersUntilPhaseEnds();
        // Prompt 2 is open now, so the answer to prompt 1 must be dropped. Had it been accepted,
        // the battle would end within the 200 steps below.
        SendCustomMessage(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming, "1");
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, "2");
        Assert.Equal(102, Arena.Scene.Room.SceneData.normalPhaseIndex);
        RunStepsAtFullHp(200);
        Assert.False(Manager.IsSendFinishBattle());
    }

    [Fact]
    public void NextPhaseStartsEvenIfNpcHasNothingToSay()
    {
        KillMonstersUntilPhaseEnds();
        int npc = Arena.Scene.GetTypeNpc(NPCFuncType.GreedCorridorGrimReaper)!.NpcData.config!.id;
        // Empties the lines this NPC can say, so picking one finds nothing; the phase must start
        // regardless.
        DataManager.GetContainer<GreedBubblesConfig>().GetTypeData(2, npc)!.greedBubbles = [];
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.Equal(101, Arena.Scene.Room.SceneData.normalPhaseIndex);
    }

    [Fact]
    public void ContinueCommandHealsHeroBeforeFirstPrompt()
    {
        // The second round shows that the heal works repeatedly, not just for the first command.
        for (int i = 0; i < 2; i++)
        {
            Arena.Hero.Attr.SetHp(1);
            Manager.EnterTheEndlessFarming();
            Arena.RunSteps();
            Assert.True(Arena.Hero.Attr.HP > 1);
        }
    }

    [Fact]
    public void DefeatRewardIsBasedOnHalfTheGreedValue()
    {
        SendCustomMessage(FRAME_CUSTOM_TYPE.UpdateGreedValue, "41:60");
        Manager.SendFailure();
        // The greed value is above the 25 used elsewhere, yet the reward is smaller, because a
        // defeat counts only part of it. The remaining monsters are removed too.
        Assert.Equal((false, "3 1 10"), WaitForRewardPickup());
        Assert.Empty(Arena.Scene.GetAllMonster());
    }

    private static void FillBattleInfo(Netprotocol.BattleInfo info)
    {
        var built = BattleInfoBuilder.Build(BattleSetup.Read("Endless", SampleFiles.Read), 1);
        info.LevelInfo = built.LevelInfo;
        // The sample data is used for one player only; with two heroes, the arena's own player
        // entries stay in place.
        if (info.PlayerList.Count == 1)
            info.PlayerList[0] = built.PlayerList[0];
        info.WantMoreDropInfo.Add(built.WantMoreDropInfo);
    }

    private static void Damage(BattleHero hero, int amount) =>
        hero.Attr.ChangeHp(-amount, 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, false, false);

    private void SendCustomMessage(FRAME_CUSTOM_TYPE type, string args = "") => Arena.SendCommand(0, new CustomMsgFrame { MsgType = type, Args = args });

    private void AddBuffsToHeroes(params int[] buffs) =>
        SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, "type:1|" + string.Join(',', buffs.Select(id => $"buff:{id}")));

    private string GetBubbleText() =>
        Arena.Scene.GetTypeNpc(NPCFuncType.GreedCorridorGrimReaper)!.Root!.Find("GreedBubbleHud")!.Find("lab_talk")!.Get<Label>()!.Text;

    /// <summary>
    /// Refills the first hero before each step, so that monsters cannot defeat the party during a
    /// long wait. Other heroes are not protected.
    /// </summary>
    private void RunStepsAtFullHp(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Arena.Hero.Attr.SetHp(int.MaxValue);
            Arena.RunSteps();
        }
    }

    /// <summary>
    /// FindAll builds a new list, so the loop does not run over the scene's list while monsters are
    /// being killed.
    /// </summary>
    private void KillMonsters() => Arena.Scene.GetAllMonster().FindAll(monster => monster.IsAlive()).ForEach(monster => monster.ForceKill());

    /// <summary>
    /// Kills again on each step, because later waves appear only after earlier ones. It also
    /// consumes the recorded calls and requires exactly one prompt among them, so calls left over
    /// from earlier actions would make it fail.
    /// </summary>
    private void KillMonstersUntilPhaseEnds()
    {
        Assert.True(Arena.RunStepsUntil(() =>
        {
            KillMonsters();
            return Manager.GetClockPhaseTimeStatus();
        }));
        Assert.Equal("SendToOpenViewWithArgs ShowConfirmNextStepsView ConfirmNextStepsView ", Host.TakeRecordedCalls());
    }

    /// <summary>Waits until all drops have been collected. Returns whether the battle was won and which items were collected.</summary>
    private (bool IsWon, string Reward) WaitForRewardPickup()
    {
        // The battle must already have finished; this waits only for the drops, for 70 steps or
        // 2240 ms.
        Assert.True(Manager.IsSendFinishBattle());
        Arena.RunSteps(70);
        Assert.Empty(Arena.Errors);
        // Removing the function name leaves the arguments: "PickUpItem 3 1 40, PickUpItem 1 20 1"
        // becomes "3 1 40, 1 20 1".
        return (Statistics.IsWinBattle(), Host.TakeRecordedCalls().Replace("PickUpItem ", ""));
    }
}
