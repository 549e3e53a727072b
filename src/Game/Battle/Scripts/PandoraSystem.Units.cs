using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Functions for finding units. Unless stated otherwise, only living units are returned, and distances ignore differences in height. If isOnlyMaster is set,
// units that have a master are skipped.
public static partial class PandoraSystem
{
    /// <summary>Returns an object if the unit exists, otherwise nil. Scripts can only use it to check for nil, because it has no accessible members.</summary>
    public static BattleUnit? GetEntity(int entityId) => GetUnit(entityId);

    /// <summary>Returns the id of the local player's hero. Only use it for display purposes, because the result differs between clients.</summary>
    public static int GetMainActorEntityId() => GetMainActor()?.EntityIndex ?? 0;

    /// <summary>Returns all heroes, including dead ones, or nil if there are none.</summary>
    public static int[]? GetAllHeros() => GetIdsOrNullIfEmpty(CurScene?.GetAllHeros());

    /// <summary>Returns all monsters, including dead ones.</summary>
    public static int[] GetAllMonsterEntityIds() => CurScene is { } scene ? GetIds(scene.GetAllMonster()) : [];

    /// <summary>
    /// Returns the attackable enemies within the given distance, or nil if there are none. The distance is in units of 0.1 mm, and 0 means no limit.
    /// </summary>
    public static int[]? GetAllEnemys(int ownerId, int distance)
    {
        using var found = new PooledUnitList<BattleUnit>();
        if (GetUnit(ownerId) is { } owner)
            CurScene!.GetAllEnemyDis2D(owner.Camp, owner.GetPosition(), found.Units, GetRangeOrMax(distance));
        return GetIdsOrNullIfEmpty(found.Units);
    }

    /// <summary>
    /// Returns the first living hero that is close enough to pick up an object, or -1 if there is none. distance is the maximum 3D distance in millimetres from
    /// the hero to the point on the ground below the object. ownerId is unused.
    /// </summary>
    public static int GetPickBallHeroId(int ownerId, int ballId, int distance)
    {
        if (GetUnit(ballId)?.GetXZPosition() is not { } ball)
            return -1;
        foreach (var hero in CurScene!.GetAllHeros())
        {
            if (hero.IsAlive() && hero.GetPosition().Distance3D(ball) <= MillimetresToPositionUnits(distance))
                return hero.EntityIndex;
        }
        return -1;
    }

    /// <summary>
    /// Returns the units inside a sphere: the actor's allies (excluding the actor) if camp is 0, otherwise its enemies. The centre is in ten-thousandths of a
    /// metre, and distance is the radius in millimetres.
    /// </summary>
    public static int[] GetRangeEnemy(int actorId, int posX, int posY, int posZ, int camp, int distance)
    {
        if (GetUnit(actorId) is not { } actor)
            return [];
        var wanted = camp == 0 || actor.IsNeutral() ? actor.Camp : actor.Camp == UNIT_CAMP.Hero ? UNIT_CAMP.Enemy : UNIT_CAMP.Hero;
        return FindActorIds(actor, new(UnitSide.Any) { ExcludeSelf = true },
            (wanted, centre: new FVector3(posX, posY, posZ), range: MillimetresToPositionUnits(distance)),
            static (other, key) => other.Camp == key.wanted && other.GetPosition().Distance3D(key.centre) <= key.range);
    }

    /// <summary>
    /// Returns all units of other teams, including neutral ones, inside a vertical cylinder. The cylinder is centred on (posX, posZ), and its top is at y =
    /// height. posX, posZ and height are in ten-thousandths of a metre. distance is the radius in millimetres. posY is ignored.
    /// </summary>
    public static int[] GetEnemysByBox(int unitId, int posX, int posY, int posZ, int distance, int height)
    {
        var unit = GetUnit(unitId);
        return FindActorIds(unit, new(UnitSide.Any, MillimetresToPositionUnits(distance)) { Center = new(posX, 0, posZ) }, (unit, height),
            static (other, key) => !other.IsFriend(key.unit) && other.GetPosition().y <= key.height);
    }

