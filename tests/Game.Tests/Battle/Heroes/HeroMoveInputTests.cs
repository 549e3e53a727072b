/*
 * Gives the local hero stick or key input, takes away its ability to run and checks that the input
 * held or made last takes effect when the hero is free again. SetStickDirection feeds the stick
 * and InputManager the keys, while the commands that the client sends in response are counted from
 * the server frame list. That count grows over the whole test, so a test compares it with an
 * earlier reading or with the total since the arena began. AssertRunningResumes holds the sequence
 * shared by most interruptions, and the remaining tests cover auto-battle, dialogue, skills and a
 * monster that cannot move.
 */
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests how held movement input is handled after the hero is interrupted.</summary>
public class HeroMoveInputTests
{
    /// <summary>
    /// The room file below writes this id out as 2, both as the neighbour of room 1 and as a room
    /// of its own, so the two have to change together.
    /// </summary>
    private const int NextRoomId = 2;

    private readonly Arena _arena = new(new ArenaSetup
    {
        ModifyBattleInfo = battle => battle.LevelInfo.RoomInfos.Add(
            new BattleRoomInfo { RoomId = NextRoomId, SceneInfo = new() { SceneConfig = "Arena", NormalList = { new BattlePhaseInfo() } } }),
        Files = new MemorySource
        {
            ["Config/LevelRoom/Arena.json"] = """{ "Rooms": [{ "GlobalId": 1, "RightDestGlobalId": 2 }, { "GlobalId": 2, "Pos": [100, 0, 0] }] }""",
        },
    });

    private BattleHero Hero => _arena.Hero;
    private bool IsRunning => Hero.GetCurActionStateId() == ACTION_STATE.Run;

