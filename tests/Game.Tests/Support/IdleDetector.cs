namespace Frameward.Game.Tests.Support;

/// <summary>
/// Finds units that fight on their own but do nothing: they stand still or run on the spot, although they could attack or leave the room. Call it after each
/// step.
/// </summary>
public sealed class IdleDetector
{
    private const int NoRoomId = -1;

    /// <summary>For each unit: its last position, the distance that it has run since its last action, and the time in ms for which it has been idle.</summary>
    private readonly Dictionary<BattleActor, (FVector3 Place, FVector3 Way, int Ms)> _idleStates = [];

    private readonly List<BattleUnit> _enemies = [];

    /// <summary>The time for which a unit may be idle. Increase it for slow connections, where the commands of the player arrive late.</summary>
    public int MaxIdleMs { get; init; } = 5_000;

    /// <summary>The distance that a unit has to cover while running. If it covers less, it counts as running on the spot.</summary>
    public int MinRunDistance { get; init; } = 10_000;

    /// <summary>
    /// The distance within which a unit with random behaviour may ignore its target. Such a unit only has to react to the target that it selected. If null, a
    /// unit has to react to all enemies.
    /// </summary>
    public int? NearDistance { get; init; }

    /// <summary>Updates the idle times and returns a description of a unit that has been idle for too long, or null if there is none.</summary>
    public string? FindIdleActor(BattleScene scene)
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
                runOffset += actor is BattleHero ? at - place : (at - place).abs; // monsters move back and forth while their skills cool down
            if (actor.IsOnFreeSkill() || runOffset.magnitude2D > MinRunDistance || !IsFightingOnItsOwn(actor))
                (runOffset, idleMs) = (FVector3.zero, 0);
            else if ((isRunning || actor.GetCurActionStateId() == ACTION_STATE.Idle) && CanAct(actor)) // stunned or airborne units keep their idle time
                idleMs = HasTarget(actor) || CanLeaveRoom(actor) ? idleMs + (!isRunning && AttacksInTurns(actor) ? Arena.Step / 2 : Arena.Step) : 0;
            if (idleMs >= MaxIdleMs)
            {
                (runOffset, idleMs) = (FVector3.zero, 0);
                if (_enemies.Exists(enemy => CanReach(actor, enemy)) || CanLeaveRoom(actor))
                    idleActor = actor;
            }
            _idleStates[actor] = (at, runOffset, idleMs);
        }
        return idleActor == null ? null : Describe(idleActor);
    }

    private static bool CanAct(BattleActor actor) =>
        actor.IsAlive() && !actor.IsReadyDead() && actor.CanAction() && actor.StateController.CanMove() && actor.StateController.CanAttack()
        && (actor is not BattleMonster || actor.GetAllSkills().Exists(skill => !skill.IsQteSkill)); // follow-up skills can only be started with a button

    /// <summary>
    /// Returns whether the unit is a monster other than a boss. Only a few of these attack at the same time, so the others may stand still for twice as long.
    /// </summary>
    private static bool AttacksInTurns(BattleActor actor) => actor is BattleMonster { monsterType: not MONSTER_TYPE.Boss };

    /// <summary>
    /// Returns whether the unit is controlled by the AI and does not follow a master. Followers stay close to their master and only fight nearby enemies.
    /// </summary>
    private static bool IsFightingOnItsOwn(BattleActor actor) => actor.AIEnable
        ? actor.Agent is { IsRunning: true, FollowTarget: null }
        // The local player has enabled auto-fight and does not use the stick. After a manual command, the agent starts again with a short delay.
        : actor == actor.CurScene.MainActor && BattleManager.Instance.IsAutoFight && actor.CurScene.MainActor.MainHeroMoveDir == Vec2.Zero
            && !actor.TimerController.HasTimer("AutoEnableAI");

    /// <summary>
    /// Returns whether there is an enemy to attack. Units that are down, airborne or waiting for their round do not count. Destructibles only count if the unit
    /// has selected them as its target.
    /// </summary>
    private bool HasTarget(BattleActor actor)
    {
        _enemies.Clear();
        actor.CurScene.GetAllEnemy(actor.Camp, _enemies, actor.GetSceneTag());
        _enemies.RemoveAll(enemy => !enemy.CanAction() || enemy is BattleActor { UnitData.Attr.HP: <= 0 }
            || (enemy is BattleDestructible || NearDistance != null) && enemy != actor.Agent?.Target
            || enemy.GetPosition().Distance2D(actor.GetPosition()) is var distance
                && (distance < NearDistance || actor is BattleMonster monster && distance >= monster.UnitData.MonsterData!.aiSight));
        return _enemies.Count > 0;
    }

    /// <summary>Returns whether there is a path to the enemy. A destructible blocks its own cells, so the cells around it are checked as well.</summary>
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

    /// <summary>
    /// Returns whether the hero could leave the room. It may wait if a hero under manual control has not chosen a portal yet, or if it is already standing at a
    /// portal and other heroes are missing.
    /// </summary>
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
        $"{(actor as BattleMonster)?.monsterData.config.name ?? "hero"} {actor.EntityIndex} does nothing though it could: {actor.GetCurActionStateId()} "
        + $"at {actor.GetPosition()} in room {actor.CurScene.ID}, {(actor.AIEnable ? "" : "without its agent ")}"
        + $"{actor.Agent?.GetCurActionNodeStateName().Split('.')[^1]} towards {actor.Agent?.Target?.GetType().Name ?? "nobody"} at {actor.Agent?.Target?.GetPosition()}";
}
