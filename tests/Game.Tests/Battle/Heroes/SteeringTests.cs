using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>What becomes of a hero's run when something takes control away, while its player holds the stick or a key.</summary>
public class SteeringTests
{
    private const int Next = 2;

    private readonly Arena _arena = new(new ArenaSetup
    {
        Server = battle => battle.LevelInfo.RoomInfos.Add(
            new BattleRoomInfo { RoomId = Next, SceneInfo = new() { SceneConfig = "Arena", NormalList = { new BattlePhaseInfo() } } }),
        Files = new MemorySource
        {
            ["Config/LevelRoom/Arena.json"] = """{ "Rooms": [{ "GlobalId": 1, "RightDestGlobalId": 2 }, { "GlobalId": 2, "Pos": [100, 0, 0] }] }""",
        },
    });

    private BattleHero Hero => _arena.Hero;
    private bool Runs => Hero.GetCurActionStateId() == ACTION_STATE.Run;

    /// <summary>How often this client has told the hero to run or to stop, or its agent to leave.</summary>
    private static int Orders => FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package)
        .Count(command => command.Id is FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.MoveStop or FRAMESYNC_CMD_ID.SendCustomMsg);

    [Theory]
    [InlineData(BUFF_TYPE.Stun)]
    [InlineData(BUFF_TYPE.Stone)]
    [InlineData(BUFF_TYPE.Frozen)]
    [InlineData(BUFF_TYPE.Sleep)]
    [InlineData(BUFF_TYPE.Constraint)]
    public void WhoHoldsTheStickRunsOnAfterABuff(BUFF_TYPE type) => AssertRunsOn(() => AddBuff(type));

    [Fact]
    public void WhoHoldsTheStickRunsOnAfterAGrab() => AssertRunsOn(
        () => Hero.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], true),
        () => Hero.ActionStateController.EnterState(ACTION_STATE.Idle, [], true));

    [Fact]
    public void WhoHoldsTheStickRunsOnAfterAThrow() => AssertRunsOn(() => Punch.Launch(1, 5000).Strike(Punch.Dummy(_arena, 20), Hero));

    [Fact]
    public void WhoHoldsTheStickRunsOnAfterADeath() => AssertRunsOn(() => Hero.ForceKill(), () => Hero.Rebirth());

    [Fact]
    public void WhoHoldsTheStickRunsOnWhenTheAgentHasFought() => AssertRunsOn(() => Hero.OnAIToggleCommand(true), () => Hero.OnAIToggleCommand(false));

    [Fact]
    public void WhoHoldsTheStickRunsOnBeyondADoor()
    {
        AssertRunsOn(() => BattleMain.Instance.BattleLevel!.SetCurScene(Next));
        Assert.Equal(Next, _arena.Scene.ID);
    }

    [Fact]
    public void AFreeHeroRunsWhereTheStickPointsWhateverHasTurnedOrStoppedHim()
    {
        var hero = Hero;
        (Action What, int Side)[] cases =
        [
            (hero.ChangeFaceDirection, 1),
            (() => hero.ActionStateController.EnterState(ACTION_STATE.Walk, [], true), 1),
            (() => hero.SetMovePositive(false), -1),
            (() => hero.SetMovePositive(true), 1),
            (LiftAndDrop, 1),
        ];
        Point(1);
        _arena.Steps(5);
        foreach (var (what, side) in cases)
        {
            what();
            _arena.Steps(3);
            int x = hero.GetPosition().x, orders = Orders;
            _arena.Steps(10);
            Assert.Equal((true, side, side, orders), (Runs, hero.GetFaceDirection(), Math.Sign(hero.GetPosition().x - x), Orders));
        }

        void LiftAndDrop()
        {
            hero.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], true);
            hero.ForceSetPosition(hero.GetPosition() + new FVector3(0, 1500, 0), false);
            hero.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
            Assert.True(_arena.StepsUntil(() => !hero.IsAboveBirthY()));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoMovesTheStickTakesTheHeroFromItsAgent(bool isInACast)
    {
        Point(1);
        _arena.Steps(3);
        BattleManager.Instance.SetAutoFight(true);
        _arena.Steps(10);
        Assert.True(Hero.AIEnable, "a stick that was only held is no news");

        if (isInACast)
            Punch.Dummy(_arena, 12);
        Assert.True(!isInACast || _arena.StepsUntil(() => !Hero.StateController.CanMove() && !Hero.StateController.CanChangeDirection()));
        Point(-1);
        Assert.True(_arena.StepsUntil(() => Runs && Hero.GetFaceDirection() == -1, 60));
        _arena.Steps(40);
        Assert.Equal((true, -1, false), (Runs, Hero.GetFaceDirection(), Hero.AIEnable));
    }

    [Fact]
    public void WhatThePlayerDidLastCountsForOneWhoWasStunnedMeanwhile()
    {
        BattleManager.Instance.SetAutoFight(true);
        _arena.Steps(2);
        Point(1);
        _arena.Steps(5);
        Point(0);
        _arena.Steps(2);
        Assert.False(Hero.AIEnable);

        SetStunned(true);
        Point(-1);
        int orders = Orders;
        _arena.Steps(50);
        Assert.Equal(orders, Orders);
        _arena.Steps(50); // the agent takes a hero back that has stood for so long
        SetStunned(false);
        _arena.Steps(10);
        Assert.Equal((true, -1, false), (Runs, Hero.GetFaceDirection(), Hero.AIEnable));

        SetStunned(true);
        Point(1);
        _arena.Steps(5);
        SetStunned(false);
        BattleManager.Instance.SetAutoFight(false); // the button turns it off first
        BattleManager.Instance.SetAutoFight(true);
        _arena.Steps(10);
        Assert.True(Hero.AIEnable);

        void SetStunned(bool isStunned)
        {
            Hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, !isStunned);
            Hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, !isStunned);
        }
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void WhatThePlayerDidLastCountsAlsoWhileTheFightStandsStill(bool isSwitchLast, bool isRepeated)
    {
        BattleManager.Instance.SetTalk(true);
        _arena.Steps(2);
        Action[] deeds = [() => BattleManager.Instance.SetAutoFight(true), () => Point(1)];
        foreach (var deed in isSwitchLast ? deeds.Reverse() : deeds)
            deed();
        BattleManager.Instance.SetTalk(false);
        if (isRepeated)
            BattleManager.Instance.SetAutoFight(true); // by the views, as soon as a dialogue is over
        _arena.Steps(10);
        Assert.Equal((true, isSwitchLast), (Hero.AIToggle, Hero.AIEnable));
    }

    [Fact]
    public void AutoTurnedOffAndOnAgainInATalkGivesTheHeroBackToItsAgent()
    {
        BattleManager.Instance.SetAutoFight(true);
        _arena.Steps(2);
        Point(1);
        _arena.Steps(5);
        BattleManager.Instance.SetTalk(true);
        _arena.Steps(2);
        BattleManager.Instance.SetAutoFight(false);
        BattleManager.Instance.SetAutoFight(true);
        BattleManager.Instance.SetTalk(false);
        _arena.Steps(10);
        Assert.True(Hero.AIEnable);
    }

    [Fact]
    public void APlainBlowTakesNoCommandAndNoDirection()
    {
        Point(1);
        _arena.Steps(5);
        new Punch(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 300)) { TurnsTarget = true }.Strike(Punch.Dummy(_arena, 2), Hero);
        Assert.Equal((ACTION_STATE.Hurt, -1), (Hero.GetCurActionStateId(), Hero.GetFaceDirection()));
        Assert.True(_arena.StepsUntil(() => Runs));
        _arena.Steps(5);
        Assert.Equal((1, 1), (Hero.GetFaceDirection(), Orders));
    }

    [Fact]
    public void AHeldStickBreaksNoCast()
    {
        Point(1);
        _arena.Steps(5);
        _arena.Command(0, new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.Press });
        _arena.Steps();
        Hero.StopMove(); // as a skill may do that allows only some directions
        Assert.True(_arena.StepsUntil(() => !Hero.SkillController.IsInSkillAction()));
        Assert.Equal((false, 1), (Runs, Orders));
        _arena.Steps(2);
        Assert.Equal((true, 2), (Runs, Orders));
    }

    [Fact]
    public void AKeyThatIsLetGoEndsTheRunWhateverHappensMeanwhile()
    {
        (Action Lose, Action Regain)[] losses =
        [
            (FallAndRunOn, () => { }),
            (() => Hero.ForceKill(), () => Hero.Rebirth()),
            (() => InputManager.Instance.Active = false, () => InputManager.Instance.Active = true),
        ];
        foreach (var (lose, regain) in losses)
        {
            Press(InputStatus.Down);
            _arena.Steps(3);
            int orders = Orders;
            Press(InputStatus.LongPress);
            _arena.Steps();
            Assert.Equal((true, -1, orders), (Runs, Hero.GetFaceDirection(), Orders));
            lose();
            Press(InputStatus.Up);
            _arena.Steps();
            regain();
            for (int i = 0; i < 50; i++)
            {
                _arena.Steps();
                Assert.False(Runs);
            }
        }

        static void Press(InputStatus status) => InputManager.Instance.DoBattleInputCmd(InputCmd.Left, status, 0);

        void FallAndRunOn()
        {
            Hero.ActionStateController.EnterState(ACTION_STATE.Fall, [], true);
            Assert.True(_arena.StepsUntil(() => Runs));
        }
    }

    [Theory]
    [InlineData(false, ACTION_STATE.Run)]
    [InlineData(true, ACTION_STATE.Idle)]
    public void WhoCannotMoveStandsAndThenDoesWhatItWasToldLast(bool isToldToStop, ACTION_STATE then)
    {
        var monster = Punch.Dummy(_arena, 15);
        monster.Move(new FFactor(90), true, false);
        _arena.Steps();
        Assert.Equal(ACTION_STATE.Run, monster.GetCurActionStateId());

        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        _arena.Steps();
        Assert.Equal(ACTION_STATE.Idle, monster.GetCurActionStateId());
        monster.Move(new FFactor(90), true, false);
        if (isToldToStop)
            monster.StopMove();
        _arena.Steps(3);
        Assert.Equal(ACTION_STATE.Idle, monster.GetCurActionStateId());
        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        _arena.Steps();
        Assert.Equal(then, monster.GetCurActionStateId());
    }

    private static void Point(int side) => BattleManager.Instance.ActorMove(new Vec2(side, 0));

    private void AddBuff(BUFF_TYPE type) =>
        Assert.NotEqual(0, BuffControl.TryAddBuff(1000 + (int)type, 0, 0, Hero, Hero, false, null)); // the sample numbers its buffs so

    /// <summary>It takes one command, and none while the hero cannot run.</summary>
    private void AssertRunsOn(Action lose, Action? regain = null)
    {
        Point(1);
        _arena.Steps(5);
        Assert.Equal((true, 1), (Runs, Orders));

        lose();
        Assert.True(_arena.StepsUntil(() => !Runs, 40), "runs on the spot");
        _arena.Steps(5);
        Assert.Equal((false, 1), (Runs, Orders));
        regain?.Invoke();
        Assert.True(_arena.StepsUntil(() => Runs), "stands still");
        _arena.Steps(10);
        Assert.Equal((true, 1, 2), (Runs, Hero.GetFaceDirection(), Orders));
    }
}