    /// <summary>Despite its name, returns the actor's allies, excluding the actor itself. The distance is in millimetres.</summary>
    public static int[] GetAllEnemysWithUnit(int actorId, int distance) =>
        FindActorIds(GetUnit(actorId), new(UnitSide.Friend, MillimetresToPositionUnits(distance)) { ExcludeSelf = true });

    /// <summary>
    /// Returns the unit's living allies, except summons and other units that have a master. The distance is in millimetres; 0 means unlimited.
    /// </summary>
    public static int[] GetAllFriendsWithUnit(int unitId, bool includeSelf, int distance = 0) =>
        FindActorIds(GetUnit(unitId), new(UnitSide.Friend, GetRangeOrUnlimited(MillimetresToPositionUnits(distance)))
        {
            ExcludeSelf = !includeSelf,
            ExcludeOwnedUnits = true
        });

    /// <summary>
    /// Returns allies if campType is 0, enemies if it is 1, otherwise all units. The distance is in millimetres; 0 means unlimited.
    /// Units that have a master are skipped, except for JobSummon monsters if includeJobSummon is set.
    /// </summary>
    public static int[] GetCampUnitWithUnit(int unitId, bool includeSelf, int campType, bool includeJobSummon, int distance = 0)
    {
        var unit = GetUnit(unitId);
        var side = campType switch { 0 => UnitSide.Friend, 1 => UnitSide.Enemy, _ => UnitSide.Any };
        return FindActorIds(unit, new(side, GetRangeOrUnlimited(MillimetresToPositionUnits(distance)))
        {
            ExcludeSelf = !includeSelf,
            ExcludeOwnedUnits = !includeJobSummon
        },
            (unit, side),
            static (other, key) => !other.HasMaster()
                || other is BattleMonster { monsterType: MONSTER_TYPE.JobSummon } && GetUnit(other.MasterId) is { } master
                && IsOnSide(key.side, key.unit!, master));
    }

    /// <summary>
    /// Returns the enemies in range. If rangeType is 0, the range is a sphere of radius x. If it is 1, enemies must be within x of the unit along the x axis
    /// and within y along the z axis. x and y are in ten-thousandths of a metre.
    /// </summary>
    public static int[] GetRangeEnemyWithUnit(int actorId, int rangeType, int x, int y)
    {
        using var found = new PooledUnitList<BattleActor>();
        if (GetUnit(actorId) is { } actor)
            CurScene!.GetRangeEnemy(actor, rangeType, found.Units, false, [x, y]);
        return GetIds(found.Units);
    }

    /// <summary>
    /// Returns the actor's enemies if isEnemy is true, otherwise its allies, including the actor itself. distance: the maximum distance in units of 0.1 mm (0 =
    /// unlimited). isFace: only return units that are face to face with the actor. isOnlyMaster: return nothing if the actor has a master.
    /// </summary>
    public static int[] GetRangeFaceUnit(int actorId, int distance, bool isEnemy, bool isFace, bool isOnlyMaster) =>
        GetUnit(actorId) is not { } actor || isOnlyMaster && actor.HasMaster() ? []
        : FindActorIds(actor, new(GetSide(isEnemy), GetRangeOrUnlimited(distance)), (actor, isFace), static (other, key) => !key.isFace
            || AreFacingEachOther(key.actor, other));

