namespace Frameward.Game.Tests.Support;

/// <summary>What must hold of everybody's way, whatever the battle is. It looks after each step.</summary>
public sealed class MovementChecker
{
    /// <summary>Steps in which a hero must do as he should.</summary>
    public const int DefaultMaxSteps = 10;

    // It carries on, also through walls, who dies and who rises meanwhile.
    private const int MaxGrabSteps = 60;

    // An order that comes in a stun or at a birth is lost to nodes that soon end by themselves.
    private const int MaxWaitSteps = 5000 / Arena.Step;

    // In ten-thousandths of a world unit
    private const int MinStepDistance = 20, NearWallDistance = 5000;

    private readonly Dictionary<(BattleActor Who, string Rule), int> _violationSteps = [];
    private readonly List<string> _errors = [];
    private Vec2 _previousStick;

    /// <summary>More than a few where commands take their time.</summary>
    public int MaxStickDelaySteps { get; init; } = DefaultMaxSteps;

    /// <summary>The longest stride, in ten-thousandths of a world unit; null where scripts put anybody anywhere.</summary>
    public int? MaxStepDistance { get; init; }

    /// <summary>Who has broken a rule for too long now.</summary>
    public IReadOnlyList<string> FindErrors(BattleScene scene)
    {
        _errors.Clear();
        bool hasCrates = scene.GetAllDestructible().Count > 0; // they may be put on anybody
        foreach (var hero in scene.GetAllHeros())
        {
            bool isControllable = IsControllable(hero);
            // The dead too: they may rise where they lie.
            bool isInWall = !hasCrates && scene.BlockData.IsInBlock(hero.GetPosition());
            CheckRule(hero, (isControllable || hero.IsDead()) && isInWall, "is where nobody can stand", MaxGrabSteps);
            CheckRule(hero, isControllable && IsRunningBackwards(hero), "runs backwards", DefaultMaxSteps);
        }
        foreach (var actor in scene.GetAllHeros().Concat<BattleActor>(scene.GetAllMonster()))
        {
            CheckRule(actor, !WasRepositioned(actor) && GetStepOffset(actor).magnitude > MaxStepDistance, "jumps", 1);
            bool hasNoSpeed = HasMoveCommand(actor) && actor.GetMoveSpeed().IsZero;
            CheckRule(actor, hasNoSpeed && actor.GetCurActionStateId() != ACTION_STATE.Idle, "runs on the spot", DefaultMaxSteps);
            CheckRule(actor, hasNoSpeed, "does not go where it was told to", MaxWaitSteps);
        }
        if (scene.MainActor is { } mainActor)
        {
            bool isStickHeld = mainActor.MainHeroMoveDir == _previousStick;
            _previousStick = mainActor.MainHeroMoveDir;
            CheckRule(mainActor, isStickHeld && IsControllable(mainActor)
                && !IsFollowingStick(mainActor), "does not run where its player holds the stick", MaxStickDelaySteps);
        }
        return _errors;
    }

    /// <summary>A way on which a cast has sent somebody is gone to its end, also when he runs elsewhere meanwhile.</summary>
    public static bool IsMovedBySkill(BattleActor actor) => actor.MotionController.GetRunningMotion() != null;

    private static FVector3 GetStepOffset(BattleActor actor) => (actor.GetPosition() - actor.m_LastFramePosition) with { y = 0 };

    /// <summary>Also by its birth, which a blow in the same step can cut short, and out of the wall by the end of a grab.</summary>
    private static bool WasRepositioned(BattleActor actor) =>
        actor.GetCurActionStateId() is ACTION_STATE.Birth or ACTION_STATE.BeGrabbed || actor.m_LastFramePosition == FVector3.zero
        || actor.ActionStateController is { } states && states.GetLastStateId() == ACTION_STATE.BeGrabbed
        && states.GetCurStateTimeSinceStart() <= FrameSyncMgr.LogicFrameMs;

    private static bool IsControllable(BattleHero hero) =>
        hero.IsAlive() && !hero.AIEnable && hero.CanAction() && hero.StateController.CanMove() && !hero.IsAboveBirthY() && !hero.GetRunSpeedPerSecond().IsZero
        && hero.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !hero.SkillController.IsInSkillAction()
        && InputManager.Instance.Active && BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    /// <summary>Nothing holds him, and nobody will tell him anew.</summary>
    private static bool HasMoveCommand(BattleActor actor) =>
        actor.IsWillMove() && actor.CanAction() && !actor.IsMoveforbidden() && !actor.GetRunSpeedPerSecond().IsZero
        && actor.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !actor.SkillController.IsInSkillAction();

    /// <summary>Who aims may do so, and whom a buff keeps from turning, which those of the sample do not.</summary>
    private bool IsRunningBackwards(BattleHero hero) =>
        hero.GetCurActionStateId() == ACTION_STATE.Run && MathF.Sin(hero.Angle.single * MathF.PI / 180) * hero.GetFaceDirection() < -0.1f
        && (MaxStepDistance != null || hero.BuffController.GetAllBuffs().Count == 0) && hero.GetAllCombos().All(button => !button.Value.IsMovingJoyCursorSkill);

    private static bool IsFollowingStick(BattleHero hero)
    {
        var direction = hero.MainHeroMoveDir * (hero.GetMovePositiveAngle() == 0 ? 1 : -1);
        var stride = GetStepOffset(hero);
        return direction == Vec2.Zero || direction.X * stride.x + direction.Y * stride.z > MinStepDistance || HasWallAhead(hero, direction)
            || IsMovedBySkill(hero) || hero.CurScene.GetGlobalEntityList().Exists(entity => entity is BattleAdsorb or BattleAttractSummon); // it draws him away
    }

    private static bool HasWallAhead(BattleHero hero, Vec2 direction)
    {
        for (int x = 0; x <= NearWallDistance; x += NearWallDistance / 5)
            for (int z = 0; z <= NearWallDistance; z += NearWallDistance / 5)
                if (hero.CurScene.BlockData.IsInBlock(hero.GetPosition() + new FVector3((int)direction.X * x, 0, (int)direction.Y * z)))
                    return true;
        return false;
    }

    private void CheckRule(BattleActor actor, bool isBroken, string rule, int maxSteps)
    {
        int steps = _violationSteps[(actor, rule)] = isBroken ? _violationSteps.GetValueOrDefault((actor, rule)) + 1 : 0;
        if (steps == maxSteps)
            _errors.Add($"{(actor as BattleMonster)?.monsterData.config.name ?? "hero"} {actor.EntityIndex} {rule}: {actor.GetCurActionStateId()} "
                + $"{actor.SkillController.GetSkillActionName()} at {actor.GetPosition()}, a stride of {GetStepOffset(actor)}");
    }
}
