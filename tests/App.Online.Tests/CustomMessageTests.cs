using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Tests that custom messages and server buffs have the same effect on two clients.</summary>
public sealed class CustomMessageTests : IDisposable
{
    private const int HasteBuffId = 1002, BlessingBuffId = 1003;

    private readonly TestSession _session = new();
    private readonly Client[] _clients;

    public CustomMessageTests()
    {
        _clients = [_session.ConnectClient(), _session.ConnectClient()];
        _clients[1].TicksPerFrame = 2;
        _session.StartBattle("CausewayDuo", _clients);
        foreach (var client in _clients)
            client.SetStickDirection(1, 0);
        _session.RunUntil(() => _clients.All(client => client.Get(() => BattleMain.Instance.BattleScene!.GetAllMonster().Count > 0)));
        foreach (var client in _clients)
            client.SetStickDirection(0, 0);
        _session.RunSteps(30, _clients);
    }

    private static BattleScene Scene => BattleMain.Instance.BattleScene!;
    private static TestScriptHost ScriptHost => (TestScriptHost)ApplicationHost.Instance!;

    public void Dispose() => _session.Dispose();

    [Fact]
    public void ClientsStayInSyncAfterCustomMessages()
    {
        foreach (var type in Enum.GetValues<FRAME_CUSTOM_TYPE>())
            Send(type, type == FRAME_CUSTOM_TYPE.LuaAddFrame ? $"x:1|buff:{HasteBuffId}" : "7:20");
        AssertEqualOnBothClients(true, () => Scene.GetAllHeros().TrueForAll(hero => hero.BuffController.GetBuffCount(HasteBuffId) == 1));
    }

    [Fact]
    public void AiAndKillMessagesTakeEffectOnBothClients()
    {
        Send(FRAME_CUSTOM_TYPE.AllMonsterAiDisable);
        AssertEqualOnBothClients(false, () => Scene.GetAllMonster().Exists(monster => monster.AIEnable));
        Send(FRAME_CUSTOM_TYPE.AllMonsterAiEnable);
        AssertEqualOnBothClients(true, () => Scene.GetAllMonster().Exists(monster => monster.AIEnable));

        foreach (bool isOn in (bool[])[true, false])
        {
            Send(isOn ? FRAME_CUSTOM_TYPE.HeroAIEnable : FRAME_CUSTOM_TYPE.HeroAIDisable);
            AssertEqualOnBothClients((false, isOn), () => (GetHero(0).AIEnable, GetHero(1).AIEnable));
        }

        int[] living = _clients[0].Get(() => Scene.GetAllMonster().Where(monster => monster.IsAlive()).Select(monster => monster.GetEntityId()).ToArray());
        Assert.NotEmpty(living);
        Send(FRAME_CUSTOM_TYPE.KillAllMonster);
        AssertEqualOnBothClients(false, () => living.Any(id => Scene.GetUnit<BattleMonster>(id)?.IsAlive() == true));
    }

    [Fact]
    public void EquipmentAndPortalMessagesAreShownOnBothClients()
    {
        foreach (var client in _clients)
            client.Run(() => ScriptHost.GetLua()!.DoString("""
                function CsharpBridge.GetLanguage(key) return key == 'cancelShenYuanAgain' and '{0} stays' or key end
                function CsharpBridge.ShowNormalTip(text) told = text end
                function CsharpBridge.ShowDropEquip(id, name) told = told .. ', ' .. name .. ' has ' .. id end
                """));
        Send(FRAME_CUSTOM_TYPE.CancelShenYuan);
        Send(FRAME_CUSTOM_TYPE.SyncDropEquipToOthers, "12");
        string? name = _clients[0].Get(() => GetHero(1).PlayerData!.RoleName);
        AssertEqualOnBothClients($"{name} stays, {name} has 12", () => ScriptHost.GetLua()!.Read<string>(ScriptHost.GetLua()!.DoString("return told")));
    }

    [Fact]
    public void ServerBuffsAreReplacedUnlessUnique()
    {
        foreach (int plain in (int[])[2, 0])
        {
            var grants = new FrameSyncAddBuffNet
            {
                BuffList = { new BattleBuffInfo { AttachType = (int)ServerBuffAttachType.AllHero, BuffId = HasteBuffId, Count = plain } },
                UniBuffList = { new BattleBuffInfo { AttachType = (int)ServerBuffAttachType.AllHero, BuffId = BlessingBuffId, Count = 1, BuffUid = 7 } },
            };
            _session.Battle.AddServerCommand(new FrameSyncPackage { Id = FRAMESYNC_CMD_ID.SystemAddBuff, Body = grants.ToByteString() });
            _session.RunSteps(15, _clients);
            AssertEqualOnBothClients((plain, 1), () => (GetHero(1).BuffController.GetBuffCount(HasteBuffId),
                GetHero(0).BuffController.GetBuffCount(BlessingBuffId)));
        }
    }

    private static BattleHero GetHero(int seat) => BattlePlayerManager.Instance.GetPlayerBySeat(seat)!.Hero!;

    /// <summary>Sends a message from a client, or from the server if clients are not allowed to send it.</summary>
    private void Send(FRAME_CUSTOM_TYPE type, string args = "")
    {
        int number = (int)type;
        if (type is FRAME_CUSTOM_TYPE.Tb80BreakTower or FRAME_CUSTOM_TYPE.KillAllMonster)
            _session.Battle.AddServerCommand(new CustomMsgFrame { MsgType = type, Args = args }.ToPackage(0, 0));
        else
            _clients[type == FRAME_CUSTOM_TYPE.LuaAddFrame ? 0
                : 1].Run(() => FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = (FRAME_CUSTOM_TYPE)number, Args = args }));
        _session.RunSteps(15, _clients);
    }

    private void AssertEqualOnBothClients<T>(T expected, Func<T> getValue)
    {
        Assert.All(_clients, client => Assert.Equal(expected, client.Get(getValue)));
        Assert.All(_clients, client => Assert.Empty(client.Errors));
        Assert.Null(_session.Battle.Checksums.FirstMismatchedStep);
    }
}