    /// <summary>
    /// Returns the actor's enemies, or its allies including the actor, within a rectangle centred on the actor. rectX is half the size of the rectangle along
    /// the x axis, but rectY is its full size along the z axis, both in ten-thousandths of a metre. If either is 0, units at any distance are returned. If
    /// isFace is set, only units that the actor is facing and that face the actor are returned. If isOnlyMaster is set, units that have a master are skipped.
    /// </summary>
    public static int[] GetRectRangeFaceUnit(int actorId, int rectX, int rectY, bool isEnemy, bool isFace, bool isOnlyMaster)
    {
        var actor = GetUnit(actorId);
        return FindActorIds(actor, new(GetSide(isEnemy)) { ExcludeOwnedUnits = isOnlyMaster }, (actor: actor!, rectX, rectY, isFace),
            static (other, key) =>
        {
            var way = (other.GetPosition() - key.actor.GetPosition()).abs;
            bool isInside = key.rectX < 1 || key.rectY < 1 || way.x <= key.rectX && way.z <= key.rectY / 2;
            return isInside && (!key.isFace || AreFacingEachOther(key.actor, other));
        });
    }

    /// <summary>
    /// Returns the enemies in a sector in front of the actor, or nil if there are none. Monsters come first in the result. angle is the maximum angle to each
    /// side of the actor's forward direction, in degrees. distance is the maximum 3D distance and height is the maximum height, both measured from the actor's
    /// position plus the offset, which is in world coordinates. All lengths are in ten-thousandths of a metre.
    /// </summary>
    public static int[]? GetFaceFanShapedUnits(int actorId, int angle, int distance, int height, int offsetX, int offsetY, int offsetZ)
    {
        if (GetUnit(actorId) is not { } actor)
            return null;
        using var found = new PooledUnitList<BattleUnit>();
        CurScene!.GetFaceRangeEnemy(actor, BattleHelper.AngleToRadian(new FFactor(angle * 1000L)), found.Units, false);
        found.KeepMatching((centre: actor.GetPosition() + new FVector3(offsetX, offsetY, offsetZ), distance, height), static (other, key) =>
        {
            var way = other.GetPosition() - key.centre;
            return way.y >= 0 && way.y <= key.height && way.magnitude < (long)key.distance + other.GetHurtRadius().integer;
        });
        return GetIdsOrNullIfEmpty(found.Units);
    }

    /// <summary>
    /// Returns the nearest enemy monster in front of the unit, or 0 if there is none. monsterType is a <see cref="MONSTER_TYPE"/>, or 0 for any type. distance
    /// is the search range in ten-thousandths of a metre; a range of 0 finds no monsters.
    /// </summary>
    public static int GetFaceClosetsEnemy(int ownerId, int monsterType, int distance) =>
        FindClosestEnemyMonster(ownerId, (MONSTER_TYPE)monsterType, true, distance)?.EntityIndex ?? 0;

    /// <summary>
    /// Returns the nearest enemy of an actor, or -1 if there is none. maxDis is the maximum distance in ten-thousandths of a metre, or 0 for no limit. If
    /// isFace is set, only enemies in front of the actor are considered.
    /// </summary>
    public static int GetClosestEnemy(int unitId, int maxDis, bool isOnlyMaster = true, bool isFace = false) =>
        GetActor(unitId) is { } actor && actor.CurScene.GetClosestEnemy(actor, isFace, GetRangeOrMax(maxDis), isOnlyMaster) is { } enemy ? enemy.EntityIndex
            : -1;

    /// <summary>
    /// Returns the farthest enemy of an actor, or 0 if there is none. maxDis is the maximum distance in ten-thousandths of a metre, or 0 for no limit. If
    /// isFace is set, only enemies in front of the actor are considered.
    /// </summary>
    public static int GetFarthestEnemy(int unitId, int maxDis, bool isOnlyMaster, bool isFace) =>
        GetActor(unitId) is { } actor && actor.CurScene.GetFarestEnemy(actor, isFace, GetRangeOrMax(maxDis), isOnlyMaster) is { } enemy ? enemy.EntityIndex : 0;

