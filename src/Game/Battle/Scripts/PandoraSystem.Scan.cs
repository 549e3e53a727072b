using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Scripts;

// The one walk over the living heroes and monsters, in that order, which the pickers share.
public static partial class PandoraSystem
{
    private const long NoLimit = long.MaxValue;

    private enum Side { Any, Own, Enemy }

    /// <summary>Whom a scan takes, as seen from the unit that asks.</summary>
    private readonly record struct Filter(Side Side, long Range = NoLimit)
    {
        public bool NotSelf { get; init; }
        public bool OnlyMasters { get; init; }
        public bool NotInvisible { get; init; }

        /// <summary>From where the range counts, on the ground; null: from the unit.</summary>
        public FVector3? Centre { get; init; }

        public bool Takes(BattleUnit unit, BattleActor other) =>
            IsOn(Side, unit, other) && !(NotSelf && other == unit) && !(OnlyMasters && other.HasMaster()) && !(NotInvisible && IsInvisible(other))
            && (Range == NoLimit || (Centre ?? unit.GetPosition()).Distance2D(other.GetPosition()) <= Range);
    }

    /// <summary>A pooled list for one call: what the call does may run scripts that scan in their turn.</summary>
    private readonly struct Found<T>() : IDisposable where T : BattleUnit
    {
        public List<T> Units { get; } = ObjectPool<List<T>>.Alloc();

        /// <summary>The key is handed through so that the test captures nothing.</summary>
        public void Keep<TKey>(TKey key, Func<T, TKey, bool> fits)
        {
            int kept = 0;
            for (int i = 0; i < Units.Count; i++)
            {
                if (fits(Units[i], key))
                    Units[kept++] = Units[i];
            }
            Units.RemoveRange(kept, Units.Count - kept);
        }

        public void Dispose() => ObjectPool<List<T>>.Free(Units);
    }

    private static bool IsOn(Side side, BattleUnit unit, BattleUnit other) => side switch
    {
        Side.Own => unit.IsFriend(other),
        Side.Enemy => unit.IsEnemy(other),
        _ => true,
    };

    private static Side EnemyOrOwn(bool isEnemy) => isEnemy ? Side.Enemy : Side.Own;
    private static long Thousandths(int distance) => distance * 10L;
    private static long OrNoLimit(long range) => range < 1 ? NoLimit : range;

    private static Found<BattleActor> Scan(BattleUnit? unit, in Filter filter)
    {
        var found = new Found<BattleActor>();
        if (unit == null)
            return found;
        CurScene!.GetAllActor(found.Units);
        found.Keep((unit, filter), static (other, key) => key.filter.Takes(key.unit, other));
        return found;
    }

    private static int[] Pick(BattleUnit? unit, in Filter filter)
    {
        using var found = Scan(unit, filter);
        return Ids(found.Units);
    }

    private static int[] Pick<TKey>(BattleUnit? unit, in Filter filter, TKey key, Func<BattleActor, TKey, bool> fits)
    {
        using var found = Scan(unit, filter);
        found.Keep(key, fits);
        return Ids(found.Units);
    }

    /// <summary>Monsters in the order of their list, dead ones too.</summary>
    private static Found<BattleMonster> ScanMonsters<TKey>(TKey key, Func<BattleMonster, TKey, bool> fits)
    {
        var found = new Found<BattleMonster>();
        if (CurScene is { } scene)
            found.Units.AddRange(scene.GetAllMonster());
        found.Keep(key, fits);
        return found;
    }

    /// <summary>The first of the nearest on the ground; 0 when there is none.</summary>
    private static int Nearest<T>(List<T> units, BattleUnit to) where T : BattleUnit
    {
        int nearest = 0;
        long least = NoLimit;
        foreach (T unit in units)
        {
            if (GroundDistance(to, unit) is var distance && distance < least)
                (nearest, least) = (unit.EntityIndex, distance);
        }
        return nearest;
    }

    private static int GroundDistance(BattleUnit a, BattleUnit b) => a.GetPosition().Distance2D(b.GetPosition());

    private static int[] Ids<T>(List<T> units) where T : BattleUnit
    {
        int[] ids = units.Count == 0 ? [] : new int[units.Count];
        for (int i = 0; i < ids.Length; i++)
            ids[i] = units[i].EntityIndex;
        return ids;
    }

    private static int[]? IdsOrNil<T>(List<T>? units) where T : BattleUnit => units is { Count: > 0 } ? Ids(units) : null;
}