    /// <summary>Number of movement commands and custom messages that the local client has sent.</summary>
    private static int SentMoveAndCustomMessageCount => FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package)
        .Count(command => command.Id is FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.MoveStop or FRAMESYNC_CMD_ID.SendCustomMsg);

    [Theory]
    [InlineData(BUFF_TYPE.Stun)]
    [InlineData(BUFF_TYPE.Stone)]
    [InlineData(BUFF_TYPE.Frozen)]
    [InlineData(BUFF_TYPE.Sleep)]
    [InlineData(BUFF_TYPE.Constraint)]
    public void HeroResumesRunningAfterCrowdControlEnds(BUFF_TYPE type) => AssertRunningResumes(() => AddBuff(type));

    /// <summary>
    /// A grab does not end by itself here, so the second action forces the hero back to Idle.
    /// </summary>
    [Fact]
    public void HeroResumesRunningAfterGrabEnds() => AssertRunningResumes(
        () => Hero.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], true),
        () => Hero.ActionStateController.EnterState(ACTION_STATE.Idle, [], true));

    /// <summary>
    /// There is no action to end the launch: the hero has to land and recover within the default
    /// step limit.
    /// </summary>
    [Fact]
    public void HeroResumesRunningAfterBeingLaunched() =>
        AssertRunningResumes(() => TestHit.CreateLaunchHit(1, 5000).Apply(TestHit.CreateDummy(_arena, 20), Hero));

    [Fact]
    public void HeroResumesRunningAfterRevival() => AssertRunningResumes(() => Hero.ForceKill(), () => Hero.Rebirth());

    /// <summary>
    /// The stick stays held while the AI has control, so the hero has to stop for the AI and run
    /// again when it is switched off.
    /// </summary>
    [Fact]
    public void HeroResumesRunningAfterAutoFightEnds() => AssertRunningResumes(() => Hero.OnAIToggleCommand(true), () => Hero.OnAIToggleCommand(false));

    [Fact]
    public void HeroResumesRunningAfterRoomChange()
    {
        AssertRunningResumes(() => BattleMain.Instance.BattleLevel!.SetCurScene(NextRoomId));
        // The running check says nothing about where the hero is, so the room is confirmed
        // separately.
        Assert.Equal(NextRoomId, _arena.Scene.ID);
    }

    /// <summary>
    /// Each case pairs an interference with the direction in which the hero has to run afterwards,
    /// while the stick stays at 1 throughout. The order matters: SetMovePositive(false) turns the
    /// run to -1, and the next case has to undo that before GrabAndDrop expects 1 again.
    /// </summary>
    [Fact]
    public void HeldStickSetsRunDirectionAfterInterruption()
    {
        var hero = Hero;
        (Action What, int Side)[] cases =
        [
            (hero.ChangeFaceDirection, 1),
            (() => hero.ActionStateController.EnterState(ACTION_STATE.Walk, [], true), 1),
            (() => hero.SetMovePositive(false), -1),
            (() => hero.SetMovePositive(true), 1),
            (GrabAndDrop, 1),
        ];
        SetStickDirection(1);
        _arena.RunSteps(5);
        foreach (var (action, side) in cases)
        {
            action();
            _arena.RunSteps(3);
            // The readings are taken after three steps of settling. From then on the hero has to
            // cover ground on the expected side without a further command.
            int x = hero.GetPosition().x, previousCommandCount = SentMoveAndCustomMessageCount;
            _arena.RunSteps(10);
            Assert.Equal((true, side, side, previousCommandCount),
                (IsRunning, hero.GetFaceDirection(), Math.Sign(hero.GetPosition().x - x), SentMoveAndCustomMessageCount));
        }

        void GrabAndDrop()
        {
            hero.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], true);
            // Lifting the hero by 1500 leaves it in the air when the grab ends, so it has to fall
            // before it can run. The wait below ends once it is back at its birth height.
            hero.ForceSetPosition(hero.GetPosition() + new FVector3(0, 1500, 0), false);
            hero.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
            Assert.True(_arena.RunStepsUntil(() => !hero.IsAboveBirthY()));
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MovingStickSuspendsAutoFight(bool isCasting)
    {
        // The stick is already held when auto-battle starts. A held stick leaves the AI enabled,
        // and it takes a change of direction to suspend it.
        SetStickDirection(1);
        _arena.RunSteps(3);
        BattleManager.Instance.SetAutoFight(true);
        _arena.RunSteps(10);
        Assert.True(Hero.AIEnable, "a stick that is only held must not disable the agent");

        if (isCasting)
            TestHit.CreateDummy(_arena, 12);
        // In the casting row this waits for a moment when the AI's skill blocks both moving and
        // turning, so the new direction arrives while the hero cannot obey it. The other row
        // passes without a step.
        Assert.True(!isCasting || _arena.RunStepsUntil(() => !Hero.StateController.CanMove() && !Hero.StateController.CanChangeDirection()));
        SetStickDirection(-1);
        Assert.True(_arena.RunStepsUntil(() => IsRunning && Hero.GetFaceDirection() == -1, 60));
        // Forty further steps show that the AI does not take the hero back while the stick is
        // held.
        _arena.RunSteps(40);
        Assert.Equal((true, -1, false), (IsRunning, Hero.GetFaceDirection(), Hero.AIEnable));
    }

    [Fact]
    public void LastPlayerInputIsAppliedAfterStunEnds()
    {
        BattleManager.Instance.SetAutoFight(true);
        _arena.RunSteps(2);
        SetStickDirection(1);
        _arena.RunSteps(5);
        // Letting go of the stick does not hand the hero back to the AI straight away, as the
        // check below shows.
        SetStickDirection(0);
        _arena.RunSteps(2);
        Assert.False(Hero.AIEnable);

        SetStunned(true);
        SetStickDirection(-1);
        // The count is read after the stick has moved, so the 50 steps that follow must not
        // produce a single command while the hero is unable to move.
        int previousCommandCount = SentMoveAndCustomMessageCount;
        _arena.RunSteps(50);
        Assert.Equal(previousCommandCount, SentMoveAndCustomMessageCount);
        _arena.RunSteps(50); // after this time, the AI takes over an idle hero
        SetStunned(false);
        _arena.RunSteps(10);
        Assert.Equal((true, -1, false), (IsRunning, Hero.GetFaceDirection(), Hero.AIEnable));

        SetStunned(true);
        SetStickDirection(1);
        _arena.RunSteps(5);
        SetStunned(false);
        // No step runs between the end of the stun and these two calls, so the stick input is
        // still pending when the button is pressed. The button came last and has to win.
        BattleManager.Instance.SetAutoFight(false); // the button turns off auto-battle first
        BattleManager.Instance.SetAutoFight(true);
        _arena.RunSteps(10);
        Assert.True(Hero.AIEnable);

        // Switches the two abilities directly, so the stun has no duration and lasts until the
        // call with false.
        void SetStunned(bool isStunned)
        {
            Hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, !isStunned);
            Hero.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.ChangeDirection, !isStunned);
        }
    }

    /// <summary>
    /// AIToggle has to be on in all rows, while AIEnable depends on which input came last. The
    /// third row shows that switching on what is already on does not count as a new input and
    /// leaves the stick in charge.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(false, true)]
    public void LastPlayerInputIsAppliedAfterDialogue(bool isSwitchLast, bool isRepeated)
    {
        BattleManager.Instance.SetTalk(true);
        _arena.RunSteps(2);
        Action[] inputs = [() => BattleManager.Instance.SetAutoFight(true), () => SetStickDirection(1)];
        // The list has the switch first and the stick second, so reversing it makes the switch the
        // last input.
        foreach (var input in isSwitchLast ? inputs.Reverse() : inputs)
            input();
        BattleManager.Instance.SetTalk(false);
        if (isRepeated)
            BattleManager.Instance.SetAutoFight(true); // the UI does this after every dialogue
        _arena.RunSteps(10);
        Assert.Equal((true, isSwitchLast), (Hero.AIToggle, Hero.AIEnable));
    }

    [Fact]
    public void AutoFightCanBeRestartedDuringDialogue()
    {
        BattleManager.Instance.SetAutoFight(true);
        _arena.RunSteps(2);
        SetStickDirection(1);
        _arena.RunSteps(5);
        BattleManager.Instance.SetTalk(true);
        _arena.RunSteps(2);
        // Going off and on again is a real change, so it outranks the stick, although the stick is
        // still held when the dialogue ends.
        BattleManager.Instance.SetAutoFight(false);
        BattleManager.Instance.SetAutoFight(true);
        BattleManager.Instance.SetTalk(false);
        _arena.RunSteps(10);
        Assert.True(Hero.AIEnable);
    }

    [Fact]
    public void HeroResumesRunningAfterHit()
    {
        SetStickDirection(1);
        _arena.RunSteps(5);
        // The hero has run past the attacker, so being turned towards it makes it face -1, against
        // the stick. This lets the later check prove that the direction is restored too.
        new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 300)) { TurnTargetTowardsAttacker = true }.Apply(TestHit.CreateDummy(_arena, 2), Hero);
        Assert.Equal((ACTION_STATE.Hurt, -1), (Hero.GetCurActionStateId(), Hero.GetFaceDirection()));
        Assert.True(_arena.RunStepsUntil(() => IsRunning));
        _arena.RunSteps(5);
        // A hit costs no second command: the one sent at the start stays in force, unlike in
        // AssertRunningResumes, where the total has to reach 2.
        Assert.Equal((1, 1), (Hero.GetFaceDirection(), SentMoveAndCustomMessageCount));
    }

    [Fact]
    public void HeldStickDoesNotInterruptSkill()
    {
        SetStickDirection(1);
        _arena.RunSteps(5);
        _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.Press });
        _arena.RunSteps();
        // Stopping the move discards the running command, so the hero needs a new one after the
        // skill. The client has to hold it back until the skill is over, which is why the count
        // stays at 1 first and then becomes 2.
        Hero.StopMove(); // some skills do this to restrict the movement
        Assert.True(_arena.RunStepsUntil(() => !Hero.SkillController.IsInSkillAction()));
        Assert.Equal((false, 1), (IsRunning, SentMoveAndCustomMessageCount));
        _arena.RunSteps(2);
        Assert.Equal((true, 2), (IsRunning, SentMoveAndCustomMessageCount));
    }

    [Fact]
    public void ReleasingMoveKeyDuringInterruptionStopsHero()
    {
        (Action Lose, Action Regain)[] interruptions =
        [
            (FallAndRunOn, () => { }),
            (() => Hero.ForceKill(), () => Hero.Rebirth()),
            (() => InputManager.Instance.Active = false, () => InputManager.Instance.Active = true),
        ];
        // Every pass ends with the hero standing and the key up, so the next interruption starts
        // from the same situation.
        foreach (var (interrupt, resume) in interruptions)
        {
            Press(InputStatus.Down);
            _arena.RunSteps(3);
            int previousCommandCount = SentMoveAndCustomMessageCount;
            // A key that is reported as held must not send the command again.
            Press(InputStatus.LongPress);
            _arena.RunSteps();
            Assert.Equal((true, -1, previousCommandCount), (IsRunning, Hero.GetFaceDirection(), SentMoveAndCustomMessageCount));
            interrupt();
            // The key goes up while the hero is dead or the input is inactive. In the falling case
            // the hero already runs again by now, so that row checks a release after the landing.
            Press(InputStatus.Up);
            _arena.RunSteps();
            resume();
            // Checking after each of the 50 steps also catches a hero that starts to run briefly
            // and stops again.
            for (int i = 0; i < 50; i++)
            {
                _arena.RunSteps();
                Assert.False(IsRunning);
            }
        }

        static void Press(InputStatus status) => InputManager.Instance.DoBattleInputCmd(InputCmd.Left, status, 0);

        void FallAndRunOn()
        {
            Hero.ActionStateController.EnterState(ACTION_STATE.Fall, [], true);
            Assert.True(_arena.RunStepsUntil(() => IsRunning));
        }
    }

    /// <summary>
    /// A move ordered while the monster is immobilized has to start one step after it is freed,
    /// unless StopMove came after the order and cancelled it.
    /// </summary>
    [Theory]
    [InlineData(false, ACTION_STATE.Run)]
    [InlineData(true, ACTION_STATE.Idle)]
    public void ImmobilizedMonsterRemembersLastMoveCommand(bool isStopped, ACTION_STATE expectedState)
    {
        var monster = TestHit.CreateDummy(_arena, 15);
        monster.Move(new FFactor(90), true, false);
        _arena.RunSteps();
        Assert.Equal(ACTION_STATE.Run, monster.GetCurActionStateId());

        // Losing the ability ends the current run, so the Run expected later can come just from
        // the second order.
        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        _arena.RunSteps();
        Assert.Equal(ACTION_STATE.Idle, monster.GetCurActionStateId());
        monster.Move(new FFactor(90), true, false);
        if (isStopped)
            monster.StopMove();
        _arena.RunSteps(3);
        Assert.Equal(ACTION_STATE.Idle, monster.GetCurActionStateId());
        monster.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        _arena.RunSteps();
        Assert.Equal(expectedState, monster.GetCurActionStateId());
    }

    /// <summary>
    /// The side is 1, -1 or 0 for a released stick, and the first two match the values of
    /// GetFaceDirection.
    /// </summary>
    private static void SetStickDirection(int side) => BattleManager.Instance.ActorMove(new Vec2(side, 0));

    /// <summary>
    /// A result of 0 fails here, where the cause is plain, and not later as a hero that keeps
    /// running.
    /// </summary>
    private void AddBuff(BUFF_TYPE type) =>
        Assert.NotEqual(0, BuffControl.TryAddBuff(1000 + (int)type, 0, 0, Hero, Hero, false, null)); // ids of buffs in the sample content are 1000 + type

    /// <summary>
    /// Checks that the hero runs again after an interruption. The client must send exactly one command for this, and none during the interruption.
    /// </summary>
    private void AssertRunningResumes(Action interrupt, Action? resume = null)
    {
        // The counts below are totals, so this has to be called before the test sends any other
        // movement.
        SetStickDirection(1);
        _arena.RunSteps(5);
        Assert.Equal((true, 1), (IsRunning, SentMoveAndCustomMessageCount));

        interrupt();
        Assert.True(_arena.RunStepsUntil(() => !IsRunning, 40), "the hero must stop during the interruption");
        // The extra steps show that the hero stays stopped and that the client does not keep
        // trying.
        _arena.RunSteps(5);
        Assert.Equal((false, 1), (IsRunning, SentMoveAndCustomMessageCount));
        resume?.Invoke();
        Assert.True(_arena.RunStepsUntil(() => IsRunning), "the hero must run again after the interruption");
        // Ten more steps would reveal a client that repeats its command: the total must stay at 2,
        // one for the start and one for the resumption.
        _arena.RunSteps(10);
        Assert.Equal((true, 1, 2), (IsRunning, Hero.GetFaceDirection(), SentMoveAndCustomMessageCount));
    }
}
