using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Helpers;

// Geometry helpers, and helpers for sorting and filtering unit lists.
public partial class BattleHelper
{
    private const int MaxDecimals = 14;

    private static readonly double[] _powersOfTen = [1, 1e1, 1e2, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15];
    private static readonly List<(int Distance, BattleUnit Unit)> _sortBuffer = [];

    /// <summary>
    /// Rounds a value twice: first to bitNum + 1 decimal places, then to bitNum decimal places. For example, if bitNum is 0, 1.46 becomes 1.5 and then 2.
    /// </summary>
    public static float Round(double value, int bitNum)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(bitNum);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(bitNum, MaxDecimals);
        return (float)RoundToDecimals(RoundToDecimals(value, bitNum + 1), bitNum);
    }

    public static float Round(float value, int bitNum) => Round((double)value, bitNum);

    public static FFactor AngleToRadian(FFactor angle) => FFactor.pi * angle / 180;

    /// <summary>Always returns zero, not the angle between the vectors. Existing battle scripts depend on this.</summary>
    public static FFactor GetRadian(FVector3 a, FVector3 b) => FFactor.zero;

    public static FVector3 RotateX(FVector3 dir, FFactor radian)
    {
        Rotate2D(dir.y, dir.z, radian, out float y, out float z);
        return new FVector3(dir.fx, y, z);
    }

    public static FVector3 RotateY(FVector3 dir, FFactor radian)
    {
        Rotate2D(dir.x, dir.z, radian, out float x, out float z);
        return new FVector3(x, dir.fy, z);
    }

    /// <summary>
    /// Rotates a vector around the z axis. A positive angle rotates from the y axis towards the x axis. Existing skill data depends on this direction.
    /// </summary>
    public static FVector3 RotateZ(FVector3 dir, FFactor radian)
    {
        Rotate2D(dir.y, dir.x, radian, out float y, out float x);
        return new FVector3(x, y, dir.fz);
    }

    /// <summary>Converts an angle in degrees to a facing direction: 90 (right) or 270 (left). Returns the current direction for 0 and 180.</summary>
    public static float ConvertUnitAngle(float current, float wanted)
    {
        wanted %= 360;
        return (wanted < 0 ? wanted + 360 : wanted) switch
        {
            > 0 and < 180 => 90,
            > 180 and < 360 => 270,
            _ => current,
        };
    }

    /// <summary>
    /// Returns whether any attack box intersects a defence box, and the overlap of the first such pair. Boxes beyond the given counts are ignored.
    /// </summary>
    public static bool CheckIntersect(FBox[] attackBoxes, int attackCount, FBox[] defenceBoxes, int defenceCount, out FBox overlap)
    {
        foreach (var attack in attackBoxes.AsSpan(0, attackCount))
        {
            foreach (var defence in defenceBoxes.AsSpan(0, defenceCount))
            {
                if (!attack.Intersects(defence))
                    continue;
                attack.GetIntersects(defence, out overlap);
                return true;
            }
        }
        overlap = default;
        return false;
    }

    public static bool CheckIntersect3(FBox3[] attackBoxes, int attackCount, FBox3[] defenceBoxes, int defenceCount, out FBox3 overlap)
    {
        foreach (var attack in attackBoxes.AsSpan(0, attackCount))
        {
            foreach (var defence in defenceBoxes.AsSpan(0, defenceCount))
            {
                if (!attack.Intersects(defence))
                    continue;
                attack.GetIntersects(defence, out overlap);
                return true;
            }
        }
        overlap = default;
        return false;
    }

    /// <summary>
    /// Returns the 2D cross product of (p1 - p0) and (p2 - p0). Its sign indicates whether p2 is to the left or to the right of the line from p0 to p1.
    /// </summary>
    public static float Multiply(float p1x, float p1y, float p2x, float p2y, float p0x, float p0y) => (p1x - p0x) * (p2y - p0y) - (p2x - p0x) * (p1y - p0y);

    /// <summary>Returns whether a point is inside a quadrilateral or on its edge. Heights are ignored.</summary>
    public static bool IsINRect(Vec3 point, Vec3 v0, Vec3 v1, Vec3 v2, Vec3 v3)
    {
        return GetSide(v0, v1) * GetSide(v3, v2) <= 0 && GetSide(v2, v1) * GetSide(v3, v0) <= 0;

        float GetSide(Vec3 to, Vec3 from) => Multiply(point.X, point.Z, to.X, to.Z, from.X, from.Z);
    }

    /// <summary>Converts a position relative to the current room to a world position, and clamps it to the navigation grid.</summary>
    public static FVector3 CalcFixPosInScene(int x, int y, int z)
    {
        var scene = BattleMain.Instance.BattleScene!;
        var point = new FVector3(scene.Room.Position) + new FVector3(x, y, z);
        point.x = ClampInt(point.x, scene.BlockData.GetMinX(), scene.BlockData.GetMaxX());
        point.z = ClampInt(point.z, scene.BlockData.GetMinZ(), scene.BlockData.GetMaxZ());
        return point;
    }

    public static int ClampInt(long value, int min, int max) => value <= min ? min : value >= max ? max : (int)value;

    /// <summary>
    /// Removes all units that a hitbox with the given target type cannot hit. If the type is TagList, <c>tagged</c> contains the entity ids of the valid
    /// targets.
    /// </summary>
    public static void FilterAttackBoxType<T>(List<T>? list, AttackBoxTargetType type, List<int>? tagged = null) where T : BattleUnit
    {
        if (list == null || type == AttackBoxTargetType.All)
            return;
        for (int i = list.Count - 1; i >= 0; i--)
        {
            bool isKept = type switch
            {
                AttackBoxTargetType.Hero => list[i].Type == ENTITY_TYPE.Hero,
                AttackBoxTargetType.ExcludeHero => list[i].Type != ENTITY_TYPE.Hero,
                AttackBoxTargetType.TagList => tagged != null && tagged.Contains(list[i].EntityIndex),
                _ => true,
            };
            if (!isKept)
                list.RemoveAt(i);
        }
    }

    public static bool IsDistanceSort(BattleUnitSortType type) =>
        type is >= BattleUnitSortType.PlaneDistanceNearToFar and <= BattleUnitSortType.DistanceFarToNear;

    /// <summary>Sorts units by their distance from a point, using a stable sort. Does nothing if the sort type is not based on distance.</summary>
    public static void SortList<T>(List<T>? list, BattleUnitSortType type, FVector3 from) where T : BattleUnit
    {
        if (list == null || !IsDistanceSort(type))
            return;

        bool is2D = type is BattleUnitSortType.PlaneDistanceNearToFar or BattleUnitSortType.PlaneDistanceFarToNear;
        bool isNearestFirst = type is BattleUnitSortType.PlaneDistanceNearToFar or BattleUnitSortType.DistanceNearToFar;
        foreach (var unit in list)
        {
            int distance = is2D ? from.Distance2D(unit.GetPosition()) : from.Distance3D(unit.GetPosition());
            _sortBuffer.Add((isNearestFirst ? distance : -distance, unit));
        }
        StableSort.Sort(_sortBuffer, static (a, b) => a.Distance.CompareTo(b.Distance));
        for (int i = 0; i < list.Count; i++)
            list[i] = (T)_sortBuffer[i].Unit;
        _sortBuffer.Clear();
    }

    /// <summary>
    /// Selects an enemy in the room by distance, by HP or at random. Used to place summons and to move the caster, not for projectiles. <c>resultPos</c> is the
    /// position of the enemy or the centre of its hurtbox.
    /// </summary>
    public static BattleUnit? TrajectLocateTargetPos(BattleActor actor, TRAJECTORY_POS_TYPE type, bool isHurtBoxCenter, out FVector3 resultPos)
    {
        var scene = actor.CurScene;
        var enemy = type switch
        {
            TRAJECTORY_POS_TYPE.NearestTargetPos => scene.GetClosestEnemy(actor, false, int.MaxValue, false),
            TRAJECTORY_POS_TYPE.FarestTargetPos => scene.GetFarestEnemy(actor, false, int.MaxValue, false),
            TRAJECTORY_POS_TYPE.RandomTargetPos => scene.GetRandomEnemy(actor, false, int.MaxValue, false),
            TRAJECTORY_POS_TYPE.MaxHpTargetPos => scene.GetMaxHpEnemy(actor, false, int.MaxValue, false),
            TRAJECTORY_POS_TYPE.MinHpTargetPos => scene.GetMinHpEnemy(actor, false, int.MaxValue, false),
            _ => null,
        };
        resultPos = enemy == null ? FVector3.zero : isHurtBoxCenter ? enemy.GetWorldHurtBox().GetCenter() : enemy.GetPosition();
        return enemy;
    }

    private static double RoundToDecimals(double value, int count) =>
        Math.Abs(value) < 1e16 ? Math.Round(value * _powersOfTen[count]) / _powersOfTen[count] : value;

    /// <summary>Rotates the 2D vector (a, b). A positive angle rotates from the a axis towards the b axis.</summary>
    private static void Rotate2D(int a, int b, FFactor radian, out float rotatedA, out float rotatedB)
    {
        FMath.sincos(out var sin, out var cos, radian);
        FFactor fromA = new FInt(a).factor, fromB = new FInt(b).factor;
        rotatedA = (fromA * cos - fromB * sin).single;
        rotatedB = (fromA * sin + fromB * cos).single;
    }
}
