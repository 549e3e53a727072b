/*
 * Checks the action states of battle units together with what depends on them: movement, jumps,
 * abilities, animations, dashes, birth and death. The constructor puts a monster into a test room
 * and records each state it leaves as "-State" and each it enters as "+State". Tests give
 * commands, advance the room or a single controller in fixed steps of 32 ms, and compare the
 * recorded order or the unit's condition. Many run one step first, so that the unit has settled in
 * its start state, and then clear the events.
 */
namespace Frameward.Game.Tests.Battle;

/// <summary>
/// Step counts follow from the step length: a duration of 100 ms ends in the fourth step, as three
/// steps make only 96 ms.
/// </summary>
public class ActionStateTests
{
    private readonly TestRoom _room = new();
    private readonly BattleMonster _unit;
    /// <summary>
    /// Holds exits and entries in one list, so that their order relative to each other can be
    /// compared.
    /// </summary>
    private readonly List<string> _events = [];

    /// <summary>
    /// The recorders are registered before a test adds its own listeners.
    /// StateChangeContinuesAfterListenerOfExitEventChangesState expects an exit to be noted before
    /// its listener causes the next change.
    /// </summary>
    public ActionStateTests()
    {
        _unit = _room.CreateMonster(3, 5);
        RecordEvents(BATTLE_UNIT_EVENT.OnLuaExitActionState, "-");
        RecordEvents(BATTLE_UNIT_EVENT.OnLuaEnterActionState, "+");
    }

    private ActorActionStateControl States => _unit.ActionStateController;

    /// <summary>
    /// The first event argument is the state's number; the cast makes the text show its name.
    /// </summary>
    private void RecordEvents(BATTLE_UNIT_EVENT type, string mark) =>
        _unit.EventDispatcher.AddListener(type, (_, args) => _events.Add(mark + (ACTION_STATE)args[0].Int));

    [Fact]
    public void MoveCommandsSwitchBetweenIdleWalkAndRun()
    {
        _room.RunSteps(1);
        _events.Clear();
        _unit.Move(new FFactor(90), false, false);
        _room.RunSteps(2);
        _unit.Move(new FFactor(90), true, false);
        _unit.SetMoveDirty(true);
        _room.RunSteps(1);
        _unit.StopMove();
        _room.RunSteps(1);
        Assert.Equal(["-Idle", "+Walk", "-Walk", "+Run", "-Run", "+Idle"], _events);
    }

    /// <summary>
    /// With isCheck, the transition rules apply: Float refuses Walk, and Idle refuses Controlled.
    /// Without it, Float gives way to Walk, but Skill still does not restart itself. A restart that
    /// is allowed, as for Stun, reports both an exit and an entry.
    /// </summary>
    [Theory]
    [InlineData(ACTION_STATE.Skill, ACTION_STATE.Skill, false, "")]
    [InlineData(ACTION_STATE.Stun, ACTION_STATE.Stun, false, "-Stun +Stun")]
    [InlineData(ACTION_STATE.Float, ACTION_STATE.Walk, true, "")]
    [InlineData(ACTION_STATE.Float, ACTION_STATE.Walk, false, "-Float +Walk")]
    [InlineData(ACTION_STATE.Idle, ACTION_STATE.Idle, true, "-Idle +Idle")]
    [InlineData(ACTION_STATE.Idle, ACTION_STATE.Controlled, true, "")]
    public void DisallowedStateChangesAreIgnored(ACTION_STATE from, ACTION_STATE to, bool isCheck, string expected)
    {
        _room.RunSteps(1);
        // Entered without the check, so that every starting state of the table can be reached from
        // Idle.
        States.EnterState(from, [], false);
        _events.Clear();
        States.EnterState(to, [], isCheck);
        Assert.Equal(expected, string.Join(' ', _events));
    }

