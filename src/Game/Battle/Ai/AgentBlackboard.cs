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
    internal const int HpOfThings = 1;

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
        Collect(unit, isOnlyMaster);
        return enemys.Count == 0 ? null : enemys[BattleRandom.RandomRange(0, enemys.Count)];
    }

    public BattleUnit? GetEnemyNearest(BattleUnit unit, FVector3 sourcePos, bool isOnlyMaster)
    {
        Collect(unit, isOnlyMaster);
        // Heroes let the beaten fall, which may take long, and turn to the others meanwhile.
        if (unit is BattleHero && enemys.Exists(static enemy => enemy is BattleActor && HpOf(enemy) > 0))
            enemys.RemoveAll(static enemy => HpOf(enemy) <= 0);
        return Least(sourcePos, static (enemy, from) => from.Distance2D(enemy.GetPosition()));
    }

    public BattleUnit? GetEnemyNearestWithMonsterType(BattleUnit unit, FVector3 sourcePos, MONSTER_TYPE monsterType)
    {
        Collect(unit, false);
        return Least((sourcePos, monsterType), static (enemy, wanted) =>
            enemy is BattleMonster { Type: ENTITY_TYPE.Monster } monster && monster.monsterType == wanted.monsterType
                ? wanted.sourcePos.Distance2D(enemy.GetPosition())
                : null);
    }

    public BattleUnit? GetEnemyLowHp(BattleUnit unit, bool isOnlyMaster) => GetEnemyByHp(unit, isOnlyMaster, 1);
    public BattleUnit? GetEnemyHighHp(BattleUnit unit, bool isOnlyMaster) => GetEnemyByHp(unit, isOnlyMaster, -1);

    /// <summary>The first enemy with the buff; with caster 0 whoever has cast it.</summary>
    public BattleUnit? GetEnemyWithBuffIdAndCaster(BattleUnit unit, int buffId, int casterId)
    {
        Collect(unit, false);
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
    public int GetEnemyMonsterNum(MONSTER_TYPE monsterType, UNIT_CAMP camp) => Count((monsterType, camp), static (monster, wanted) =>
        monster.Camp != wanted.camp && monster.monsterType != MONSTER_TYPE.Invisible
        && (wanted.monsterType == MONSTER_TYPE.None || monster.monsterType == wanted.monsterType));

    /// <summary>The monsters of a camp, dead ones included; of every row with 0.</summary>
    public int GetMonsterNum(int monsterId, UNIT_CAMP camp) => Count((monsterId, camp), static (monster, wanted) =>
        monster.Camp == wanted.camp && (wanted.monsterId == 0 || monster.UnitData.MonsterData!.id == wanted.monsterId));

    public void Dispose()
    {
        enemys.Clear();
        _instance = null;
    }

    private BattleUnit? GetEnemyByHp(BattleUnit unit, bool isOnlyMaster, int sign)
    {
        Collect(unit, isOnlyMaster);
        return Least(sign, static (enemy, sign) => HpOf(enemy) * sign);
    }

    private static int? HpOf(BattleUnit unit) => unit is BattleActor ? unit.UnitData.Attr?.HP : HpOfThings;

    private void Collect(BattleUnit unit, bool isOnlyMaster)
    {
        enemys.Clear();
        Scene?.GetAllEnemy(unit.Camp, enemys, unit.GetSceneTag());
        if (isOnlyMaster)
            enemys.RemoveAll(static enemy => enemy.MasterId != 0);
    }

    /// <summary>The enemy with the smallest measure, among those that have one.</summary>
    private BattleUnit? Least<T>(T argument, Func<BattleUnit, T, int?> measure)
    {
        BattleUnit? found = null;
        int least = 0;
        foreach (var enemy in enemys)
        {
            if (measure(enemy, argument) is { } value && (found == null || value < least))
                (found, least) = (enemy, value);
        }
        return found;
    }

    private static int Count<T>(T argument, Func<BattleMonster, T, bool> counts)
    {
        if (Scene is not { } scene)
            return 0;
        int count = 0;
        foreach (var monster in scene.GetAllMonster())
        {
            if (counts(monster, argument))
                count++;
        }
        return count;
    }
}
