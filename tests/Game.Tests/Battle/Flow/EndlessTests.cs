using Frameward.LocalServer;
using static Frameward.Game.Tests.Battle.Flow.Host;

namespace Frameward.Game.Tests.Battle.Flow;

/// <summary>The sample's gallery, as the local server describes it.</summary>
public sealed class EndlessTests
{
    private const int Breath = 1081, Mending = 1082, Patience = 1083, Twins = 1084, Favour = 1085;
    private const int StepsOfAPhase = 1875;

    private readonly Host _host = new(new ArenaSetup { Level = 3002, Server = Describe }, "PickUpItem", "SendToOpenViewWithArgs");

    private Arena Arena => _host.Arena;
    private static EndlessBattle Endless => (EndlessBattle)Mode;

    [Fact]
    public void APhaseThatOutlastsItsUnpausedTimeIsLostWithTheWholeReward()
    {
        Custom(FRAME_CUSTOM_TYPE.UpdateGreedValue, "25:60");
        StepsUnharmed(100);
        Manager.SetClockPhaseTimeStatus(true);
        StepsUnharmed(50);
        Assert.Equal((3200, 3200), (Manager.GetBattlePhaseTime(), Manager.GetEndlessBattleTime()));

        Manager.SetClockPhaseTimeStatus(false);
        StepsUnharmed(StepsOfAPhase - 101);
        Assert.False(Manager.IsSendFinishBattle());
        StepsUnharmed(1);
        Assert.True(Manager.IsEndlessFinish());
        Assert.Equal((false, "3 1 40, 1 20 1"), Outcome());
    }

    [Fact]
    public void WithoutMonstersTheTimeRunsOnAndNothingHappens()
    {
        ClearPhase();
        Manager.SetClockPhaseTimeStatus(false);
        Arena.Steps(StepsOfAPhase);
        Assert.True(Manager.GetEndlessBattleTime() > 60_000);
        Assert.False(Manager.IsSendFinishBattle());
    }

    [Fact]
    public void GoingOnResetsTheClocksAndLetsTheGiftsWork()
    {
        ClearPhase();
        var hero = Arena.Hero;
        Give(Breath, Mending, Patience);
        hero.Attr.SetHp(1);
        hero.ForceEnterSkillCD(0);
        Assert.True(IsCooling());
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);

        int maxHp = hero.Attr.GetMaxHp();
        Assert.Equal((1 + maxHp * 150 / 1000 + maxHp / 4, false), (hero.Attr.HP, IsCooling()));
        Assert.Equal((0, 0, false), (Manager.GetBattlePhaseTime(), Manager.GetEndlessBattleTime(), Manager.GetClockPhaseTimeStatus()));
        Assert.Equal((101, 90), (Arena.Scene.Room.SceneData.normalPhaseIndex, Manager.GetGreedIntervalTime()));
        Assert.StartsWith("Bubble_Deeper", Bubble());

        ClearPhase();
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.Equal((102, 90), (Arena.Scene.Room.SceneData.normalPhaseIndex, Manager.GetGreedIntervalTime()));

        bool IsCooling() => hero.GetComboSkill(1)!.m_IsCoolDown;
    }

    [Theory]
    [InlineData(25, new int[0], "3 1 40, 1 20 1")]
    [InlineData(25, new[] { Twins }, "3 1 40, 1 20 1, 1 20 1")]
    [InlineData(25, new[] { Favour, Twins }, "3 1 100, 1 20 2, 1 5 1, 1 20 2")]
    [InlineData(999, new[] { Favour }, "3 1 900, 1 20 12, 1 8 1")]
    public void LeavingSpillsTheChestAndWinsFiveSecondsLater(int greed, int[] gifts, string reward)
    {
        Give(gifts);
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        ClearPhase();
        Custom(FRAME_CUSTOM_TYPE.UpdateGreedValue, $"{greed}:60");
        Custom(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming);
        Assert.Equal((greed, 60), (Endless.GetCurGreedValue(), Endless.maxGreedValue));
        Assert.StartsWith("Bubble_Leaving", Bubble());
        Arena.Steps(156);
        Assert.False(Manager.IsSendFinishBattle());
        Arena.Steps();
        Assert.Equal((true, reward), Outcome());
    }

    [Fact]
    public void AChoiceCountsOnlyForTheQuestionThatItAnswers()
    {
        ClearPhase();
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, "1");
        ClearPhase();
        Custom(FRAME_CUSTOM_TYPE.ExitTheEndlessFarming, "1");
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming, "2");
        Assert.Equal(102, Arena.Scene.Room.SceneData.normalPhaseIndex);
        StepsUnharmed(200);
        Assert.False(Manager.IsSendFinishBattle());
    }

    [Fact]
    public void ScriptsMaySendTheirChoicesWhereTheLevelHasNeverAsked()
    {
        for (int i = 0; i < 2; i++)
        {
            Arena.Hero.Attr.SetHp(1);
            Manager.EnterTheEndlessFarming();
            Arena.Steps();
            Assert.True(Arena.Hero.Attr.HP > 1);
        }
    }

    [Fact]
    public void AFailurePaysForHalfTheGreedAndCallsNoMoreMonsters()
    {
        Custom(FRAME_CUSTOM_TYPE.UpdateGreedValue, "41:60");
        Manager.SendFailure();
        Assert.Equal((false, "3 1 10"), Outcome());
        Assert.Empty(Arena.Scene.GetAllMonster());
    }

    private static void Describe(Netprotocol.BattleInfo info)
    {
        var built = BattleBuilder.Build(BattleSetup.Read("Endless", SampleFiles.Read), 1);
        info.LevelInfo = built.LevelInfo;
        info.PlayerList[0] = built.PlayerList[0];
        info.WantMoreDropInfo.Add(built.WantMoreDropInfo);
    }

    private void Custom(FRAME_CUSTOM_TYPE type, string args = "") => Arena.Command(0, new CustomMsgFrame { MsgType = type, Args = args });

    private void Give(params int[] buffs) => Custom(FRAME_CUSTOM_TYPE.LuaAddFrame, "type:1|" + string.Join(',', buffs.Select(id => $"buff:{id}")));

    private string Bubble() => Arena.Scene.GetTypeNpc(NPCFuncType.GreedCorridorGrimReaper)!.Root!.Find("GreedBubbleHud")!.Find("lab_talk")!.Get<Label>()!.Text;

    private void StepsUnharmed(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Arena.Hero.Attr.SetHp(int.MaxValue);
            Arena.Steps();
        }
    }

    private void ClearPhase()
    {
        Assert.True(Arena.StepsUntil(() =>
        {
            Arena.Scene.GetAllMonster().FindAll(monster => monster.IsAlive()).ForEach(monster => monster.ForceKill());
            return Manager.GetClockPhaseTimeStatus();
        }));
        Assert.Equal("SendToOpenViewWithArgs ShowConfirmNextStepsView ConfirmNextStepsView ", _host.Told());
    }

    /// <summary>Whether the battle is won, and what is picked up by the time the drops have flown home.</summary>
    private (bool IsWon, string Reward) Outcome()
    {
        Assert.True(Manager.IsSendFinishBattle());
        Arena.Steps(70);
        Assert.Empty(Arena.Errors);
        return (Statistics.IsWinBattle(), _host.Told().Replace("PickUpItem ", ""));
    }
}