    /// <summary>Returns the enemies of an actor. The range is in ten-thousandths of a metre; 0 means unlimited.</summary>
    public static int[] GetEnemyUnitsWithRange(int unitId, int range, bool isOnlyMaster, bool isIncludeInvisible) =>
        FindActorIds(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrUnlimited(range))
        {
            ExcludeOwnedUnits = isOnlyMaster,
            ExcludeInvisibleMonsters = !isIncludeInvisible
        });

    /// <summary>Returns the living monsters with the given config id.</summary>
    public static int[] GetMonsterEntityByConfigId([RefersTo(typeof(MonsterConfig))] int configId) => GetSameCampMonsterEntityByConfigId(configId, 0);

    /// <summary>
    /// Returns the living monsters with the given config ids, in the order of these ids. If an id occurs twice, its monsters are also returned twice.
    /// </summary>
    public static int[] GetMonsterEntityByConfigIds(int[]? configIds)
    {
        using var found = new PooledUnitList<BattleMonster>();
        foreach (int configId in configIds ?? [])
        {
            using var ofKind = FindMonsters(configId, IsAliveAndHasConfigId);
            found.Units.AddRange(ofKind.Units);
        }
        return GetIds(found.Units);
    }

    /// <summary>
    /// Returns the living monsters with the given config id that are allies of the source unit, excluding the source unit itself. The distance is in
    /// ten-thousandths of a metre; 0 means unlimited. If the source unit does not exist, all monsters with this id are returned.
    /// </summary>
    public static int[] GetSameCampMonsterEntityByConfigId([RefersTo(typeof(MonsterConfig))] int configId, int srcId, int distance = 0)
    {
        using var found = FindMonsters(configId, IsAliveAndHasConfigId);
        if (GetUnit(srcId) is { } source)
            found.KeepMatching((source, filter: new UnitFilter(UnitSide.Friend, GetRangeOrUnlimited(distance)) { ExcludeSelf = true }),
                static (other, key) => key.filter.Matches(key.source, other));
        return GetIds(found.Units);
    }

    /// <summary>Returns the monsters with the given config id, including dead ones.</summary>
    public static int[] GetMonsterUnitIdByconfigId([RefersTo(typeof(MonsterConfig))] int configId)
    {
        using var found = FindMonsters(configId, static (monster, id) => id != 0 && monster.monsterData.config.id == id);
        return GetIds(found.Units);
    }

    /// <summary>Returns the number of living monsters with the given config ids.</summary>
    public static int GetMonsterNumByConfigId(int[]? monsterConfigIds)
    {
        using var found = FindMonsters(monsterConfigIds ?? [], static (monster, ids) => monster.IsAlive() && ids.Contains(monster.monsterData.config.id));
        return found.Units.Count;
    }

    /// <summary>Returns the number of living monsters with the given config ids. The same as <see cref="GetMonsterNumByConfigId"/>.</summary>
    public static int GetSceneAliveMonsters(int[]? monsterConfigIds) => GetMonsterNumByConfigId(monsterConfigIds);

    /// <summary>Returns the number of the unit's living allies, excluding the unit itself.</summary>
    public static int GetSameCampUnitNum(int unitId, bool onlyMaster)
    {
        using var found = FindActors(GetUnit(unitId), new(UnitSide.Friend) { ExcludeSelf = true, ExcludeOwnedUnits = onlyMaster });
        return found.Units.Count;
    }

    private static int GetRangeOrMax(int range) => range == 0 ? int.MaxValue : range;
    private static bool IsAliveAndHasConfigId(BattleMonster monster, int configId) => monster.IsAlive() && monster.monsterData.config.id == configId;

    private static bool AreFacingEachOther(BattleUnit actor, BattleUnit other) =>
        other.GetFaceDirection() != actor.GetFaceDirection() && other.GetPosition().x.CompareTo(actor.GetPosition().x) != -actor.GetFaceDirection();

    private static BattleMonster? FindClosestEnemyMonster(int ownerId, MONSTER_TYPE type, bool isFace, int distance) =>
        GetUnit(ownerId) is { } owner ? CurScene!.GetClosestMonster(owner, type, isFace, distance) : null;
}
