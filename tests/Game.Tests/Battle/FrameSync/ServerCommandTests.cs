using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Tests.Battle.FrameSync;

/// <summary>What custom messages and the server's buffs do to a running battle.</summary>
public class ServerCommandTests
{
    private const int Haste = 1002, Blessing = 1003, Poison = 1009;
    private const int Barkling = 1001, Elder = 1006, Warden = 1101;

    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Blade"] });

    [Theory]
    [InlineData("x:1|buff:1002", true, true, false)]
    [InlineData("x:1:9|bad,pandora,buff:x,buff:1002", true, true, false)]
    [InlineData("x:0:MONSTER|buff:1002", false, false, true)]
    [InlineData("nonsense=x:0:HERO|buff:1002=x:0:MONSTER|buff:1003", true, false, false)]
    [InlineData("x:0|buff:1002=x:2|buff:1002=x:1|buff:1002|=x:0:999|buff:1002", false, false, false)]
    public void ScriptsGrantBuffsToOneUnitOrAllHeroes(string args, bool first, bool second, bool monster)
    {
        var barkling = _arena.Monster(Barkling, 20);
        Custom(FRAME_CUSTOM_TYPE.LuaAddFrame, args.Replace("MONSTER", $"{barkling.GetEntityId()}").Replace("HERO", $"{_arena.Hero.GetEntityId()}"));
        Assert.Equal([first, second, monster], ((BattleActor[])[_arena.Hero, _arena.HeroAt(1), barkling]).Select(unit => Stacks(unit, Haste) > 0));
    }

    [Fact]
    public void OnlyTheFirstOfThosePresentGivesBuffsForTheScripts()
    {
        var hero = _arena.HeroAt(1);
        List<int> stacks = [];
        foreach (int seat in (int[])[1, 0])
        {
            Custom(FRAME_CUSTOM_TYPE.LuaAddFrame, "x:1|buff:1002", seat);
            stacks.Add(Stacks(hero, Haste));
        }
        _arena.Command(0, new PlayerLeaveFrame());
        Custom(FRAME_CUSTOM_TYPE.LuaAddFrame, "x:1|buff:1003", seat: 1);
        Assert.Equal([0, 1, 1], [.. stacks, Stacks(hero, Blessing)]);
    }

