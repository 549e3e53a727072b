using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Custom messages and the server's buffs, all the way from their sender to two clients.</summary>
public sealed class MessageTests : IDisposable
{
    private const int Haste = 1002, Blessing = 1003;

    private readonly Party _party = new();
    private readonly Client[] _both;

    public MessageTests()
    {
        _both = [_party.Join(), _party.Join()];
        _both[1].TurnsPerFrame = 2;
        _party.Start("CausewayDuo", _both);
        foreach (var client in _both)
            client.Walk(1, 0);
        _party.Until(() => _both.All(client => client.Ask(() => BattleMain.Instance.BattleScene!.GetAllMonster().Count > 0)));
        foreach (var client in _both)
            client.Walk(0, 0);
        _party.Steps(30, _both);
    }

    private static BattleScene Scene => BattleMain.Instance.BattleScene!;
    private static ScriptHost Scripts => (ScriptHost)ApplicationHost.Instance!;

    public void Dispose() => _party.Dispose();

    [Fact]
    public void EveryCustomMessageLeavesBothInStep()
    {
        foreach (var type in Enum.GetValues<FRAME_CUSTOM_TYPE>())
            Send(type, type == FRAME_CUSTOM_TYPE.LuaAddFrame ? $"x:1|buff:{Haste}" : "7:20");
        BothSee(true, () => Scene.GetAllHeros().TrueForAll(hero => hero.BuffController.GetBuffCount(Haste) == 1));
    }

    [Fact]
    public void AgentsAreSwitchedAndMonstersKilledOnBoth()
    {
        Send(FRAME_CUSTOM_TYPE.AllMonsterAiDisable);
        BothSee(false, () => Scene.GetAllMonster().Exists(monster => monster.AIEnable));
        Send(FRAME_CUSTOM_TYPE.AllMonsterAiEnable);
        BothSee(true, () => Scene.GetAllMonster().Exists(monster => monster.AIEnable));

        foreach (bool isOn in (bool[])[true, false])
        {
            Send(isOn ? FRAME_CUSTOM_TYPE.HeroAIEnable : FRAME_CUSTOM_TYPE.HeroAIDisable);
            BothSee((false, isOn), () => (HeroAt(0).AIEnable, HeroAt(1).AIEnable));
        }

        int[] living = _both[0].Ask(() => Scene.GetAllMonster().Where(monster => monster.IsAlive()).Select(monster => monster.GetEntityId()).ToArray());
        Assert.NotEmpty(living);
        Send(FRAME_CUSTOM_TYPE.KillAllMonster);
        BothSee(false, () => living.Any(id => Scene.GetUnit<BattleMonster>(id)?.IsAlive() == true));
    }

    [Fact]
    public void BothAreToldWhoFoundEquipmentAndWhoCalledOffThePortal()
    {
        foreach (var client in _both)
            client.Do(() => Scripts.GetLua()!.DoString("""
                function CsharpBridge.GetLanguage(key) return key == 'cancelShenYuanAgain' and '{0} stays' or key end
                function CsharpBridge.ShowNormalTip(text) told = text end
                function CsharpBridge.ShowDropEquip(id, name) told = told .. ', ' .. name .. ' has ' .. id end
                """));
        Send(FRAME_CUSTOM_TYPE.CancelShenYuan);
        Send(FRAME_CUSTOM_TYPE.SyncDropEquipToOthers, "12");
        string? name = _both[0].Ask(() => HeroAt(1).PlayerData!.RoleName);
        BothSee($"{name} stays, {name} has 12", () => Scripts.GetLua()!.Read<string>(Scripts.GetLua()!.DoString("return told")));
    }

    [Fact]
    public void APlainGrantIsReplacedAndAUniqueOneGivenOnceOnBoth()
    {
        foreach (int plain in (int[])[2, 0])
        {
            var grants = new FrameSyncAddBuffNet
            {
                BuffList = { new BattleBuffInfo { AttachType = (int)ServerBuffAttachType.AllHero, BuffId = Haste, Count = plain } },
                UniBuffList = { new BattleBuffInfo { AttachType = (int)ServerBuffAttachType.AllHero, BuffId = Blessing, Count = 1, BuffUid = 7 } },
            };
            _party.Battle.Relay(new FrameSyncPackage { Id = FRAMESYNC_CMD_ID.SystemAddBuff, Body = grants.ToByteString() });
            _party.Steps(15, _both);
            BothSee((plain, 1), () => (HeroAt(1).BuffController.GetBuffCount(Haste), HeroAt(0).BuffController.GetBuffCount(Blessing)));
        }
    }

    private static BattleHero HeroAt(int seat) => BattlePlayerManager.Instance.GetPlayerBySeat(seat)!.Hero!;

    /// <summary>From the second player, or from the first or the server where only that may say it.</summary>
    private void Send(FRAME_CUSTOM_TYPE type, string args = "")
    {
        int number = (int)type;
        if (type is FRAME_CUSTOM_TYPE.Tb80BreakTower or FRAME_CUSTOM_TYPE.KillAllMonster)
            _party.Battle.Relay(new CustomMsgFrame { MsgType = type, Args = args }.ToPackage(0, 0));
        else
            _both[type == FRAME_CUSTOM_TYPE.LuaAddFrame ? 0 : 1].Do(() => FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = (FRAME_CUSTOM_TYPE)number, Args = args }));
        _party.Steps(15, _both);
    }

    private void BothSee<T>(T expected, Func<T> question)
    {
        Assert.All(_both, client => Assert.Equal(expected, client.Ask(question)));
        Assert.All(_both, client => Assert.Empty(client.Errors));
        Assert.Null(_party.Battle.Checksums.FirstDifference);
    }
}
