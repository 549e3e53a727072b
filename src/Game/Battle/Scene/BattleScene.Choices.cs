using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Scene;

// Selects targets for the AI, skills and scripts. Enemies that have HP left are preferred to dying ones, which can still be hit. If several candidates are
// equally suitable, the first one is selected. If isFace is set, enemies behind the unit are ignored. If isOnlyMaster is set, enemies that have a master, such
// as summons, are ignored. Monsters of type Invisible are always ignored, except by GetClosestMonster. Units hidden by a buff are not ignored.
public partial class BattleScene
{
    private enum TargetPreference { Closest, Farthest, MaxHp, MinHp }

    public BattleUnit? GetClosestEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster), TargetPreference.Closest);

    public BattleUnit? GetFarestEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster), TargetPreference.Farthest);

    public BattleUnit? GetMaxHpEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster), TargetPreference.MaxHp);

    public BattleUnit? GetMinHpEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster), TargetPreference.MinHp);

    public BattleUnit? GetRandomEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        PickRandomEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster));

    public BattleUnit? GetClosestEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster, list), TargetPreference.Closest);

    public BattleUnit? GetFarestEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster, list), TargetPreference.Farthest);

    public BattleUnit? GetMaxHpEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster, list), TargetPreference.MaxHp);

    public BattleUnit? GetMinHpEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        FindPreferredEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster, list), TargetPreference.MinHp);

    public BattleUnit? GetRandomEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        PickRandomEnemy(new EnemySearch(unit, isFace, range, isOnlyMaster, list));

    /// <summary>Returns the closest hostile monster of the given type, or of any type if monsterType is None.</summary>
    public BattleMonster? GetClosestMonster(BattleUnit unit, MONSTER_TYPE monsterType, bool isFace, int range)
    {
        BattleMonster? closest = null;
        int lowest = int.MaxValue;
        foreach (var monster in m_Monsters)
        {
            if (!IsLivingEnemy(monster, unit.Camp, unit.GetSceneTag()) || monsterType != MONSTER_TYPE.None && monsterType != monster.monsterType)
                continue;
            int distance = unit.GetPosition().Distance2D(monster.GetPosition());
            if (distance <= range && distance < lowest && (!isFace || unit.IsFace(monster)))
                (closest, lowest) = (monster, distance);
        }
        return closest;
    }

    private BattleUnit? FindPreferredEnemy(in EnemySearch search, TargetPreference preference)
    {
        bool is2D = preference is TargetPreference.Closest or TargetPreference.Farthest;
        BattleUnit? best = null;
        bool isBestDying = true;
        int lowest = int.MaxValue;
        for (int i = 0, count = CountCandidates(search); i < count; i++)
        {
            var candidate = GetCandidate(search, i);
            if (!search.Matches(this, candidate, is2D))
                continue;
            // Do not compare squared distances: enemies with the same rounded distance must count as equally far away.
            int score = is2D ? search.Unit.GetPosition().Distance2D(candidate.GetPosition()) : candidate.UnitData?.Attr?.HP ?? 0;
            if (preference is TargetPreference.Farthest or TargetPreference.MaxHp)
                score = -score;
            bool isDying = candidate.IsReadyDead();
            if (isDying == isBestDying ? score < lowest : isBestDying)
                (best, isBestDying, lowest) = (candidate, isDying, score);
        }
        return best;
    }

    /// <summary>Returns a random enemy. Does not use the random number generator if there are no candidates.</summary>
    private BattleUnit? PickRandomEnemy(in EnemySearch search)
    {
        var found = ObjectPool<List<BattleUnit>>.Alloc();
        for (int i = 0, count = CountCandidates(search); i < count; i++)
            if (GetCandidate(search, i) is var candidate && search.Matches(this, candidate, is2D: false))
                found.Add(candidate);
        if (found.Exists(static unit => !unit.IsReadyDead()))
            found.RemoveAll(static unit => unit.IsReadyDead());
        var drawn = found.Count > 0 ? found[BattleRandom.RandomRange(0, found.Count)] : null;
        ObjectPool<List<BattleUnit>>.Free(found);
        return drawn;
    }

    private int CountCandidates(in EnemySearch search) => search.Candidates?.Count ?? ActorCount;
    private BattleUnit GetCandidate(in EnemySearch search, int index) =>
        search.Candidates == null ? GetActorMonstersFirst(index) : search.Candidates[index];

    private readonly record struct EnemySearch(BattleUnit Unit, bool IsFace, int Range, bool IsOnlyMaster, IReadOnlyList<BattleUnit>? Candidates = null)
    {
        public bool Matches(BattleScene scene, BattleUnit other, bool is2D) =>
            scene.IsLivingEnemy(other, Unit.Camp, Unit.GetSceneTag()) && !(IsOnlyMaster && other.HasMaster()) && !IsInvisibleMonster(other)
            && IsWithinRange(GetSquaredDistance(Unit.GetPosition(), other, is2D), Range) && (!IsFace || Unit.IsFace(other));
    }
}
