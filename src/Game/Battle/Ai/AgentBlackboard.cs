using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;

namespace Frameward.Game.Battle.Ai;

/// <summary>Shared by all agents in a battle. Holds the loaded behaviour trees and provides queries for enemies and monsters.</summary>
public sealed class AgentBlackboard
{
    /// <summary>The HP reported to behaviour trees for destructible objects, which have no attributes.</summary>
    internal const int AssumedDestructibleHp = 1;

    private static AgentBlackboard? _instance;

    // Reused by all enemy queries to avoid allocations.
    private readonly List<BattleUnit> enemys = [];
    private readonly List<MainAgent> _agents = [];
    private readonly Dictionary<string, BehaviorTree?> _treesByName = [];

    public static AgentBlackboard Instance => _instance ??= new AgentBlackboard();

    private static BattleScene? Scene => BattleMain.Instance.BattleScene;

    public List<MainAgent> GetAgents() => _agents;

    public void AddAgent(MainAgent? agent)
    {
        if (agent != null && !_agents.Contains(agent))
            _agents.Add(agent);
    }

    /// <summary>Removes the agent from the list and clears its target. The agent stays bound to its unit.</summary>
    public void RemoveAgent(MainAgent agent)
    {
        if (_agents.Remove(agent))
            agent.Unbind();
    }

    /// <summary>Returns the behaviour tree with the given name, or null if it is missing or invalid.</summary>
    public BehaviorTree? GetTree(string name)
    {
        if (!_treesByName.TryGetValue(name, out var tree))
            _treesByName[name] = tree = BehaviorTree.Load(name);
        return tree;
    }

    /// <summary>Forgets the loaded behaviour trees, so that changed files are read again.</summary>
    public void ClearTrees() => _treesByName.Clear();

    public BattleUnit? GetEnemy(BattleUnit unit, bool isOnlyMaster)
    {
        CollectEnemies(unit, isOnlyMaster);
        return enemys.Count == 0 ? null : enemys[BattleRandom.RandomRange(0, enemys.Count)];
    }

    public BattleUnit? GetEnemyNearest(BattleUnit unit, FVector3 sourcePos, bool isOnlyMaster)
    {
        CollectEnemies(unit, isOnlyMaster);
        // Heroes prefer enemies with HP left, because enemies at 0 HP can stay in their dying phase for a while.
        if (unit is BattleHero && enemys.Exists(static enemy => enemy is BattleActor && GetHp(enemy) > 0))
            enemys.RemoveAll(static enemy => GetHp(enemy) <= 0);
        // Follow a player who waits at a portal, instead of breaking crates first.
        if (unit is BattleHero && Scene?.FindLeader()?.BattleDoor != null)
            enemys.RemoveAll(static enemy => enemy is BattleDestructible);
        return FindEnemyWithMinValue(sourcePos, static (enemy, from) => from.Distance2D(enemy.GetPosition()));
    }

    public BattleUnit? GetEnemyNearestWithMonsterType(BattleUnit unit, FVector3 sourcePos, MONSTER_TYPE monsterType)
    {
        CollectEnemies(unit, false);
        return FindEnemyWithMinValue((sourcePos, monsterType), static (enemy, filter) =>
            enemy is BattleMonster { Type: ENTITY_TYPE.Monster } monster && monster.monsterType == filter.monsterType
                ? filter.sourcePos.Distance2D(enemy.GetPosition())
                : null);
    }

    public BattleUnit? GetEnemyLowHp(BattleUnit unit, bool isOnlyMaster) => GetEnemyWithMinOrMaxHp(unit, isOnlyMaster, 1);
    public BattleUnit? GetEnemyHighHp(BattleUnit unit, bool isOnlyMaster) => GetEnemyWithMinOrMaxHp(unit, isOnlyMaster, -1);

    /// <summary>Returns the first enemy that has the buff. If casterId is 0, the buff can come from any caster.</summary>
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

    /// <summary>
    /// Returns whether any monster with the given id is alive. If monsterId is 0, returns whether any enemies of the first player are left in the room.
    /// </summary>
    public bool IsMonsterAlive(int monsterId) => monsterId == 0 ? Scene?.HasMonster() == true : GetMonsterById(monsterId) != null;
    /// <summary>Returns the first living monster with the given config id.</summary>
    public BattleActor? GetMonsterById(int monsterId) => monsterId == 0 ? null : Scene?.GetMonsterByConfigId(monsterId);
    /// <summary>
    /// Returns whether the enemy team has any monster in the room whose id differs from monsterId. Dead monsters count until their bodies are removed,
    /// except for bosses. Always returns true if monsterId is 0.
    /// </summary>
    public bool IsOtherMonsterAlive(int monsterId) => monsterId == 0 || Scene?.HasOtherMonter(monsterId) == true;
    public BattleActor? GetActor(int actorId) => actorId == 0 ? null : Scene?.GetUnit<BattleActor>(actorId);

    /// <summary>
    /// Returns the number of monsters of a type that are enemies of the given team, including dead ones whose bodies have not been removed yet. If the type is
    /// None, counts all types except Invisible.
    /// </summary>
    public int GetEnemyMonsterNum(MONSTER_TYPE monsterType, UNIT_CAMP camp) => CountMonsters((monsterType, camp), static (monster, filter) =>
        monster.Camp != filter.camp && monster.monsterType != MONSTER_TYPE.Invisible
        && (filter.monsterType == MONSTER_TYPE.None || monster.monsterType == filter.monsterType));

    /// <summary>
    /// Returns the number of monsters with the given id on the given team, including dead ones whose bodies have not been removed yet. If monsterId is 0,
    /// counts all monsters on the team.
    /// </summary>
    public int GetMonsterNum(int monsterId, UNIT_CAMP camp) => CountMonsters((monsterId, camp), static (monster, filter) =>
        monster.Camp == filter.camp && (filter.monsterId == 0 || monster.UnitData.MonsterData!.id == filter.monsterId));

    public void Dispose()
    {
        enemys.Clear();
        _instance = null;
    }

    private BattleUnit? GetEnemyWithMinOrMaxHp(BattleUnit unit, bool isOnlyMaster, int sign)
    {
        CollectEnemies(unit, isOnlyMaster);
        return FindEnemyWithMinValue(sign, static (enemy, sign) => GetHp(enemy) * sign);
    }

    private static int? GetHp(BattleUnit unit) => unit is BattleActor ? unit.UnitData.Attr?.HP : AssumedDestructibleHp;

    /// <summary>Fills enemys with the living enemies that the unit can attack from its scene layer.</summary>
    private void CollectEnemies(BattleUnit unit, bool isOnlyMaster)
    {
        enemys.Clear();
        Scene?.GetAllEnemy(unit.Camp, enemys, unit.GetSceneTag());
        if (isOnlyMaster)
            enemys.RemoveAll(static enemy => enemy.MasterId != 0);
    }

    /// <summary>
    /// Returns the enemy for which <paramref name="getValue"/> returns the lowest value, or the first such enemy if there are several. Enemies whose value is
    /// null are skipped.
    /// </summary>
    private BattleUnit? FindEnemyWithMinValue<T>(T argument, Func<BattleUnit, T, int?> getValue)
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
