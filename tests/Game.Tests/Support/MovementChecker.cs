namespace Frameward.Game.Tests.Support;

/// <summary>Checks movement rules that apply to all units in every battle. Call it after each step.</summary>
public sealed class MovementChecker
{
    /// <summary>The default number of consecutive steps that a rule violation must last before it is reported.</summary>
    public const int DefaultMaxViolationSteps = 10;

    // How many consecutive steps a hero may be inside a wall. The limit is high, because grabs can move heroes through walls.
    private const int MaxStepsInWall = 60;

    // The number of steps after which an ignored movement command is reported. The limit is high, because AI units can stand still for a while after a stun or
    // their spawn animation.
    private const int MaxStepsIgnoringCommand = 5000 / Arena.StepMs;

    // In ten-thousandths of a world unit
    private const int MinStepDistance = 20, WallAheadDistance = 5000;

    private readonly Dictionary<(BattleActor Who, string Rule), int> _consecutiveViolationSteps = [];
    private readonly List<string> _errors = [];
    private Vec2 _previousStickDirection;

    /// <summary>
    /// An error is reported when a hero has failed to respond to stick input for this many consecutive steps. Increase this value for tests with delayed
    /// commands.
    /// </summary>
    public int MaxInputDelaySteps { get; init; } = DefaultMaxViolationSteps;

    /// <summary>The maximum distance per step in ten-thousandths of a world unit. Null if scripts can teleport units.</summary>
    public int? MaxStepDistance { get; init; }

    /// <summary>Checks all units. Returns an error message for each rule that a unit has broken for too many steps in a row.</summary>
    public IReadOnlyList<string> UpdateAndFindErrors(BattleScene scene)
    {
        _errors.Clear();
        bool hasCrates = scene.GetAllDestructible().Count > 0; // crates can be placed on top of units, so walls are not checked
        foreach (var hero in scene.GetAllHeros())
        {
            bool isControllable = IsControllable(hero);
            // Dead heroes are checked as well, because they are revived at their current position.
            bool isInWall = !hasCrates && scene.BlockData.IsInBlock(hero.GetPosition());
            TrackViolation(hero, (isControllable || hero.IsDead()) && isInWall, "is inside a wall", MaxStepsInWall);
            TrackViolation(hero, isControllable && IsRunningBackwardsUnexpectedly(hero), "runs backwards", DefaultMaxViolationSteps);
        }
        foreach (var actor in scene.GetAllHeros().Concat<BattleActor>(scene.GetAllMonster()))
        {
            TrackViolation(actor, !MayHaveBeenRepositioned(actor)
                && GetMovementInLastStep(actor).magnitude > MaxStepDistance, "moves too far in one step", 1);
            bool hasNoSpeed = ShouldBeMoving(actor) && actor.GetMoveSpeed().IsZero;
            TrackViolation(actor, hasNoSpeed
                && actor.GetCurActionStateId() != ACTION_STATE.Idle, "runs without moving", DefaultMaxViolationSteps);
            TrackViolation(actor, hasNoSpeed, "ignores its movement command", MaxStepsIgnoringCommand);
        }
        if (scene.MainActor is { } mainActor)
        {
            bool isStickHeld = mainActor.MainHeroMoveDir == _previousStickDirection;
            _previousStickDirection = mainActor.MainHeroMoveDir;
            TrackViolation(mainActor, isStickHeld && IsControllable(mainActor)
                && !IsMovementConsistentWithStick(mainActor), "does not run in the direction of the stick", MaxInputDelaySteps);
        }
        return _errors;
    }

    /// <summary>Returns whether a skill is moving the actor. Movement commands do not interrupt this movement.</summary>
    public static bool IsMovedBySkill(BattleActor actor) => actor.MotionController.GetRunningMotion() != null;

    private static FVector3 GetMovementInLastStep(BattleActor actor) => (actor.GetPosition() - actor.m_LastFramePosition) with { y = 0 };

    /// <summary>Returns whether the actor's position may have jumped because of a spawn or a grab.</summary>
    private static bool MayHaveBeenRepositioned(BattleActor actor) =>
        actor.GetCurActionStateId() is ACTION_STATE.Birth or ACTION_STATE.BeGrabbed || actor.m_LastFramePosition == FVector3.zero
        || actor.ActionStateController is { } states && states.GetLastStateId() == ACTION_STATE.BeGrabbed
        && states.GetCurStateTimeSinceStart() <= FrameSyncMgr.LogicFrameMs;

    private static bool IsControllable(BattleHero hero) =>
        hero.IsAlive() && !hero.AIEnable && hero.CanAction() && hero.StateController.CanMove() && !hero.IsAboveBirthY() && !hero.GetRunSpeedPerSecond().IsZero
        && hero.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !hero.SkillController.IsInSkillAction()
        && InputManager.Instance.Active && BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    /// <summary>Returns whether the actor has a movement command and is able to move.</summary>
    private static bool ShouldBeMoving(BattleActor actor) =>
        actor.IsWillMove() && actor.CanAction() && !actor.IsMoveforbidden() && !actor.GetRunSpeedPerSecond().IsZero
        && actor.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !actor.SkillController.IsInSkillAction();

    /// <summary>Returns whether the hero is running backwards without aiming a skill.</summary>
    private bool IsRunningBackwardsUnexpectedly(BattleHero hero) =>
        hero.GetCurActionStateId() == ACTION_STATE.Run && MathF.Sin(hero.Angle.single * MathF.PI / 180) * hero.GetFaceDirection() < -0.1f
        // In battles with random content (MaxStepDistance is null), skip heroes with buffs, because these buffs can prevent heroes from turning.
        && (MaxStepDistance != null || hero.BuffController.GetAllBuffs().Count == 0) && hero.GetAllCombos().All(button => !button.Value.IsMovingJoyCursorSkill);

    private static bool IsMovementConsistentWithStick(BattleHero hero)
    {
        var direction = hero.MainHeroMoveDir * (hero.GetMovePositiveAngle() == 0 ? 1 : -1);
        var stepOffset = GetMovementInLastStep(hero);
        return direction == Vec2.Zero || direction.X * stepOffset.x + direction.Y * stepOffset.z > MinStepDistance || HasWallAhead(hero, direction)
            // The hero is being moved by a skill or pulled by another unit.
            || IsMovedBySkill(hero) || hero.CurScene.GetGlobalEntityList().Exists(entity => entity is BattleAdsorb or BattleAttractSummon);
    }

    private static bool HasWallAhead(BattleHero hero, Vec2 direction)
    {
        for (int x = 0; x <= WallAheadDistance; x += WallAheadDistance / 5)
            for (int z = 0; z <= WallAheadDistance; z += WallAheadDistance / 5)
                if (hero.CurScene.BlockData.IsInBlock(hero.GetPosition() + new FVector3((int)direction.X * x, 0, (int)direction.Y * z)))
                    return true;
        return false;
    }

    private void TrackViolation(BattleActor actor, bool isBroken, string rule, int maxSteps)
    {
        int steps = _consecutiveViolationSteps[(actor, rule)] = isBroken ? _consecutiveViolationSteps.GetValueOrDefault((actor, rule)) + 1 : 0;
        if (steps == maxSteps)
            _errors.Add($"{(actor as BattleMonster)?.monsterData.config.name ?? "hero"} {actor.EntityIndex} {rule}: {actor.GetCurActionStateId()} "
                + $"{actor.SkillController.GetSkillActionName()} at {actor.GetPosition()}, moved by {GetMovementInLastStep(actor)} in the last step");
    }
}
