using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Scripts;

// Helper functions for finding heroes and monsters. Unless stated otherwise, they return only living units, with heroes before monsters. Units that the scene
// layers hide from the searching unit are only returned if the search covers all allies.
public static partial class PandoraSystem
{
    private const long UnlimitedRange = long.MaxValue;

    private enum UnitSide { Any, Friend, Enemy }

    /// <summary>Criteria for a unit search, such as team and distance. They are relative to the searching unit.</summary>
    private readonly record struct UnitFilter(UnitSide Side, long Range = UnlimitedRange)
    {
        public bool ExcludeSelf { get; init; }
        public bool ExcludeUnitsWithMaster { get; init; }
        /// <summary>Whether to exclude monsters of type Invisible, which are helpers that attack on behalf of their master.</summary>
        public bool ExcludeInvisibleMonsters { get; init; }

        /// <summary>The centre of the search range, or null for the position of the searching unit. Height is ignored.</summary>
        public FVector3? Center { get; init; }

        /// <summary>Whether the search covers the whole party, which can be split between the scene layers.</summary>
        private bool CoversAllAllies => Side == UnitSide.Friend && Range == UnlimitedRange;

        public bool Matches(BattleUnit unit, BattleActor other) =>
            MatchesSide(Side, unit, other) && (CoversAllAllies || unit.CurScene.IsReachableFromLayer(unit.GetSceneTag(), other))
            && !(ExcludeSelf && other == unit) && !(ExcludeUnitsWithMaster && other.HasMaster())
            && !(ExcludeInvisibleMonsters && IsInvisibleMonster(other))
            && (Range == UnlimitedRange || (Center ?? unit.GetPosition()).Distance2D(other.GetPosition()) <= Range);
    }

    /// <summary>A pooled list of units. Each search needs its own list, because scripts can start a search during another one.</summary>
    private readonly struct PooledUnitList<T>() : IDisposable where T : BattleUnit
    {
        public List<T> Units { get; } = ObjectPool<List<T>>.Alloc();

        /// <summary>
        /// Keeps only the units that match the predicate. Pass any values that the predicate needs through <paramref name="key"/>, to avoid allocating a
        /// closure.
        /// </summary>
        public void KeepMatching<TKey>(TKey key, Func<T, TKey, bool> predicate)
        {
            int kept = 0;
            for (int i = 0; i < Units.Count; i++)
            {
                if (predicate(Units[i], key))
                    Units[kept++] = Units[i];
            }
            Units.RemoveRange(kept, Units.Count - kept);
        }

        public void Dispose() => ObjectPool<List<T>>.Free(Units);
    }

    private static bool MatchesSide(UnitSide side, BattleUnit unit, BattleUnit other) => side switch
    {
        UnitSide.Friend => unit.IsFriend(other),
        UnitSide.Enemy => unit.IsEnemy(other),
        _ => true,
    };

    private static UnitSide GetSide(bool isEnemy) => isEnemy ? UnitSide.Enemy : UnitSide.Friend;
    private static long MillimetresToPositionUnits(int distance) => distance * 10L;
    private static long GetRangeOrUnlimited(long range) => range < 1 ? UnlimitedRange : range;

    /// <summary>Returns all living heroes and monsters that match the filter. BattleSummon units are excluded.</summary>
    private static PooledUnitList<BattleActor> FindActors(BattleUnit? unit, in UnitFilter filter)
    {
        var found = new PooledUnitList<BattleActor>();
        if (unit == null)
            return found;
        CurScene!.GetAllActor(found.Units);
        found.KeepMatching((unit, filter), static (other, key) => key.filter.Matches(key.unit, other));
        return found;
    }

    private static int[] FindActorIds(BattleUnit? unit, in UnitFilter filter)
    {
        using var found = FindActors(unit, filter);
        return GetIds(found.Units);
    }

    private static int[] FindActorIds<TKey>(BattleUnit? unit, in UnitFilter filter, TKey key, Func<BattleActor, TKey, bool> predicate)
    {
        using var found = FindActors(unit, filter);
        found.KeepMatching(key, predicate);
        return GetIds(found.Units);
    }

    /// <summary>Returns all matching monsters, including dead ones, in the order in which the scene stores them.</summary>
    private static PooledUnitList<BattleMonster> FindMonsters<TKey>(TKey key, Func<BattleMonster, TKey, bool> predicate)
    {
        var found = new PooledUnitList<BattleMonster>();
        if (CurScene is { } scene)
            found.Units.AddRange(scene.GetAllMonster());
        found.KeepMatching(key, predicate);
        return found;
    }

    /// <summary>Returns the id of the unit in the list that is nearest to the given unit, or 0 if the list is empty. Ignores differences in height.</summary>
    private static int FindNearestId<T>(List<T> units, BattleUnit to) where T : BattleUnit
    {
        int nearest = 0;
        long minDistance = UnlimitedRange;
        foreach (T unit in units)
        {
            if (GetHorizontalDistance(to, unit) is var distance && distance < minDistance)
                (nearest, minDistance) = (unit.EntityIndex, distance);
        }
        return nearest;
    }

    private static int GetHorizontalDistance(BattleUnit a, BattleUnit b) => a.GetPosition().Distance2D(b.GetPosition());

    private static int[] GetIds<T>(List<T> units) where T : BattleUnit
    {
        int[] ids = units.Count == 0 ? [] : new int[units.Count];
        for (int i = 0; i < ids.Length; i++)
            ids[i] = units[i].EntityIndex;
        return ids;
    }

    private static int[]? GetIdsOrNullIfEmpty<T>(List<T>? units) where T : BattleUnit => units is { Count: > 0 } ? GetIds(units) : null;
}
