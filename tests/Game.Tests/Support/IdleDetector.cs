namespace Frameward.Game.Tests.Support;

/// <summary>Finds AI-controlled units that do nothing although they could attack or leave the room. Call it after each step.</summary>
public sealed class IdleDetector
{
    private const int NoRoomId = -1;

    /// <summary>For each unit: its last position, how far it has run since its last action, and its idle time in ms.</summary>
    private readonly Dictionary<BattleActor, (FVector3 Place, FVector3 Way, int Ms)> _idleStates = [];

    private readonly List<BattleUnit> _enemyBuffer = [];

    /// <summary>How long a unit may be idle, in ms. Increase this value for tests with network delays.</summary>
    public int MaxIdleMs { get; init; } = 5_000;

    /// <summary>
    /// A running unit counts as idle if it moves less than this distance within <see cref="MaxIdleMs"/>. The distance is in ten-thousandths of a metre.
    /// </summary>
    public int MinRunDistance { get; init; } = 10_000;

    /// <summary>
    /// Units may be idle within this distance of their target, in ten-thousandths of a metre. Set this for randomly generated behaviour trees, which can make
    /// units wait near their target.
    /// </summary>
    public int? MaxIdleDistanceToTarget { get; init; }

    /// <summary>Updates the idle times. Returns a description of a unit that has been idle for too long, or null if there is none.</summary>
    public string? UpdateAndDescribeIdleUnit(BattleScene scene)
    {
        if (BattleMain.Instance is not { Battle: { } battle, BattleLevel: { IsSceneTransfer: false } }
            || battle.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle || BattleManager.Instance.IsSendFinishBattle())
            return null;
        BattleActor? idleActor = null;
        foreach (var actor in scene.GetAllHeros().Concat<BattleActor>(scene.GetAllMonster()))
        {
            var at = actor.GetPosition();
            var (place, runOffset, idleMs) = _idleStates.GetValueOrDefault(actor, (at, FVector3.zero, 0));
            bool isRunning = actor.GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk;
            if (isRunning)
                runOffset += actor is BattleHero ? at - place : (at - place).abs; // monsters move back and forth while their skills are on cooldown
            if (actor.IsOnFreeSkill() || runOffset.magnitude2D > MinRunDistance || !ShouldLookForEnemies(actor))
                (runOffset, idleMs) = (FVector3.zero, 0);
            else if ((isRunning || actor.GetCurActionStateId() == ACTION_STATE.Idle) && CanAct(actor)) // keeps the idle time of stunned units
                idleMs = TryFindEnemies(actor) || CanLeaveRoom(actor) ? idleMs + (!isRunning && MustWaitForAttackTurn(actor) ? Arena.StepMs / 2 : Arena.StepMs)
                    : 0;
            if (idleMs >= MaxIdleMs)
            {
                (runOffset, idleMs) = (FVector3.zero, 0);
                if (_enemyBuffer.Exists(enemy => CanReach(actor, enemy)) || CanLeaveRoom(actor))
                    idleActor = actor;
            }
            _idleStates[actor] = (at, runOffset, idleMs);
        }
        return idleActor == null ? null : Describe(idleActor);
    }

    private static bool CanAct(BattleActor actor) =>
        actor.IsAlive() && !actor.IsReadyDead() && actor.CanAction() && actor.StateController.CanMove() && actor.StateController.CanAttack()
        && (actor is not BattleMonster || actor.GetAllSkills().Exists(skill => !skill.IsQteSkill)); // QTE skills can only be started with a button

    /// <summary>Returns whether the unit has to wait for its turn to attack. Such units may be idle for twice as long.</summary>
    private static bool MustWaitForAttackTurn(BattleActor actor) => actor is BattleMonster { monsterType: not MONSTER_TYPE.Boss };

    /// <summary>
    /// Returns whether the unit's AI should be looking for enemies. False for units that follow a master, because they only fight nearby enemies.
    /// </summary>
    private static bool ShouldLookForEnemies(BattleActor actor) => actor.AIEnable
        ? actor.Agent is { IsRunning: true, FollowTarget: null }
        // During auto-battle, the AI must control the local hero, unless the player is using the stick or has just released it.
        : actor == actor.CurScene.MainActor && BattleManager.Instance.IsAutoFight && actor.CurScene.MainActor.MainHeroMoveDir == Vec2.Zero
            && !actor.TimerController.HasTimer("AutoEnableAI");

    /// <summary>Fills <c>_enemyBuffer</c> with the enemies that the unit should attack. Returns false if there are none.</summary>
    private bool TryFindEnemies(BattleActor actor)
    {
        _enemyBuffer.Clear();
        actor.CurScene.GetAllEnemy(actor.Camp, _enemyBuffer, actor.GetSceneTag());
        // If MaxIdleDistanceToTarget is set, only the unit's current target counts as an enemy.
        _enemyBuffer.RemoveAll(enemy => !enemy.CanAction() || enemy is BattleActor { UnitData.Attr.HP: <= 0 }
            || (enemy is BattleDestructible || MaxIdleDistanceToTarget != null) && enemy != actor.Agent?.Target
            || enemy.GetPosition().Distance2D(actor.GetPosition()) is var distance
                && (distance < MaxIdleDistanceToTarget || actor is BattleMonster monster && distance >= monster.UnitData.MonsterData!.aiSight));
        return _enemyBuffer.Count > 0;
    }

    /// <summary>Returns whether there is a path to the enemy. A destructible blocks its own cells, so a path to a nearby cell is enough.</summary>
    private static bool CanReach(BattleActor actor, BattleUnit enemy)
    {
        var cells = actor.CurScene.BlockData;
        var (from, to) = (cells.CalGridByPosition(actor.GetPosition()), cells.CalGridByPosition(enemy.GetPosition()));
        int margin = enemy is BattleDestructible ? 2 : 0;
        for (int x = -margin; x <= margin; x++)
            for (int y = -margin; y <= margin; y++)
                if (actor.DoPathFinding(from, new BlockGrid(to.x + x, to.y + y), []))
                    return true;
        return false;
    }

    /// <summary>Returns whether the hero could leave the room without waiting for other heroes.</summary>
    private static bool CanLeaveRoom(BattleActor actor)
    {
        if (actor is not BattleHero { CurScene: var scene } hero)
            return false;
        var exits = scene.GetGlobalEntityList().OfType<BattleRegion>().Where(region =>
            region.IsExist() && region.GetRegionType() is LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.HangupPortal).ToList();
        var living = scene.GetAllHeros().FindAll(other => other.IsAlive());
        return exits.Exists(exit => scene.GetNextRoomGlobalId(exit.GetDir()) != NoRoomId)
            && (exits.Count == 1 || living.TrueForAll(other => other == hero || other.AIEnable || other.BattleDoor != null))
            && (hero.StandDoorGlobalId == NoRoomId || living.TrueForAll(other => other.StandDoorGlobalId != NoRoomId));
    }

    private static string Describe(BattleActor actor) =>
        $"{(actor as BattleMonster)?.monsterData.config.name ?? "hero"} {actor.EntityIndex} stays idle, although it could act: {actor.GetCurActionStateId()} "
        + $"at {actor.GetPosition()} in room {actor.CurScene.ID}, {(actor.AIEnable ? "" : "AI disabled, ")}"
        + $"{actor.Agent?.GetCurActionNodeStateName().Split('.')[^1]}, "
        + $"target: {actor.Agent?.Target?.GetType().Name ?? "none"} {actor.Agent?.Target?.GetPosition()}";
}
