using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Two players, and what only their server says or decides: an answer that comes late, a choice that both make, a report that one of them owes.</summary>
public sealed class AnswerTests : IDisposable
{
    private const string Duo = "CausewayDuo";

    private readonly Dictionary<string, string> _files = [];
    private readonly Party _party;
    private readonly Client _first, _second;
    private readonly Client[] _both;

    public AnswerTests()
    {
        _party = new Party(_files);
        _both = [_first = _party.Join(), _second = _party.Join()];
    }

    public void Dispose() => _party.Dispose();

    [Fact]
    public void ALostLinkDoesNotCountAsDelay()
    {
        const int tea = 1;
        _party.Start(Duo, _both);
        int before = _first.Ask(() => BattleMain.Instance.BattleScene!.MainActor!.GetItem(tea)!.Count);
        (_first.Wire.HoldsNewLinks, _first.Wire.Loss) = (true, 1);
        _first.Do(() => FrameSyncMgr.Instance.SendFrameCommand(new UseItemFrame { ConfigId = tea, Count = 1 }));
        _first.Wire.CutBattleLink();
        _party.Steps(60, _second);
        (_first.Wire.HoldsNewLinks, _first.Wire.Loss) = (false, 0);
        _party.Until(() => _first.Ask(() => BattleMain.Instance.BattleScene!.MainActor!.GetItem(tea)!.Count) < before);
        Assert.InRange(_first.Ask(() => FrameSyncMgr.Instance.GetNetDelay()), 0u, 200u);
    }

    [Fact]
    public void EveryRequiredKillLeavesItsLootHoweverLateItsAnswerComes()
    {
        _party.Start(Duo, _both);
        foreach (var client in _both)
        {
            client.Do(() =>
            {
                ApplicationHost.Instance!.GetLua()!.DoString("CsharpBridge.PickUpItem = note");
                var level = BattleMain.Instance.GetLevelConfig()!;
                (level.requiredMonsters, level.costItemType) = ([1001], 1);
            });
        }
        _party.Until(() => _both.All(client => client.Ask(() => BattleMain.Instance.BattleScene!.GetAllMonster().Count(monster => monster.monsterData.config.id == 1001) > 1)));
        _first.Wire.Tamper = message => message.Id == (int)CSMsgId.ScKillMonster ? null : message;
        _party.Battle.Relay(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }.ToPackage(0, 0));
        _party.Until(() => _both.All(client => client.Wire.Requests.Contains(CSMsgId.CsKillMonster)));
        _party.Steps(100, _both);
        foreach (var client in _both)
            client.Do(() => BattleMain.Instance.BattleLevel!.SetCurScene(10002));
        _party.Steps(30, _both);

        _first.Wire.Tamper = message => message;
        _first.Wire.CutBattleLink();
        _party.Steps(100, _both);
        foreach (var client in _both)
            client.Do(() => BattleMain.Instance.BattleScene!.AllDropFly());
        _party.Steps(100, _both);
        string[] found = [.. _both.Select(client => client.Ask(() => ((ScriptHost)ApplicationHost.Instance!).Notes()))];
        Assert.Equal(found[1], found[0]);
        Assert.Equal("3 1 2, 3 1 2", found[0]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OfTwoChoicesInTheEndlessBattleTheFirstToArriveHoldsForBoth(bool goesDeeper)
    {
        _files["Config/Server/EndlessDuo"] = SampleFiles.Read("Config/Server/Endless")!.Replace("""{ "hero": "Blade", "camp": 0 }""",
            """{ "hero": "Blade", "camp": 0 }, { "hero": "Lamplighter", "camp": 0 }""");
        _party.Enter("EndlessDuo", 3002, _both);
        foreach (var client in _both)
            client.Do(() => ApplicationHost.Instance!.GetLua()!.DoString("CsharpBridge.HideView = note"));
        _party.Until(() =>
        {
            if (_party.NowMs % 500 < 17 && _both.All(client => client.Ask(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true })))
                _party.Battle.Relay(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }.ToPackage(0, 0));
            return _both.All(client => client.Ask(() => BattleManager.Instance.GetClockPhaseTimeStatus()));
        });
        Choose(_first, goesDeeper);
        _party.Steps(3, _both);
        Choose(_second, !goesDeeper);
        _party.Steps(200, _both);
        foreach (var client in _both)
        {
            Assert.Equal(goesDeeper, !client.Ask(() => ClientPlayer.IsSendFinishBattle));
            Assert.StartsWith("ConfirmNextStepsView", client.Ask(() => ((ScriptHost)ApplicationHost.Instance!).Notes()));
            Assert.Equal(goesDeeper, client.Ask(() => BattleMain.Instance.BattleScene!.GetAllMonster().Count > 0));
        }

        static void Choose(Client client, bool isDeeper)
        {
            if (isDeeper)
                client.Do(() => BattleManager.Instance.EnterTheEndlessFarming());
            else
                client.Do(() => BattleManager.Instance.ExitTheEndlessFarming());
        }
    }

    [Fact]
    public void TheReportsGoOnWhenTheLowestSeatThatIsLeftIsARobots()
    {
        _files["Config/Server/TrioDuo"] = SampleFiles.Read("Config/Server/CausewayDuo")!
            .Replace("\"levelId\": 1001,", "\"levelId\": 1001, \"needUploadStat\": true,")
            .Replace("""{ "hero": "Lamplighter", "camp": 0 }""", """{ "hero": "Blade", "camp": 0, "name": "Taro", "robot": 11 }, { "hero": "Lamplighter", "camp": 0 }""");
        _party.Start("TrioDuo", _both);
        _first.Do(() => NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.GiveUp));
        _party.Until(() => _second.Ask(() => BattlePlayerManager.Instance.GetPlayerCount()) == 2);
        _second.Do(() => BattleMain.Instance.BattleLevel!.SetCurScene(10003));
        _party.Until(() => _second.Ask(() => BattleMain.Instance.Battle!.OpenDialogs.Contains(1)));
        _second.Do(() => BattleManager.Instance.FinishDialog(1));
        _party.Until(() => _second.Wire.Requests.Contains(CSMsgId.CsUploadBattleStat), seconds: 20);
    }
}
