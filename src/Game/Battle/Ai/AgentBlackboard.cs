using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Game.Battle.Ai;

/// <summary>What the agents of a battle share: their trees, and the answers about who is in the scene. Of equals the first in the scene wins.</summary>
public sealed class AgentBlackboard
{
    /// <summary>The HP that a tree sees in a destructible, which has no attributes.</summary>
    internal const int DestructibleHp = 1;

    private static AgentBlackboard? _instance;

    // Filled anew by every question about enemies.
    private readonly List<BattleUnit> enemys = [];
    private readonly List<MainAgent> _agents = [];
    private readonly Dictionary<string, BehaviorTree?> _trees = [];

    public static AgentBlackboard Instance => _instance ??= new AgentBlackboard();

    private static BattleScene? Scene => BattleMain.Instance.BattleScene;

    public List<MainAgent> GetAgents() => _agents;

    public void AddAgent(MainAgent? agent)
    {
        if (agent != null && !_agents.Contains(agent))
            _agents.Add(agent);
    }

    public void RemoveAgent(MainAgent agent)
    {
        if (_agents.Remove(agent))
            agent.Unbind();
    }

    /// <summary>The tree of that name, read once a battle; null when it is missing or broken.</summary>
    public BehaviorTree? GetTree(string name)
    {
        if (!_trees.TryGetValue(name, out var tree))
            _trees[name] = tree = BehaviorTree.Load(name);
        return tree;
    }

    public BattleUnit? GetEnemy(BattleUnit unit, bool isOnlyMaster)
    {
        CollectEnemies(unit, isOnlyMaster);
        return enemys.Count == 0 ? null : enemys[BattleRandom.RandomRange(0, enemys.Count)];
    }

    public BattleUnit? GetEnemyNearest(BattleUnit unit, FVector3 sourcePos, bool isOnlyMaster)
    {
        CollectEnemies(unit, isOnlyMaster);
        // Heroes let the beaten fall, which may take long, and turn to the others meanwhile.
        if (unit is BattleHero && enemys.Exists(static enemy => enemy is BattleActor && GetHp(enemy) > 0))
            enemys.RemoveAll(static enemy => GetHp(enemy) <= 0);
        return FindEnemyWithMin(sourcePos, static (enemy, from) => from.Distance2D(enemy.GetPosition()));
    }

    public BattleUnit? GetEnemyNearestWithMonsterType(BattleUnit unit, FVector3 sourcePos, MONSTER_TYPE monsterType)
    {
        CollectEnemies(unit, false);
        return FindEnemyWithMin((sourcePos, monsterType), static (enemy, filter) =>
            enemy is BattleMonster { Type: ENTITY_TYPE.Monster } monster && monster.monsterType == filter.monsterType
                ? filter.sourcePos.Distance2D(enemy.GetPosition())
                : null);
    }

    public BattleUnit? GetEnemyLowHp(BattleUnit unit, bool isOnlyMaster) => GetEnemyByHp(unit, isOnlyMaster, 1);
    public BattleUnit? GetEnemyHighHp(BattleUnit unit, bool isOnlyMaster) => GetEnemyByHp(unit, isOnlyMaster, -1);

    /// <summary>The first enemy with the buff; with caster 0 whoever has cast it.</summary>
    public BattleUnit? GetEnemyWithBuffIdAndCaster(BattleUnit unit, int buffId, int casterId)
    {
        CollectEnemies(unit, false);
        foreach (var enemy in enemys)
        {
            if (enemy is BattleActor { BuffController: var buffs }
                && (casterId == 0 ? buffs.IsExitIdBuff(buffId) : buffs.IsExitIdBuffByCaster(buffId, casterId)))
                return enemy;
        }
        return null;
    }

    public bool IsMonsterAlive(int monsterId) => monsterId == 0 ? Scene?.HasMonster() == true : GetMonsterById(monsterId) != null;
    public BattleActor? GetMonsterById(int monsterId) => monsterId == 0 ? null : Scene?.GetMonsterByConfigId(monsterId);
    public bool IsOtherMonsterAlive(int monsterId) => monsterId == 0 || Scene?.HasOtherMonter(monsterId) == true;
    public BattleActor? GetActor(int actorId) => actorId == 0 ? null : Scene?.GetUnit<BattleActor>(actorId);

    /// <summary>The seen monsters of other camps, dead ones included; of every kind with None.</summary>
    public int GetEnemyMonsterNum(MONSTER_TYPE monsterType, UNIT_CAMP camp) => CountMonsters((monsterType, camp), static (monster, filter) =>
        monster.Camp != filter.camp && monster.monsterType != MONSTER_TYPE.Invisible
        && (filter.monsterType == MONSTER_TYPE.None || monster.monsterType == filter.monsterType));

    /// <summary>The monsters of a camp, dead ones included; of every row with 0.</summary>
    public int GetMonsterNum(int monsterId, UNIT_CAMP camp) => CountMonsters((monsterId, camp), static (monster, filter) =>
        monster.Camp == filter.camp && (filter.monsterId == 0 || monster.UnitData.MonsterData!.id == filter.monsterId));

    public void Dispose()
    {
        enemys.Clear();
        _instance = null;
    }

    private BattleUnit? GetEnemyByHp(BattleUnit unit, bool isOnlyMaster, int sign)
    {
        CollectEnemies(unit, isOnlyMaster);
        return FindEnemyWithMin(sign, static (enemy, sign) => GetHp(enemy) * sign);
    }

    private static int? GetHp(BattleUnit unit) => unit is BattleActor ? unit.UnitData.Attr?.HP : DestructibleHp;

    private void CollectEnemies(BattleUnit unit, bool isOnlyMaster)
    {
        enemys.Clear();
        Scene?.GetAllEnemy(unit.Camp, enemys, unit.GetSceneTag());
        if (isOnlyMaster)
            enemys.RemoveAll(static enemy => enemy.MasterId != 0);
    }

    /// <summary>The enemy with the smallest measure, among those that have one.</summary>
    private BattleUnit? FindEnemyWithMin<T>(T argument, Func<BattleUnit, T, int?> getValue)
    {
        BattleUnit? found = null;
        int minValue = 0;
        foreach (var enemy in enemys)
        {
            if (getValue(enemy, argument) is { } value && (found == null || value < minValue))
                (found, minValue) = (enemy, value);
        }
        return found;
    }

    private static int CountMonsters<T>(T argument, Func<BattleMonster, T, bool> matches)
    {
        if (Scene is not { } scene)
            return 0;
        int count = 0;
        foreach (var monster in scene.GetAllMonster())
        {
            if (matches(monster, argument))
                count++;
        }
        return count;
    }
}
