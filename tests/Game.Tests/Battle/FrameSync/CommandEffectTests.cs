using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Tests.Battle.FrameSync;

/// <summary>Tests the effects of custom messages and server buffs in a running battle.</summary>
public class CommandEffectTests
{
    private const int HasteBuffId = 1002, BlessingBuffId = 1003, PoisonBuffId = 1009;
    private const int NormalMonsterId = 1001, EliteMonsterId = 1006, BossMonsterId = 1101;

    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Blade"] });

    [Theory]
    [InlineData("x:1|buff:1002", true, true, false)]
    [InlineData("x:1:9|bad,pandora,buff:x,buff:1002", true, true, false)]
    [InlineData("x:0:MONSTER|buff:1002", false, false, true)]
    [InlineData("nonsense=x:0:HERO|buff:1002=x:0:MONSTER|buff:1003", true, false, false)]
    [InlineData("x:0|buff:1002=x:2|buff:1002=x:1|buff:1002|=x:0:999|buff:1002", false, false, false)]
    public void BuffCommandAddsBuffsToOneUnitOrAllHeroes(string args, bool first, bool second, bool monster)
    {
        var barkling = _arena.CreateMonster(NormalMonsterId, 20);
        SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, args.Replace("MONSTER", $"{barkling.GetEntityId()}").Replace("HERO", $"{_arena.Hero.GetEntityId()}"));
        Assert.Equal([first, second, monster],
            ((BattleActor[])[_arena.Hero, _arena.GetHero(1), barkling]).Select(unit => GetBuffCount(unit, HasteBuffId) > 0));
    }

    /// <summary>The server sends no frames during a pause, so it must take effect at any time.</summary>
    [Theory]
    [InlineData(BATTLE_FLOW_TYPE.Battle)]
    [InlineData(BATTLE_FLOW_TYPE.Transition)]
    [InlineData(BATTLE_FLOW_TYPE.Talking)]
    public void ServerCanPauseBattleAtAnyTime(BATTLE_FLOW_TYPE flow)
    {
        var battle = BattleMain.Instance.Battle!;
        battle.SetBattleFlow(flow);
        new BattlePauseFrame { IsPaused = true }.PauseOrResumeBattle();
        Assert.Equal(BATTLE_FLOW_TYPE.Pause, battle.GetBattleFlow());
        new BattlePauseFrame().PauseOrResumeBattle();
        Assert.Equal(flow, battle.GetBattleFlow());
    }

    [Fact]
    public void OnlyFirstRemainingPlayerCanSendBuffCommands()
    {
        var hero = _arena.GetHero(1);
        List<int> stacks = [];
        foreach (int seat in (int[])[1, 0])
        {
            SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, "x:1|buff:1002", seat);
            stacks.Add(GetBuffCount(hero, HasteBuffId));
        }
        _arena.SendCommand(0, new PlayerLeaveFrame());
        SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, "x:1|buff:1003", seat: 1);
        Assert.Equal([0, 1, 1], [.. stacks, GetBuffCount(hero, BlessingBuffId)]);
    }

    /// <summary>The limit protects players from forged commands of other players.</summary>
    [Theory]
    [InlineData(false, 100)]
    [InlineData(true, 80)]
    public void NumberOfScriptsAddedAtOnceIsOnlyLimitedWithSeveralPlayers(bool hasSeveralPlayers, int expected)
    {
        const int scriptId = 5;
        if (!hasSeveralPlayers)
            _arena.SendCommand(1, new PlayerLeaveFrame());
        SendCustomMessage(FRAME_CUSTOM_TYPE.LuaAddFrame, $"x:0:{_arena.Hero.GetEntityId()}|{string.Join(',', Enumerable.Repeat("pandora:105", 100))}");
        Assert.Equal(expected, _arena.Hero.PandoraController.GetAllPandoraScripts().Count(script => script.ScriptId == scriptId));
    }

    [Fact]
    public void CustomMessageAffectsSenderOrAllMonsters()
    {
        var (monster, receivedEvents) = (_arena.CreateMonster(NormalMonsterId, 20), new List<string>());
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaTb80BreakTower, (_, args) => receivedEvents.Add($"tower {args.Length}"));
        foreach (var hero in _arena.Scene.GetAllHeros())
            hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaClickRemoveBear, (_, _) => receivedEvents.Add($"bear {hero.GetSeat()}"));

        SendCustomMessage(FRAME_CUSTOM_TYPE.ClickRemoveBear, seat: 1);
        SendCustomMessage(FRAME_CUSTOM_TYPE.Tb80BreakTower, "north");
        SendCustomMessage(FRAME_CUSTOM_TYPE.AllMonsterAiEnable);
        Assert.Equal(["bear 1", "tower 1"], receivedEvents);
        Assert.True(monster.AIEnable);
    }

    [Fact]
    public void SkillJoystickResetAffectsOnlySender()
    {
        var right = new JoyVec(1, 0);
        for (int seat = 0; seat < 2; seat++)
            _arena.SendCommand(seat, new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.Drag, JoyDir = right });
        SendCustomMessage(FRAME_CUSTOM_TYPE.StopSkillJoyMove, seat: 1);
        Assert.Equal((right, JoyVec.zero), (_arena.Hero.SkillJoyMoveDir, _arena.GetHero(1).SkillJoyMoveDir));
    }

    [Fact]
    public void AimingStickReleasedBeforePressIsExecutedStopsCursor()
    {
        var hero = _arena.Hero;
        hero.UpdateSkillJoyDir(1, new JoyVec(1, 0), 90);
        hero.UpdateSkillJoyDir(1, JoyVec.zero, 0);
        _arena.RunSteps(3);
        Assert.Equal(JoyVec.zero, hero.SkillJoyMoveDir);

        hero.UpdateSkillJoyDir(1, new JoyVec(1, 0), 90);
        _arena.RunSteps(3);
        Assert.Equal(new JoyVec(1, 0), hero.SkillJoyMoveDir);
    }

    [Fact]
    public void ContinuingEndlessBattleHealsAllHeroes()
    {
        DataManager.GetContainer<BattleGlobalsConfig>().Global.towerClimbWinHpRate01 = 300;
        _arena.Scene.GetAllHeros().ForEach(hero => hero.Attr.SetHp(1));
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.All(_arena.Scene.GetAllHeros(), hero => Assert.Equal(1 + hero.Attr.GetMaxHp() * 3 / 10, hero.Attr.HP));

        int before = _arena.Hero.Attr.HP;
        ClientPlayer.BattleType = BATTLE_TYPE.PVP;
        SendCustomMessage(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.Equal(before, _arena.Hero.Attr.HP);
    }

    [Fact]
    public void MalformedCustomMessageCausesNoError()
    {
        for (int type = -1; type <= 18; type++)
            foreach (string? args in (string?[])[null, "", "7", "7:20", "a:b", "99999999999:1", "|:=,"])
                SendCustomMessage((FRAME_CUSTOM_TYPE)type, args);
        _arena.RunSteps(2);
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void ServerBuffsReplaceAllPreviousServerBuffs()
    {
        BattleActor[] units = [_arena.GetHero(1), _arena.CreateMonster(BossMonsterId, 20), _arena.CreateMonster(EliteMonsterId, 22),
            _arena.CreateMonster(NormalMonsterId, 24)];
        static (int, int, int) GetBuffCounts(BattleActor unit) =>
            (GetBuffCount(unit, PoisonBuffId), GetBuffCount(unit, HasteBuffId), GetBuffCount(unit, BlessingBuffId));
        SendServerBuffs(new()
        {
            BuffList = { CreateBuffInfo(1, PoisonBuffId), CreateBuffInfo(2, HasteBuffId, 3), CreateBuffInfo(3, PoisonBuffId),
            CreateBuffInfo(4, BlessingBuffId), CreateBuffInfo(5, HasteBuffId) }
        });
        Assert.Equal([(1, 0, 0), (0, 3, 1), (1, 0, 1), (0, 0, 1)], units.Select(GetBuffCounts));

        SendServerBuffs(new() { BuffList = { CreateBuffInfo(2, HasteBuffId), CreateBuffInfo(4, PoisonBuffId, int.MaxValue) } });
        Assert.Equal([(0, 0, 0), (0, 1, 0), (0, 0, 0), (0, 0, 0)], units.Select(GetBuffCounts));

        foreach (int group in (int[])[4, 2]) // first all monsters, then only bosses
            SendServerBuffs(new() { BuffList = { CreateBuffInfo(group, PoisonBuffId) } });
        Assert.Equal([(0, 0, 0), (1, 0, 0), (0, 0, 0), (0, 0, 0)], units.Select(GetBuffCounts));
    }

    [Fact]
    public void RepeatedServerBuffKeepsStackCount()
    {
        for (int i = 0; i < 4; i++)
        {
            SendServerBuffs(new() { BuffList = { CreateBuffInfo(1, PoisonBuffId, 2) } });
            var held = Assert.Single(_arena.Hero.BuffController.GetAllBuffs());
            Assert.Equal((PoisonBuffId, true, 1), (held.configId, held.IsActive, held.overlayNum));
        }
    }

    [Fact]
    public void UniqueServerBuffIsAddedOncePerUnit()
    {
        var early = _arena.CreateMonster(NormalMonsterId, 20);
        for (int i = 0; i < 2; i++)
            SendServerBuffs(new() { UniBuffList = { CreateBuffInfo(4, HasteBuffId, 2, uid: 7), CreateBuffInfo(4, PoisonBuffId, uid: 7) } });
        BattleActor[] units = [early, _arena.CreateMonster(NormalMonsterId, 22)];
        Assert.All(units, unit => Assert.Equal((2, 0), (GetBuffCount(unit, HasteBuffId), GetBuffCount(unit, PoisonBuffId))));
    }

    [Fact]
    public void FailingCommandDoesNotStopLogicStep()
    {
        var monster = _arena.CreateMonster(NormalMonsterId, 20);
        int time = BTimerManager.Instance.BTime;
        FrameSyncMgr.Instance.SendFrameCommand(new FailingCommand());
        FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        _arena.RunSteps();
        Assert.Equal((true, time + Arena.StepMs), (monster.AIEnable, BTimerManager.Instance.BTime));
        Assert.Contains("on purpose", Assert.Single(_arena.Errors));
    }

    [Fact]
    public void PauseSkipsRemainingStepsOfUpdate()
    {
        uint step = FrameSyncMgr.Instance.GetCurRunFrame;
        BTimerManager.Instance.AddLogicTimer("Pause", FFactor.one, BattleMain.Instance.Battle!.PauseBattle);
        BattleMain.Instance.Update(5 * Arena.StepMs);
        Assert.Equal(step + 1, FrameSyncMgr.Instance.GetCurRunFrame);
    }

    private static BattleBuffInfo CreateBuffInfo(int group, int id, int count = 1, long uid = 0) =>
        new() { AttachType = group, BuffId = id, Count = count, BuffUid = uid };

    private static int GetBuffCount(BattleActor unit, int buffId) => unit.BuffController.GetBuffCount(buffId);

    private void SendCustomMessage(FRAME_CUSTOM_TYPE type, string? args = "", int seat = 0) =>
        _arena.SendCommand(seat, new CustomMsgFrame { MsgType = type, Args = args });

    private void SendServerBuffs(FrameSyncAddBuffNet grants)
    {
        var package = new FrameSyncPackage { Id = FRAMESYNC_CMD_ID.SystemAddBuff, Body = grants.ToByteString() };
        _arena.SendCommand(0, FrameSyncDispatcher.Instance.CreateFrameSyncCmd(1, package)!);
        _arena.RunSteps();
    }

    private sealed class FailingCommand : FrameSyncCmd
    {
        public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.MoveStop;

        public override void FireCommand() => throw new InvalidOperationException("on purpose");
    }
}
