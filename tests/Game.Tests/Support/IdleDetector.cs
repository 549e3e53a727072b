namespace Frameward.Game.Tests.Support;

/// <summary>Finds who fights by himself and gives up: he stands or runs on the spot, though he could get on. It looks after each step.</summary>
public sealed class IdleDetector
{
    private const int NoRoomId = -1;

    /// <summary>Where each was last, how far his legs have taken him since he did something, and for how long he could have done more.</summary>
    private readonly Dictionary<BattleActor, (FVector3 Place, FVector3 Way, int Ms)> _idleStates = [];

    private readonly List<BattleUnit> _enemies = [];

    /// <summary>For how long anybody may do nothing. Over a slow line his player's orders keep him waiting.</summary>
    public int MaxIdleMs { get; init; } = 5_000;

    /// <summary>Who stays within it only runs on the spot.</summary>
    public int MinRunDistance { get; init; } = 10_000;

    /// <summary>
    /// Minds that somebody has made for fighting see all enemies. Others need only go to the one they have chosen, and do what they like when so near.
    /// </summary>
    public int? NearDistance { get; init; }

    /// <summary>Whom it has found just now, or null.</summary>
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
                runOffset += actor is BattleHero ? at - place : (at - place).abs; // monsters pace while their skills cool down
            if (actor.IsOnFreeSkill() || runOffset.magnitude2D > MinRunDistance || !IsFightingOnItsOwn(actor))
                (runOffset, idleMs) = (FVector3.zero, 0);
            else if ((isRunning || actor.GetCurActionStateId() == ACTION_STATE.Idle) && CanAct(actor)) // whatever stuns or throws him only takes time out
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
        && (actor is not BattleMonster || actor.GetAllSkills().Exists(skill => !skill.IsQteSkill)); // only a button leads to a follow-up

    /// <summary>Only two or so of them strike at once. The others may stand for twice as long, but not run on the spot.</summary>
    private static bool AttacksInTurns(BattleActor actor) => actor is BattleMonster { monsterType: not MONSTER_TYPE.Boss };

    /// <summary>Who follows a master keeps to him, and fights only what comes near.</summary>
    private static bool IsFightingOnItsOwn(BattleActor actor) => actor.AIEnable
        ? actor.Agent is { IsRunning: true, FollowTarget: null }
        // His player trusts the button, and has left the stick alone. Who has given him an order waits a moment for the agent.
        : actor == actor.CurScene.MainActor && BattleManager.Instance.IsAutoFight && actor.CurScene.MainActor.MainHeroMoveDir == Vec2.Zero
            && !actor.TimerController.HasTimer("AutoEnableAI");

    /// <summary>The beaten may lie about or fly, who waits for his round cannot be hit, and a jar counts only for who has chosen it.</summary>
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

    /// <summary>A jar fills its own cells.</summary>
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

    /// <summary>An exit is open, and nobody who is led by his player has still to choose one. Who stands in it waits only for others.</summary>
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