    [Fact]
    public void MessagesReachTheSendersHeroOrEveryMonster()
    {
        var (monster, heard) = (_arena.Monster(Barkling, 20), new List<string>());
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaTb80BreakTower, (_, args) => heard.Add($"tower {args.Length}"));
        foreach (var hero in _arena.Scene.GetAllHeros())
            hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaClickRemoveBear, (_, _) => heard.Add($"bear {hero.GetSeat()}"));

        Custom(FRAME_CUSTOM_TYPE.ClickRemoveBear, seat: 1);
        Custom(FRAME_CUSTOM_TYPE.Tb80BreakTower, "north");
        Custom(FRAME_CUSTOM_TYPE.AllMonsterAiEnable);
        Assert.Equal(["bear 1", "tower 1"], heard);
        Assert.True(monster.AIEnable);
    }

    [Fact]
    public void ASkillStickIsLetGoForItsSenderAlone()
    {
        var right = new JoyVec(1, 0);
        for (int seat = 0; seat < 2; seat++)
            _arena.Command(seat, new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.Drag, JoyDir = right });
        Custom(FRAME_CUSTOM_TYPE.StopSkillJoyMove, seat: 1);
        Assert.Equal((right, JoyVec.zero), (_arena.Hero.SkillJoyMoveDir, _arena.HeroAt(1).SkillJoyMoveDir));
    }

    [Fact]
    public void TheFarmingHealsEveryPlayersHeroWhoeverIsTheMainOne()
    {
        DataManager.GetContainer<BattleGlobalsConfig>().Global.towerClimbWinHpRate01 = 300;
        _arena.Scene.GetAllHeros().ForEach(hero => hero.Attr.SetHp(1));
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.All(_arena.Scene.GetAllHeros(), hero => Assert.Equal(1 + hero.Attr.GetMaxHp() * 3 / 10, hero.Attr.HP));

        int before = _arena.Hero.Attr.HP;
        ClientPlayer.BattleType = BATTLE_TYPE.PVP;
        Custom(FRAME_CUSTOM_TYPE.EnterTheEndlessFarming);
        Assert.Equal(before, _arena.Hero.Attr.HP);
    }

    [Fact]
    public void NoMessageFailsOnAnyText()
    {
        for (int type = -1; type <= 18; type++)
            foreach (string? args in (string?[])[null, "", "7", "7:20", "a:b", "99999999999:1", "|:=,"])
                Custom((FRAME_CUSTOM_TYPE)type, args);
        _arena.Steps(2);
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void APlainGrantReplacesTheLastOneOfEachGroup()
    {
        BattleActor[] units = [_arena.HeroAt(1), _arena.Monster(Warden, 20), _arena.Monster(Elder, 22), _arena.Monster(Barkling, 24)];
        static (int, int, int) Held(BattleActor unit) => (Stacks(unit, Poison), Stacks(unit, Haste), Stacks(unit, Blessing));
        Grant(new() { BuffList = { Buff(1, Poison), Buff(2, Haste, 3), Buff(3, Poison), Buff(4, Blessing), Buff(5, Haste) } });
        Assert.Equal([(1, 0, 0), (0, 3, 1), (1, 0, 1), (0, 0, 1)], units.Select(Held));

        Grant(new() { BuffList = { Buff(2, Haste), Buff(4, Poison, int.MaxValue) } });
        Assert.Equal([(0, 0, 0), (0, 1, 0), (0, 0, 0), (0, 0, 0)], units.Select(Held));
    }

    [Fact]
    public void WhatStacksIsStillThereHoweverOftenItIsGrantedAnew()
    {
        for (int i = 0; i < 4; i++)
        {
            Grant(new() { BuffList = { Buff(1, Poison, 2) } });
            var held = Assert.Single(_arena.Hero.BuffController.GetAllBuffs());
            Assert.Equal((Poison, true, 1), (held.configId, held.IsWorking, held.overlayNum));
        }
    }

    [Fact]
    public void AUniqueGrantReachesEachUnitOnceAlsoThoseWhoComeLater()
    {
        var early = _arena.Monster(Barkling, 20);
        for (int i = 0; i < 2; i++)
            Grant(new() { UniBuffList = { Buff(4, Haste, 2, uid: 7), Buff(4, Poison, uid: 7) } });
        BattleActor[] units = [early, _arena.Monster(Barkling, 22)];
        Assert.All(units, unit => Assert.Equal((2, 0), (Stacks(unit, Haste), Stacks(unit, Poison))));
    }

    [Fact]
    public void ACommandThatFailsCostsNeitherTheNextOneNorItsStep()
    {
        var monster = _arena.Monster(Barkling, 20);
        int time = BTimerManager.Instance.BTime;
        FrameSyncMgr.Instance.SendFrameCommand(new Failing());
        FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        _arena.Steps();
        Assert.Equal((true, time + Arena.Step), (monster.AIEnable, BTimerManager.Instance.BTime));
        Assert.Contains("on purpose", Assert.Single(_arena.Errors));
    }

    [Fact]
    public void AStepThatPausesIsTheLastOfItsFrame()
    {
        uint step = FrameSyncMgr.Instance.GetCurRunFrame;
        BTimerManager.Instance.AddLogicTimer("Pause", FFactor.one, BattleMain.Instance.Battle!.PauseBattle);
        BattleMain.Instance.Update(5 * Arena.Step);
        Assert.Equal(step + 1, FrameSyncMgr.Instance.GetCurRunFrame);
    }

    private static BattleBuffInfo Buff(int group, int id, int count = 1, long uid = 0) =>
        new() { AttachType = group, BuffId = id, Count = count, BuffUid = uid };

    private static int Stacks(BattleActor unit, int buffId) => unit.BuffController.GetBuffCount(buffId);

    private void Custom(FRAME_CUSTOM_TYPE type, string? args = "", int seat = 0) => _arena.Command(seat, new CustomMsgFrame { MsgType = type, Args = args });

    private void Grant(FrameSyncAddBuffNet grants)
    {
        var package = new FrameSyncPackage { Id = FRAMESYNC_CMD_ID.SystemAddBuff, Body = grants.ToByteString() };
        _arena.Command(0, FrameSyncDispatcher.Instance.CreateFrameSyncCmd(1, package)!);
        _arena.Steps();
    }

    private sealed class Failing : FrameSyncCmd
    {
        public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.MoveStop;

        public override void FireCommand() => throw new InvalidOperationException("on purpose");
    }
}