    /// <summary>
    /// The listener requests a state while the unit is still leaving Lying. The nested change
    /// completes first, then the outer one continues from the new state: Stun is left for Idle or
    /// Dead. If the listener caused Dead, the outer change to Idle is dropped.
    /// </summary>
    [Theory]
    [InlineData(ACTION_STATE.Idle, ACTION_STATE.Stun, ACTION_STATE.Idle, "-Lying +Stun -Stun +Idle")]
    [InlineData(ACTION_STATE.Dead, ACTION_STATE.Stun, ACTION_STATE.Dead, "-Lying +Stun -Stun +Dead")]
    [InlineData(ACTION_STATE.Idle, ACTION_STATE.Dead, ACTION_STATE.Dead, "-Lying +Dead")]
    public void StateChangeContinuesAfterListenerOfExitEventChangesState(ACTION_STATE next, ACTION_STATE fromListener, ACTION_STATE expected, string events)
    {
        _room.RunSteps(1);
        States.EnterState(ACTION_STATE.Lying, [], true);
        LogicEventHandler changeState = (_, _) => States.EnterState(fromListener, [], true);
        _unit.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaExitActionState, changeState);
        _events.Clear();
        States.EnterState(next, [], true);
        Assert.Equal((expected, events), (States.GetCurStateId(), string.Join(' ', _events)));
        _unit.EventDispatcher.RemoveListener(BATTLE_UNIT_EVENT.OnLuaExitActionState, changeState);
        States.EnterState(ACTION_STATE.Idle, [], true);
        // Disabling is counted, so one call is enough only if the nested changes have left no
        // surplus enable call behind.
        _unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        Assert.False(_unit.StateController.CanMove());
    }

    /// <summary>
    /// Asking for Idle with the clip that is already playing must cause no exit or entry, while a
    /// different clip has to replace it.
    /// </summary>
    [Fact]
    public void IdleClipIsNotRestartedWhilePlaying()
    {
        _room.RunSteps(1);
        _events.Clear();
        States.EnterState(ACTION_STATE.Idle, ["action_idle"], true);
        Assert.Empty(_events);
        States.EnterState(ACTION_STATE.Idle, ["action_win"], true);
        Assert.Equal("action_win", _unit.AniController!.CurStateAniName);
    }

    /// <summary>
    /// The move command outlives the jump: landing first leads to Idle, and from there the unit
    /// returns to Run without a new command.
    /// </summary>
    [Fact]
    public void UnitContinuesRunningAfterJump()
    {
        _room.RunSteps(1);
        _unit.Move(new FFactor(90), true, false);
        _room.RunSteps(1);
        _events.Clear();
        _unit.SetSpeedY(new FFactor(5000));
        _room.RunSteps(1);
        States.EnterState(ACTION_STATE.Air, [], true);
        _room.RunSteps(20);
        Assert.Equal(["-Run", "+Air", "-Air", "+Idle", "-Idle", "+Run"], _events);
        Assert.Equal(0, _unit.GetPosition().y);
    }

    /// <summary>
    /// The command is given while the unit is in Air and must not end the jump. With gravity the
    /// unit is still above the ground after 5 steps and passes through Idle on landing; without it,
    /// Air changes directly to Run.
    /// </summary>
    [Theory]
    [InlineData(true, "+Air -Air +Idle -Idle +Run")]
    [InlineData(false, "+Air -Air +Run")] // without gravity, the unit does not leave the ground
    public void RunCommandDuringJumpTakesEffectAfterLanding(bool hasWeight, string expected)
    {
        _room.RunSteps(1);
        _events.Clear();
        _unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, hasWeight);
        _unit.SetSpeedY(new FFactor(5000));
        States.EnterState(ACTION_STATE.Air, [], true);
        _unit.Move(new FFactor(90), true, false);
        // Has to come before gravity is enabled again, so that the command is evaluated while the
        // ability still has the value under test.
        _unit.UpdateMoveCmd(false);
        _unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, true);
        _room.RunSteps(5);
        Assert.Equal(hasWeight, _unit.IsAboveBirthY());
        _room.RunSteps(15);
        Assert.Equal("-Idle " + expected, string.Join(' ', _events));
    }

    /// <summary>
    /// A rate of -1 cancels the whole movement speed, so x must not change for three steps.
    /// Discharging the same amount undoes this, and the pending command has to move the unit while
    /// it is still in the air.
    /// </summary>
    [Fact]
    public void AirborneUnitMovesWhenItsSpeedIsRestored()
    {
        const int extra = (int)BATTLE_ATTR_TYPE.Extra, speed = (int)BATTLE_EXTRA_ATTR.MoveSpeedRate;
        _room.RunSteps(1);
        _unit.Attr.Overlay(ATTR_OVERLAY_TYPE.RateAdd, extra, speed, new FFactor(-1, 1));
        _unit.SetSpeedY(new FFactor(5000));
        States.EnterState(ACTION_STATE.Air, [], true);
        int start = _unit.GetPosition().x;
        _unit.Move(new FFactor(90, 1), true, false);
        _room.RunSteps(3);
        Assert.Equal(start, _unit.GetPosition().x);

        _unit.Attr.Discharge(ATTR_OVERLAY_TYPE.RateAdd, extra, speed, new FFactor(-1, 1));
        _room.RunSteps(3);
        Assert.True(_unit.IsAboveBirthY());
        Assert.True(_unit.GetPosition().x > start);
    }

    /// <summary>
    /// 40 steps are 1280 ms and 400 steps are 12800 ms; the time limit of a jump lies between them.
    /// After it, the unit must be on the ground and able to move again, although gravity never
    /// pulled it down.
    /// </summary>
    [Theory]
    [InlineData(40, true)]
    [InlineData(400, false)]
    public void JumpTimesOutIfGravityStaysDisabled(int weightlessSteps, bool isInAir)
    {
        _room.RunSteps(1);
        _unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, false);
        States.EnterState(ACTION_STATE.Air, [EventArg.FromObject(new AirStateParam { yForce = 5000 })], true); // disables the unit's movement
        _room.RunSteps(weightlessSteps);
        _unit.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, true);
        _room.RunSteps(2);
        Assert.Equal((isInAir, !isInAir), (_unit.IsAboveBirthY(), _unit.StateController.CanMove()));
    }

    /// <summary>
    /// The unit starts on the ground, so the loop has to run a step before its first check. It
    /// stops in the step of the landing, and the idle clip must already be set without a further
    /// step.
    /// </summary>
    [Fact]
    public void IdleStateStartsInSameStepAsLanding()
    {
        _unit.SetSpeedY(new FFactor(5000));
        States.EnterState(ACTION_STATE.Air, [], true);
        do
            _room.RunSteps(1);
        while (_unit.IsAboveBirthY());
        Assert.Equal("action_idle", _unit.AniController!.CurStateAniName);
    }

    /// <summary>
    /// The upward speed is removed before a step can apply it, so the unit never rises and no
    /// landing from above can end the state. Air may take 2 steps to notice this, Float up to 100.
    /// </summary>
    [Theory]
    [InlineData(ACTION_STATE.Air, 2)]
    [InlineData(ACTION_STATE.Float, 100)]
    public void AirborneStateEndsWhenSpeedIsClearedOnGround(ACTION_STATE state, int steps)
    {
        _room.RunSteps(1);
        _unit.SetSpeedY(new FFactor(5000));
        States.EnterState(state, [], true);
        _unit.ClearMoveSpeed();
        _room.RunSteps(steps);
        Assert.Equal(ACTION_STATE.Idle, States.GetCurStateId());
    }

    /// <summary>
    /// Disable calls are counted: after two of them, one enable call leaves the ability off.
    /// SetDisableAbility also has to switch it off once the count is back to zero.
    /// </summary>
    [Fact]
    public void AbilityDisabledTwiceNeedsTwoEnableCalls()
    {
        _room.RunSteps(1);
        _unit.Move(new FFactor(90), true, false);
        var abilities = _unit.StateController;
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        Assert.False(_unit.IsWillMove());
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        Assert.False(abilities.CanMove());
        abilities.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        Assert.True(abilities.CanMove());
        abilities.SetDisableAbility(UNIT_ABILITY_TYPE.Move, true);
        Assert.False(abilities.CanMove());
    }

    /// <summary>
    /// With no clip to take a length from, one second is used: 31 steps are 992 ms, so the callback
    /// comes only afterwards. The 40 further steps also show that it is not repeated.
    /// </summary>
    [Fact]
    public void AnimationWithMissingClipEndsAfterOneSecond()
    {
        int ended = 0;
        _unit.AniController!.PlayAnim("action_attack", "no/such/clip", () => ended++);
        for (int i = 0; i < 31; i++)
            _unit.AniController!.Update(TestRoom.Step);
        Assert.Equal(0, ended);
        for (int i = 0; i < 40; i++)
            _unit.AniController!.Update(TestRoom.Step);
        Assert.Equal(1, ended);
        _unit.AniController!.PlayAnim("action_death", 2);
        // The 2 passed to this overload of PlayAnim must not be taken as the playback speed.
        Assert.Equal(1, _unit.AniController!.Speed);
    }

    /// <summary>
    /// Positions count 10000 per unit of length. 100 ms need a fourth step for the last 4 ms. The
    /// blocked dash would reach 110000 but stops at 90000, and it still finishes only after its
    /// full 10 steps.
    /// </summary>
    [Theory]
    [InlineData(96, 3, 2)] // three steps, each a third of the distance
    [InlineData(100, 4, 2)] // the last step is shortened to end at the target
    [InlineData(320, 10, 8)] // blocked by the pillar at x = 9
    public void DashEndsAtTargetOrWall(int duration, int steps, int distance)
    {
        int finished = 0, step = 0;
        var from = _unit.GetPosition();
        var dash = MotionMoveTo.Create(_unit, duration, from, from + new FVector3(distance * 10000, 0, 0), false);
        // The lambda reads the loop's variable when it is called, so it stores the number of the
        // step in which the dash ended.
        dash.SetFinishCallback(() => finished = step);
        _unit.MotionController.RunMotion(dash);
        for (step = 1; step <= 12; step++)
            _unit.MotionController.Update(TestRoom.Step);
        Assert.Equal(steps, finished);
        int end = Math.Min(30000 + distance * 10000, 90000);
        Assert.InRange(_unit.GetPosition().x, end - 1000, end);
    }

    /// <summary>
    /// The dash lasts exactly one step, so a single update tries the whole distance. Its path is
    /// blocked, and the unit must stay exactly where it was instead of taking the part of the
    /// movement that runs along the wall.
    /// </summary>
    [Theory]
    [InlineData(89500, 40600, 90100, 40100)] // around the corner of the pillar at (9, 4)
    [InlineData(90500, 50000, 2000, 50000)] // from inside the pillar into the outer wall
    public void BlockedDashDoesNotSlideAlongWall(int x, int z, int toX, int toZ)
    {
        var from = new FVector3(x, 0, z);
        _unit.ForceSetPosition(from, false);
        var dash = MotionMoveTo.Create(_unit, TestRoom.Step, from, new FVector3(toX, 0, toZ), false);
        _unit.MotionController.RunMotion(dash);
        _unit.MotionController.Update(TestRoom.Step);
        Assert.Equal(from, _unit.GetPosition());
    }

    /// <summary>
    /// 100 ms need four steps, and before each of them the monster must still be in Birth and
    /// unhittable. Without a clip, Birth has to end at once, but it still reports its end exactly
    /// once.
    /// </summary>
    [Theory]
    [InlineData("born", 4)] // 100 ms
    [InlineData("", 0)]
    public void MonsterCannotBeHitDuringSpawnAnimation(string birthAnim, int steps)
    {
        var monster = CreateMonster(new MonsterConfig { birthAnim = birthAnim, birthAniPlayTime = 100 });
        int born = 0;
        monster.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBirthFinish, (_, _) => born++);
        if (birthAnim == "")
            monster.ActionStateController.EnterState(ACTION_STATE.Birth, [], true); // only monsters with a birth clip start in this state
        for (int i = 0; i < steps; i++)
        {
            Assert.Equal((ACTION_STATE.Birth, false, 0), (monster.GetCurActionStateId(), monster.StateController.CanBeHit(), born));
            _room.RunSteps(1);
        }
        Assert.Equal((ACTION_STATE.Idle, true, 1), (monster.GetCurActionStateId(), monster.StateController.CanBeHit(), born));
    }

    /// <summary>
    /// The first argument of Run and Walk tells whether the unit moves backward, which makes the
    /// speed negative. The configured 1.5 applies to Run only. Entering Walk from Walk has to take
    /// over a changed direction.
    /// </summary>
    [Fact]
    public void BackwardMovementReversesClip()
    {
        var monster = CreateMonster(new MonsterConfig { moveAniSpeed = 1.5f });
        monster.ActionStateController.EnterState(ACTION_STATE.Run, [true], true);
        Assert.Equal(-1.5f, monster.AniController!.Speed);
        monster.ActionStateController.EnterState(ACTION_STATE.Walk, [true], true);
        Assert.Equal(-1, monster.AniController!.Speed);
        monster.ActionStateController.EnterState(ACTION_STATE.Walk, [false], true);
        Assert.Equal(1, monster.AniController!.Speed);
    }

    /// <summary>
    /// The marker stays until the death animation is over, 4 steps for 100 ms. It goes at once if
    /// the animation is ignored or has no length.
    /// </summary>
    [Theory]
    [InlineData(100, false, 4)]
    [InlineData(100, true, 0)]
    [InlineData(0, false, 0)]
    public void EnemyMarkerIsRemovedAfterDeathAnimation(int deadPlayTime, bool ignoreAnimation, int steps)
    {
        var monster = CreateMonster(new MonsterConfig { deadPlayTime = deadPlayTime });
        using var display = new EnemyMarkerRemovalRecorder();
        monster.Dead(ignoreAnimation);
        for (int i = 0; i < steps; i++)
        {
            Assert.Empty(display.Removed);
            _room.RunSteps(1);
        }
        Assert.Equal([monster.EntityIndex], display.Removed);
    }

    /// <summary>
    /// Rebirth comes after 64 of the 100 ms. The 5 steps that follow pass the old deadline, so a
    /// removal that was not cancelled would show up as one entry, or as two after the second death.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RevivalCancelsEnemyMarkerRemoval(bool diesAgain)
    {
        var monster = CreateMonster(new MonsterConfig { deadPlayTime = 100 });
        using var display = new EnemyMarkerRemovalRecorder();
        monster.Dead(false);
        _room.RunSteps(2);
        monster.Rebirth();
        if (diesAgain)
            monster.Dead(true);
        _room.RunSteps(5);
        Assert.Equal(diesAgain ? 1 : 0, display.Removed.Count);
    }

    /// <summary>
    /// The start state is set before the first step, which is the one that enters it. The other 47
    /// steps make 1504 ms, just over the 1500 ms that pass before the removal.
    /// </summary>
    [Fact]
    public void EnemyMarkerIsRemovedForHeroThatStartsDead()
    {
        using var display = new EnemyMarkerRemovalRecorder();
        var hero = _room.CreateHero();
        hero.StartStateId = ACTION_STATE.Dead;
        _room.RunSteps(48); // the first step, then 1500 ms
        Assert.Equal([hero.EntityIndex], display.Removed);
    }

    private sealed class EnemyMarkerRemovalRecorder : IBattleUIOrnament, IDisposable
    {
        public readonly List<int> Removed = [];

        /// <summary>
        /// Replaces only the ornament display and passes the other current parts of the view on
        /// unchanged.
        /// </summary>
        public EnemyMarkerRemovalRecorder() => BattleView.Install(this, BattleView.Camera, BattleView.Effects, BattleView.Views, BattleView.Units);

        /// <summary>
        /// The installed view is shared beyond the test, so tests hold the recorder with "using" to
        /// uninstall it even if an assertion fails.
        /// </summary>
        public void Dispose() => BattleView.Uninstall();

        void IBattleUIOrnament.RemoveEnemy(int id) => Removed.Add(id);
    }

    /// <summary>
    /// Fills in the values that a caller does not choose, overwriting them if set, so that each
    /// test states only the settings it is about.
    /// </summary>
    private BattleMonster CreateMonster(MonsterConfig config)
    {
        (config.id, config.attrId, config.weight, config.scale, config.camp) = (1, 1, 1000, 1, 1);
        return _room.Scene.CreateMonster(new LevelMonsterData(config), null, new FVector3(3f, 0, 5), FVector3.zero, false);
    }
}
