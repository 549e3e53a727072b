namespace Frameward.App.Tests.Soak;

/// <summary>Finds monsters that do nothing for long, though they could fight and see an enemy in reach of their legs.</summary>
public sealed class Idlers
{
    private const int LongestOfBosses = 5_000 / Arena.Step, Longest = 10_000 / Arena.Step;

    /// <summary>Who stays within it only runs on the spot.</summary>
    private const int Spot = 10_000;

    /// <summary>Where each was last, how far its legs have taken it since it did something, and for how many steps it could have done more.</summary>
    private readonly Dictionary<BattleMonster, (FVector3 Place, FVector3 Way, int Steps)> _idle = [];

    private readonly List<BattleUnit> _enemies = [];

    /// <summary>Once a step. Whom it has found just now, or null.</summary>
    public BattleMonster? Find(BattleScene scene)
    {
        foreach (var monster in scene.GetAllMonster())
        {
            var at = monster.GetPosition();
            var (place, way, steps) = _idle.GetValueOrDefault(monster, (at, FVector3.zero, 0));
            bool runs = monster.GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk;
            if (runs)
                way += at - place;
            if (monster.IsOnFreeSkill() || way.magnitude2D > Spot)
                (way, steps) = (FVector3.zero, 0);
            bool idles = (runs || monster.GetCurActionStateId() == ACTION_STATE.Idle) && CouldAct(monster) && Sees(scene, monster);
            _idle[monster] = (at, way, idles ? ++steps : steps);
            if (!idles || steps != (monster.monsterType == MONSTER_TYPE.Boss ? LongestOfBosses : Longest) || !_enemies.Exists(enemy => CanReach(scene, monster, enemy)))
                continue;
            _idle[monster] = (at, FVector3.zero, 0);
            return monster;
        }
        return null;
    }

    // Who follows a master keeps to him, and fights only what comes near.
    private static bool CouldAct(BattleMonster monster) =>
        monster is { AIEnable: true, Agent: { IsRunning: true, FollowTarget: null } } && monster.IsAlive() && !monster.IsReadyDead()
        && monster.StateController.CanMove() && monster.StateController.CanAttack();

    private bool Sees(BattleScene scene, BattleMonster monster)
    {
        _enemies.Clear();
        scene.GetAllEnemy(monster.Camp, _enemies, monster.GetSceneTag());
        _enemies.RemoveAll(enemy => monster.GetPosition().Distance2D(enemy.GetPosition()) >= monster.UnitData.MonsterData!.aiSight);
        return _enemies.Count > 0;
    }

    private static bool CanReach(BattleScene scene, BattleMonster monster, BattleUnit enemy)
    {
        var cells = scene.BlockData;
        return monster.DoPathFinding(cells.CalGridByPosition(monster.GetPosition()), cells.CalGridByPosition(enemy.GetPosition()), []);
    }
}
