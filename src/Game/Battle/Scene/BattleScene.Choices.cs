using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Scene;

// Choosing one enemy, among a list or in the whole room. Of equals the first is taken; in the room monsters come before heroes.
// With isFace only enemies in front count, with isOnlyMaster only those that nobody has summoned. Null when there is none.
public partial class BattleScene
{
    private enum Preference { Closest, Farthest, MostHp, LeastHp }

    public BattleUnit? GetClosestEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster), Preference.Closest);

    public BattleUnit? GetFarestEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster), Preference.Farthest);

    public BattleUnit? GetMaxHpEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster), Preference.MostHp);

    public BattleUnit? GetMinHpEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster), Preference.LeastHp);

    public BattleUnit? GetRandomEnemy(BattleUnit unit, bool isFace, int range, bool isOnlyMaster) => Draw(new Search(unit, isFace, range, isOnlyMaster));

    public BattleUnit? GetClosestEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster, list), Preference.Closest);

    public BattleUnit? GetFarestEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster, list), Preference.Farthest);

    public BattleUnit? GetMaxHpEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster, list), Preference.MostHp);

    public BattleUnit? GetMinHpEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        Choose(new Search(unit, isFace, range, isOnlyMaster, list), Preference.LeastHp);

    public BattleUnit? GetRandomEnemy(BattleUnit unit, IReadOnlyList<BattleUnit> list, bool isFace, int range, bool isOnlyMaster) =>
        Draw(new Search(unit, isFace, range, isOnlyMaster, list));

    /// <summary>The nearest hostile monster of a type, or of any for None. Unlike the other choices it finds unseen ones too.</summary>
    public BattleMonster? GetClosestMonster(BattleUnit unit, MONSTER_TYPE monsterType, bool isFace, int range)
    {
        BattleMonster? closest = null;
        int least = int.MaxValue;
        foreach (var monster in m_Monsters)
        {
            if (!IsLiveEnemy(monster, unit.Camp) || monsterType != MONSTER_TYPE.None && monsterType != monster.monsterType)
                continue;
            int distance = unit.GetPosition().Distance2D(monster.GetPosition());
            if (distance <= range && distance < least && (!isFace || unit.IsFace(monster)))
                (closest, least) = (monster, distance);
        }
        return closest;
    }

    private BattleUnit? Choose(in Search search, Preference preference)
    {
        bool onGround = preference is Preference.Closest or Preference.Farthest;
        BattleUnit? best = null;
        int least = int.MaxValue;
        for (int i = 0, count = CountCandidates(search); i < count; i++)
        {
            var candidate = GetCandidate(search, i);
            if (!search.Finds(candidate, onGround))
                continue;
            // Distances are compared as whole numbers, not as squares: that decides which of them are equal.
            int measure = onGround ? search.Unit.GetPosition().Distance2D(candidate.GetPosition()) : candidate.UnitData?.Attr?.HP ?? 0;
            if (preference is Preference.Farthest or Preference.MostHp)
                measure = -measure;
            if (measure < least)
                (best, least) = (candidate, measure);
        }
        return best;
    }

    /// <summary>Uses the battle's dice only when there is somebody to draw.</summary>
    private BattleUnit? Draw(in Search search)
    {
        var found = ObjectPool<List<BattleUnit>>.Alloc();
        for (int i = 0, count = CountCandidates(search); i < count; i++)
            if (GetCandidate(search, i) is var candidate && search.Finds(candidate, onGround: false))
                found.Add(candidate);
        var drawn = found.Count > 0 ? found[BattleRandom.RandomRange(0, found.Count)] : null;
        ObjectPool<List<BattleUnit>>.Free(found);
        return drawn;
    }

    private int CountCandidates(in Search search) => search.Among?.Count ?? ActorCount;
    private BattleUnit GetCandidate(in Search search, int index) => search.Among == null ? MonstersFirst(index) : search.Among[index];

    private readonly record struct Search(BattleUnit Unit, bool IsFace, int Range, bool IsOnlyMaster, IReadOnlyList<BattleUnit>? Among = null)
    {
        public bool Finds(BattleUnit other, bool onGround) =>
            IsLiveEnemy(other, Unit.Camp) && !(IsOnlyMaster && other.HasMaster()) && !IsUnseen(other)
            && IsWithin(Square(Unit.GetPosition(), other, onGround), Range) && (!IsFace || Unit.IsFace(other));
    }
}
