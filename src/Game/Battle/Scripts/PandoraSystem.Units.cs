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
    /// <summary>Returns the unit with the given id, or nil if it does not exist. Scripts cannot access any members of the returned object.</summary>
    public static BattleUnit? GetEntity(int entityId) => GetUnit(entityId);

    /// <summary>Returns the id of the local player's hero. Only use it for display purposes, because the result differs between clients.</summary>
    public static int GetMainActorEntityId() => GetMainActor()?.EntityIndex ?? 0;

    /// <summary>Returns all heroes, including dead ones, or nil if there are none.</summary>
    public static int[]? GetAllHeros() => GetIdsOrNullIfEmpty(CurScene?.GetAllHeros());

    /// <summary>Returns all monsters, including dead ones.</summary>
    public static int[] GetAllMonsterEntityIds() => CurScene is { } scene ? GetIds(scene.GetAllMonster()) : [];

    /// <summary>Returns the attackable enemies within the given distance, or nil if there are none.</summary>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    public static int[]? GetAllEnemys(int ownerId, int distance)
    {
        using var found = new PooledUnitList<BattleUnit>();
        if (GetUnit(ownerId) is { } owner)
            CurScene!.GetAllEnemyDis2D(owner.Camp, owner.GetPosition(), found.Units, GetRangeOrMax(distance), owner.GetSceneTag());
        return GetIdsOrNullIfEmpty(found.Units);
    }

    /// <summary>Returns the id of the first living hero that is close enough to pick up an object, or -1 if there is none.</summary>
    /// <param name="ownerId">Unused.</param>
    /// <param name="distance">The maximum 3D distance in millimetres from the hero to the point on the ground below the object.</param>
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

    /// <summary>Returns the actor's allies or enemies inside a sphere around the given point. Excludes the actor itself.</summary>
    /// <param name="camp">0 for allies, any other value for enemies.</param>
    /// <param name="distance">The radius in millimetres, unlike the coordinates, which are in ten-thousandths of a metre.</param>
    public static int[] GetRangeEnemy(int actorId, int posX, int posY, int posZ, int camp, int distance)
    {
        if (GetUnit(actorId) is not { } actor)
            return [];
        var wanted = camp == 0 || actor.IsNeutral() ? actor.Camp : actor.Camp == UNIT_CAMP.Hero ? UNIT_CAMP.Enemy : UNIT_CAMP.Hero;
        return FindActorIds(actor, new(UnitSide.Any) { ExcludeSelf = true },
            (wanted, centre: new FVector3(posX, posY, posZ), range: MillimetresToPositionUnits(distance)),
            static (other, key) => other.Camp == key.wanted && other.GetPosition().Distance3D(key.centre) <= key.range);
    }

    /// <summary>Returns all units of other teams, including neutral ones, within a given radius of (posX, posZ).</summary>
    /// <param name="posY">Unused.</param>
    /// <param name="distance">The radius in millimetres, unlike the coordinates, which are in ten-thousandths of a metre.</param>
    /// <param name="height">The maximum y coordinate of the units in ten-thousandths of a metre.</param>
    public static int[] GetEnemysByBox(int unitId, int posX, int posY, int posZ, int distance, int height)
    {
        var unit = GetUnit(unitId);
        return FindActorIds(unit, new(UnitSide.Any, MillimetresToPositionUnits(distance)) { Center = new(posX, 0, posZ) }, (unit, height),
            static (other, key) => !other.IsFriend(key.unit) && other.GetPosition().y <= key.height);
    }

    /// <summary>Despite its name, returns the actor's allies, excluding the actor itself. The distance is in millimetres.</summary>
    public static int[] GetAllEnemysWithUnit(int actorId, int distance) =>
        FindActorIds(GetUnit(actorId), new(UnitSide.Friend, MillimetresToPositionUnits(distance)) { ExcludeSelf = true });

    /// <summary>Returns the unit's living allies, except summons and other units that have a master.</summary>
    /// <param name="distance">The maximum distance in millimetres. 0 = unlimited.</param>
    public static int[] GetAllFriendsWithUnit(int unitId, bool includeSelf, int distance = 0) =>
        FindActorIds(GetUnit(unitId), new(UnitSide.Friend, GetRangeOrUnlimited(MillimetresToPositionUnits(distance)))
        {
            ExcludeSelf = !includeSelf,
            ExcludeUnitsWithMaster = true
        });

    /// <summary>Returns the allies or enemies of a unit, or all units. Skips units that have a master, such as summons.</summary>
    /// <param name="campType">0 for allies, 1 for enemies, any other value for all units.</param>
    /// <param name="includeJobSummon">If true, includes monsters of the type JobSummon even though they have a master.</param>
    /// <param name="distance">The maximum distance in millimetres. 0 = unlimited.</param>
    public static int[] GetCampUnitWithUnit(int unitId, bool includeSelf, int campType, bool includeJobSummon, int distance = 0)
    {
        var unit = GetUnit(unitId);
        var side = campType switch { 0 => UnitSide.Friend, 1 => UnitSide.Enemy, _ => UnitSide.Any };
        return FindActorIds(unit, new(side, GetRangeOrUnlimited(MillimetresToPositionUnits(distance)))
        {
            ExcludeSelf = !includeSelf,
            ExcludeUnitsWithMaster = !includeJobSummon
        },
            (unit, side),
            static (other, key) => !other.HasMaster()
                || other is BattleMonster { monsterType: MONSTER_TYPE.JobSummon } && GetUnit(other.MasterId) is { } master
                && MatchesSide(key.side, key.unit!, master));
    }

    /// <summary>Returns the enemies in range of an actor.</summary>
    /// <param name="rangeType">The shape of the range: 0 for a sphere, 1 for a rectangle.</param>
    /// <param name="x">The radius of the sphere, or half the size of the rectangle along the x axis, in ten-thousandths of a metre.</param>
    /// <param name="y">Half the size of the rectangle along the z axis, in ten-thousandths of a metre.</param>
    public static int[] GetRangeEnemyWithUnit(int actorId, int rangeType, int x, int y)
    {
        using var found = new PooledUnitList<BattleActor>();
        if (GetUnit(actorId) is { } actor)
            CurScene!.GetRangeEnemy(actor, rangeType, found.Units, false, [x, y]);
        return GetIds(found.Units);
    }

    /// <summary>Returns the enemies or allies of an actor.</summary>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    /// <param name="isEnemy">If true, returns enemies. Otherwise, returns allies and the actor itself.</param>
    /// <param name="isFace">If true, only returns units that the actor is facing and that are facing the actor.</param>
    /// <param name="isOnlyMaster">If true, returns an empty array for an actor that has a master.</param>
    public static int[] GetRangeFaceUnit(int actorId, int distance, bool isEnemy, bool isFace, bool isOnlyMaster) =>
        GetUnit(actorId) is not { } actor || isOnlyMaster && actor.HasMaster() ? []
        : FindActorIds(actor, new(GetSide(isEnemy), GetRangeOrUnlimited(distance)), (actor, isFace), static (other, key) => !key.isFace
            || AreFacingEachOther(key.actor, other));

    /// <summary>Returns the enemies or allies in a rectangle around the actor. If rectX or rectY is 0, the range is unlimited.</summary>
    /// <param name="rectX">Half the width (x axis) in ten-thousandths of a metre.</param>
    /// <param name="rectY">The full depth (z axis) in ten-thousandths of a metre.</param>
    /// <param name="isEnemy">If true, returns enemies. Otherwise, returns allies and the actor itself.</param>
    /// <param name="isFace">If true, only returns units that the actor is facing and that are facing the actor.</param>
    /// <param name="isOnlyMaster">If true, skips units that have a master.</param>
    public static int[] GetRectRangeFaceUnit(int actorId, int rectX, int rectY, bool isEnemy, bool isFace, bool isOnlyMaster)
    {
        var actor = GetUnit(actorId);
        // With a limited range, the filter skips units in other scene layers. The range covers the whole rectangle.
        long range = rectX < 1 || rectY < 1 ? UnlimitedRange : (long)rectX + rectY;
        return FindActorIds(actor, new(GetSide(isEnemy), range) { ExcludeUnitsWithMaster = isOnlyMaster }, (actor: actor!, rectX, rectY, isFace),
            static (other, key) =>
        {
            var way = (other.GetPosition() - key.actor.GetPosition()).abs;
            bool isInside = key.rectX < 1 || key.rectY < 1 || way.x <= key.rectX && way.z <= key.rectY / 2;
            return isInside && (!key.isFace || AreFacingEachOther(key.actor, other));
        });
    }

    /// <summary>
    /// Returns the enemies in a sector in front of the actor, or nil if there are none. Distance and height are measured from the actor's position plus the
    /// offset.
    /// </summary>
    /// <param name="angle">Half the angle of the sector in degrees.</param>
    /// <param name="distance">The maximum 3D distance in ten-thousandths of a metre.</param>
    /// <param name="height">The maximum height in ten-thousandths of a metre.</param>
    /// <param name="offsetX">The offset along the world's x axis in ten-thousandths of a metre.</param>
    /// <param name="offsetY">The vertical offset in ten-thousandths of a metre.</param>
    /// <param name="offsetZ">The offset along the world's z axis in ten-thousandths of a metre.</param>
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

    /// <summary>Returns the nearest enemy monster in front of the unit, or 0 if there is none.</summary>
    /// <param name="monsterType">The type of the monster, from <see cref="MONSTER_TYPE"/>. 0 = any type.</param>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. If this is 0, no monsters are found.</param>
    public static int GetFaceClosetsEnemy(int ownerId, int monsterType, int distance) =>
        FindClosestEnemyMonster(ownerId, (MONSTER_TYPE)monsterType, true, distance)?.EntityIndex ?? 0;

    /// <summary>Returns the nearest enemy of an actor, or -1 if there is none.</summary>
    /// <param name="maxDis">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    /// <param name="isFace">If true, only includes enemies in front of the actor.</param>
    public static int GetClosestEnemy(int unitId, int maxDis, bool isOnlyMaster = true, bool isFace = false) =>
        GetActor(unitId) is { } actor && actor.CurScene.GetClosestEnemy(actor, isFace, GetRangeOrMax(maxDis), isOnlyMaster) is { } enemy
            ? enemy.EntityIndex
            : -1;

    /// <summary>Returns the enemy that is farthest from the actor, or 0 if there is none.</summary>
    /// <param name="maxDis">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    /// <param name="isFace">If true, only includes enemies in front of the actor.</param>
    public static int GetFarthestEnemy(int unitId, int maxDis, bool isOnlyMaster, bool isFace) =>
        GetActor(unitId) is { } actor && actor.CurScene.GetFarestEnemy(actor, isFace, GetRangeOrMax(maxDis), isOnlyMaster) is { } enemy
            ? enemy.EntityIndex : 0;

    /// <summary>
    /// Returns the enemies of an actor. If isIncludeInvisible is false, skips monsters of type Invisible, which are helpers that attack on behalf of their
    /// master.
    /// </summary>
    /// <param name="range">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    public static int[] GetEnemyUnitsWithRange(int unitId, int range, bool isOnlyMaster, bool isIncludeInvisible) =>
        FindActorIds(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrUnlimited(range))
        {
            ExcludeUnitsWithMaster = isOnlyMaster,
            ExcludeInvisibleMonsters = !isIncludeInvisible
        });

    /// <summary>Returns the living monsters with the given config id.</summary>
    public static int[] GetMonsterEntityByConfigId([RefersTo(typeof(MonsterConfig))] int configId) => GetSameCampMonsterEntityByConfigId(configId, 0);

    /// <summary>Returns the living monsters with the given config ids. The result is in the same order as configIds.</summary>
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

    /// <summary>Returns the source unit's living allies with the given monster config id, excluding the source unit itself.</summary>
    /// <param name="srcId">If this unit does not exist, returns all living monsters with the given config id.</param>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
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
        using var found = FindActors(GetUnit(unitId), new(UnitSide.Friend) { ExcludeSelf = true, ExcludeUnitsWithMaster = onlyMaster });
        return found.Units.Count;
    }

    private static int GetRangeOrMax(int range) => range == 0 ? int.MaxValue : range;
    private static bool IsAliveAndHasConfigId(BattleMonster monster, int configId) => monster.IsAlive() && monster.monsterData.config.id == configId;

    private static bool AreFacingEachOther(BattleUnit actor, BattleUnit other) =>
        other.GetFaceDirection() != actor.GetFaceDirection() && other.GetPosition().x.CompareTo(actor.GetPosition().x) != -actor.GetFaceDirection();

    private static BattleMonster? FindClosestEnemyMonster(int ownerId, MONSTER_TYPE type, bool isFace, int distance) =>
        GetUnit(ownerId) is { } owner ? CurScene!.GetClosestMonster(owner, type, isFace, distance) : null;
}
