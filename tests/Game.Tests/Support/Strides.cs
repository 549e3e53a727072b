namespace Frameward.Game.Tests.Support;

/// <summary>What must hold of everybody's way, whatever the battle is. It looks after each step.</summary>
public sealed class Strides
{
    /// <summary>Steps in which a hero must do as he should.</summary>
    public const int Few = 10;

    // It carries on, also through walls, who dies and who rises meanwhile.
    private const int LongestGrab = 60;

    // An order that comes in a stun or at a birth is lost to nodes that soon end by themselves.
    private const int LongestRest = 5000 / Arena.Step;

    // In ten-thousandths of a world unit
    private const int ShortestStride = 20, NearWall = 5000;

    private readonly Dictionary<(BattleActor Who, string Rule), int> _broken = [];
    private readonly List<string> _faults = [];
    private Vec2 _stick;

    /// <summary>More than a few where commands take their time.</summary>
    public int Patience { get; init; } = Few;

    /// <summary>The longest stride, in ten-thousandths of a world unit; null where scripts put anybody anywhere.</summary>
    public int? Longest { get; init; }

    /// <summary>Who has broken a rule for too long now.</summary>
    public IReadOnlyList<string> Look(BattleScene scene)
    {
        _faults.Clear();
        bool hasCrates = scene.GetAllDestructible().Count > 0; // they may be put on anybody
        foreach (var hero in scene.GetAllHeros())
        {
            bool isFree = IsFree(hero);
            // The dead too: they may rise where they lie.
            bool isInWall = !hasCrates && scene.BlockData.IsInBlock(hero.GetPosition());
            Judge(hero, (isFree || hero.IsDead()) && isInWall, "is where nobody can stand", LongestGrab);
            Judge(hero, isFree && RunsBackwards(hero), "runs backwards", Few);
        }
        foreach (var actor in scene.GetAllHeros().Concat<BattleActor>(scene.GetAllMonster()))
        {
            Judge(actor, !IsPut(actor) && Stride(actor).magnitude > Longest, "jumps", 1);
            bool hasNoSpeed = IsToldToGo(actor) && actor.GetMoveSpeed().IsZero;
            Judge(actor, hasNoSpeed && actor.GetCurActionStateId() != ACTION_STATE.Idle, "runs on the spot", Few);
            Judge(actor, hasNoSpeed, "does not go where it was told to", LongestRest);
        }
        if (scene.MainActor is { } own)
        {
            bool isHeld = own.MainHeroMoveDir == _stick;
            _stick = own.MainHeroMoveDir;
            Judge(own, isHeld && IsFree(own) && !FollowsStick(own), "does not run where its player holds the stick", Patience);
        }
        return _faults;
    }

    /// <summary>A way on which a cast has sent somebody is gone to its end, also when he runs elsewhere meanwhile.</summary>
    public static bool IsCarriedOn(BattleActor actor) => actor.MotionController.GetRunningMotion() != null;

    private static FVector3 Stride(BattleActor actor) => (actor.GetPosition() - actor.m_LastFramePosition) with { y = 0 };

    /// <summary>Also by its birth, which a blow in the same step can cut short, and out of the wall by the end of a grab.</summary>
    private static bool IsPut(BattleActor actor) =>
        actor.GetCurActionStateId() is ACTION_STATE.Birth or ACTION_STATE.BeGrabbed || actor.m_LastFramePosition == FVector3.zero
        || actor.ActionStateController is { } states && states.GetLastStateId() == ACTION_STATE.BeGrabbed && states.GetCurStateTimeSinceStart() <= FrameSyncMgr.LogicFrameMs;

    private static bool IsFree(BattleHero hero) =>
        hero.IsAlive() && !hero.AIEnable && hero.CanAction() && hero.StateController.CanMove() && !hero.IsAboveBirthY() && !hero.GetRunSpeedPerSecond().IsZero
        && hero.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !hero.SkillController.IsInSkillAction()
        && InputManager.Instance.Active && BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    /// <summary>Nothing holds him, and nobody will tell him anew.</summary>
    private static bool IsToldToGo(BattleActor actor) =>
        actor.IsWillMove() && actor.CanAction() && !actor.IsMoveforbidden() && !actor.GetRunSpeedPerSecond().IsZero
        && actor.GetCurActionStateId() is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run && !actor.SkillController.IsInSkillAction();

    /// <summary>Who aims may do so, and whom a buff keeps from turning, which those of the sample do not.</summary>
    private bool RunsBackwards(BattleHero hero) =>
        hero.GetCurActionStateId() == ACTION_STATE.Run && MathF.Sin(hero.Angle.single * MathF.PI / 180) * hero.GetFaceDirection() < -0.1f
        && (Longest != null || hero.BuffController.GetAllBuffs().Count == 0) && hero.GetAllCombos().All(button => !button.Value.IsMovingJoyCursorSkill);

    private static bool FollowsStick(BattleHero hero)
    {
        var way = hero.MainHeroMoveDir * (hero.GetMovePositiveAngle() == 0 ? 1 : -1);
        var stride = Stride(hero);
        return way == Vec2.Zero || way.X * stride.x + way.Y * stride.z > ShortestStride || HasAWallAhead(hero, way)
            || IsCarriedOn(hero) || hero.CurScene.GetGlobalEntityList().Exists(entity => entity is BattleAdsorb or BattleAttractSummon); // it draws him away
    }

    private static bool HasAWallAhead(BattleHero hero, Vec2 way)
    {
        for (int x = 0; x <= NearWall; x += NearWall / 5)
            for (int z = 0; z <= NearWall; z += NearWall / 5)
                if (hero.CurScene.BlockData.IsInBlock(hero.GetPosition() + new FVector3((int)way.X * x, 0, (int)way.Y * z)))
                    return true;
        return false;
    }

    private void Judge(BattleActor who, bool isBroken, string rule, int patience)
    {
        int steps = _broken[(who, rule)] = isBroken ? _broken.GetValueOrDefault((who, rule)) + 1 : 0;
        if (steps == patience)
            _faults.Add($"{(who as BattleMonster)?.monsterData.config.name ?? "hero"} {who.EntityIndex} {rule}: {who.GetCurActionStateId()} "
                + $"{who.SkillController.GetSkillActionName()} at {who.GetPosition()}, a stride of {Stride(who)}");
    }
}
