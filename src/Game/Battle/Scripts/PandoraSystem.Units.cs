using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Picking units. Only the living are found, and distances count on the ground, unless a member says otherwise.
// With isOnlyMaster nobody is taken who has a master.
public static partial class PandoraSystem
{
    /// <summary>The unit itself, which shows scripts nothing; nil when it is gone.</summary>
    public static BattleUnit? GetEntity(int entityId) => GetUnit(entityId);

    /// <summary>This client's hero. It differs from client to client: only the display may depend on it.</summary>
    public static int GetMainActorEntityId() => GetMainActor()?.EntityIndex ?? 0;

    /// <summary>All heroes, dead ones too; nil for none.</summary>
    public static int[]? GetAllHeros() => GetIdsOrNull(CurScene?.GetAllHeros());

    /// <summary>All monsters, dead ones too.</summary>
    public static int[] GetAllMonsterEntityIds() => CurScene is { } scene ? GetIds(scene.GetAllMonster()) : [];

    /// <summary>The enemies that can be attacked within a distance in position units, or at any for 0; nil for none.</summary>
    public static int[]? GetAllEnemys(int ownerId, int distance)
    {
        using var found = new PooledUnits<BattleUnit>();
        if (GetUnit(ownerId) is { } owner)
            CurScene!.GetAllEnemyDis2D(owner.Camp, owner.GetPosition(), found.Units, GetRangeOrMax(distance));
        return GetIdsOrNull(found.Units);
    }

    /// <summary>The first hero within so many thousandths of a world unit, in space, of the point below the ball; -1 for none. OwnerId has no effect.</summary>
    public static int GetPickBallHeroId(int ownerId, int ballId, int distance)
    {
        if (GetUnit(ballId)?.GetXZPosition() is not { } ball)
            return -1;
        foreach (var hero in CurScene!.GetAllHeros())
        {
            if (hero.IsAlive() && hero.GetPosition().Distance3D(ball) <= ToPositionUnits(distance))
                return hero.EntityIndex;
        }
        return -1;
    }

    /// <summary>
    /// The others within so many thousandths of a world unit, in space, of a point in position units: of the actor's own side for camp 0, else of the
    /// other side.
    /// </summary>
    public static int[] GetRangeEnemy(int actorId, int posX, int posY, int posZ, int camp, int distance)
    {
        if (GetUnit(actorId) is not { } actor)
            return [];
        var wanted = camp == 0 || actor.IsNeutral() ? actor.Camp : actor.Camp == UNIT_CAMP.Hero ? UNIT_CAMP.Enemy : UNIT_CAMP.Hero;
        return FindActorIds(actor, new(UnitSide.Any) { ExcludeSelf = true }, (wanted, centre: new FVector3(posX, posY, posZ), range: ToPositionUnits(distance)),
            static (other, key) => other.Camp == key.wanted && other.GetPosition().Distance3D(key.centre) <= key.range);
    }

    /// <summary>
    /// All of other camps, neutral ones too, within so many thousandths of a world unit of a point and no higher than the height. Point and height
    /// are in position units; posY has no effect.
    /// </summary>
    public static int[] GetEnemysByBox(int unitId, int posX, int posY, int posZ, int distance, int height)
    {
        var unit = GetUnit(unitId);
        return FindActorIds(unit, new(UnitSide.Any, ToPositionUnits(distance)) { Centre = new(posX, 0, posZ) }, (unit, height),
            static (other, key) => !other.IsFriend(key.unit) && other.GetPosition().y <= key.height);
    }

    /// <summary>Despite its name the actor's allies, without itself, within so many thousandths of a world unit.</summary>
    public static int[] GetAllEnemysWithUnit(int actorId, int distance) =>
        FindActorIds(GetUnit(actorId), new(UnitSide.Friend, ToPositionUnits(distance)) { ExcludeSelf = true });

    /// <summary>Allies without a master within so many thousandths of a world unit, or at any distance for 0.</summary>
    public static int[] GetAllFriendsWithUnit(int unitId, bool includeSelf, int distance = 0) =>
        FindActorIds(GetUnit(unitId), new(UnitSide.Friend, GetRangeOrNoLimit(ToPositionUnits(distance)))
        {
            ExcludeSelf = !includeSelf,
            ExcludeOwnedUnits = true
        });

    /// <summary>
    /// Allies for campType 0, enemies for 1, else all, within so many thousandths of a world unit or at any distance for 0. Of those with a master at
    /// most job summons count.
    /// </summary>
    public static int[] GetCampUnitWithUnit(int unitId, bool includeSelf, int campType, bool includeJobSummon, int distance = 0)
    {
        var unit = GetUnit(unitId);
        var side = campType switch { 0 => UnitSide.Friend, 1 => UnitSide.Enemy, _ => UnitSide.Any };
        return FindActorIds(unit, new(side, GetRangeOrNoLimit(ToPositionUnits(distance))) { ExcludeSelf = !includeSelf, ExcludeOwnedUnits = !includeJobSummon },
            (unit, side),
            static (other, key) => !other.HasMaster()
                || other is BattleMonster { monsterType: MONSTER_TYPE.JobSummon } && GetUnit(other.MasterId) is { } master
                && IsOnSide(key.side, key.unit!, master));
    }

    /// <summary>
    /// Enemies in a sphere of radius x for rangeType 0; for 1 those up to x away along the stage and y in its depth. Both are in position units.
    /// </summary>
    public static int[] GetRangeEnemyWithUnit(int actorId, int rangeType, int x, int y)
    {
        using var found = new PooledUnits<BattleActor>();
        if (GetUnit(actorId) is { } actor)
            CurScene!.GetRangeEnemy(actor, rangeType, found.Units, false, [x, y]);
        return GetIds(found.Units);
    }

    /// <summary>
    /// Enemies or else allies, the actor included, within a distance in position units or at any for 0. With isFace only those ahead who look back.
    /// Here isOnlyMaster tests the actor: one that has a master finds nobody.
    /// </summary>
    public static int[] GetRangeFaceUnit(int actorId, int distance, bool isEnemy, bool isFace, bool isOnlyMaster) =>
        GetUnit(actorId) is not { } actor || isOnlyMaster && actor.HasMaster() ? []
        : FindActorIds(actor, new(GetSide(isEnemy), GetRangeOrNoLimit(distance)), (actor, isFace), static (other, key) => !key.isFace
            || AreFacingEachOther(key.actor, other));

    /// <summary>
    /// The same up to rectX away along the stage, in a strip that is rectY deep, in position units; everywhere when either is 0. Here isOnlyMaster
    /// tests those that are found.
    /// </summary>
    public static int[] GetRectRangeFaceUnit(int actorId, int rectX, int rectY, bool isEnemy, bool isFace, bool isOnlyMaster)
    {
        var actor = GetUnit(actorId);
        return FindActorIds(actor, new(GetSide(isEnemy)) { ExcludeOwnedUnits = isOnlyMaster }, (actor: actor!, rectX, rectY, isFace), static (other, key) =>
        {
            var way = (other.GetPosition() - key.actor.GetPosition()).abs;
            bool isInside = key.rectX < 1 || key.rectY < 1 || way.x <= key.rectX && way.z <= key.rectY / 2;
            return isInside && (!key.isFace || AreFacingEachOther(key.actor, other));
        });
    }

    /// <summary>
    /// Enemies up to so many degrees to either side of the actor's look, monsters first; nil for none. Distance, height and offset are in position
    /// units; the offset does not turn with the actor.
    /// </summary>
    public static int[]? GetFaceFanShapedUnits(int actorId, int angle, int distance, int height, int offsetX, int offsetY, int offsetZ)
    {
        if (GetUnit(actorId) is not { } actor)
            return null;
        using var found = new PooledUnits<BattleUnit>();
        CurScene!.GetFaceRangeEnemy(actor, BattleHelper.AngleToRadian(new FFactor(angle * 1000L)), found.Units, false);
        found.RemoveUnless((centre: actor.GetPosition() + new FVector3(offsetX, offsetY, offsetZ), distance, height), static (other, key) =>
        {
            var way = other.GetPosition() - key.centre;
            return way.y >= 0 && way.y <= key.height && way.magnitude < (long)key.distance + other.GetHurtRadius().integer;
        });
        return GetIdsOrNull(found.Units);
    }

    /// <summary>
    /// The nearest hostile monster ahead within a distance in position units, of a <see cref="MONSTER_TYPE"/> or of any for 0; 0 for none. Here a
    /// distance of 0 finds nobody.
    /// </summary>
    public static int GetFaceClosetsEnemy(int ownerId, int monsterType, int distance) =>
        FindClosestMonster(ownerId, (MONSTER_TYPE)monsterType, true, distance)?.EntityIndex ?? 0;

    /// <summary>The nearest enemy of an actor within a distance in position units, or at any for 0; -1 for none. With isFace only those ahead count.</summary>
    public static int GetClosestEnemy(int unitId, int maxDis, bool isOnlyMaster = true, bool isFace = false) =>
        GetActor(unitId) is { } actor && actor.CurScene.GetClosestEnemy(actor, isFace, GetRangeOrMax(maxDis), isOnlyMaster) is { } enemy ? enemy.EntityIndex
            : -1;

    /// <summary>The farthest enemy of an actor within a distance in position units, or at any for 0; 0 for none. With isFace only those ahead count.</summary>
    public static int GetFarthestEnemy(int unitId, int maxDis, bool isOnlyMaster, bool isFace) =>
        GetActor(unitId) is { } actor && actor.CurScene.GetFarestEnemy(actor, isFace, GetRangeOrMax(maxDis), isOnlyMaster) is { } enemy ? enemy.EntityIndex : 0;

    /// <summary>The enemies of an actor within a distance in position units, or at any for 0.</summary>
    public static int[] GetEnemyUnitsWithRange(int unitId, int range, bool isOnlyMaster, bool isIncludeInvisible) =>
        FindActorIds(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrNoLimit(range))
        {
            ExcludeOwnedUnits = isOnlyMaster,
            ExcludeInvisible = !isIncludeInvisible
        });

    /// <summary>The living monsters of a kind.</summary>
    public static int[] GetMonsterEntityByConfigId([RefersTo(typeof(MonsterConfig))] int configId) => GetSameCampMonsterEntityByConfigId(configId, 0);

    /// <summary>The living monsters of these kinds, kind after kind; one that is named twice is listed twice.</summary>
    public static int[] GetMonsterEntityByConfigIds(int[]? configIds)
    {
        using var found = new PooledUnits<BattleMonster>();
        foreach (int configId in configIds ?? [])
        {
            using var ofKind = FindMonsters(configId, IsAliveWithConfigId);
            found.Units.AddRange(ofKind.Units);
        }
        return GetIds(found.Units);
    }

    /// <summary>
    /// The source's allies of a kind, without itself, within a distance in position units, or at any for 0; without a source all living monsters of that
    /// kind.
    /// </summary>
    public static int[] GetSameCampMonsterEntityByConfigId([RefersTo(typeof(MonsterConfig))] int configId, int srcId, int distance = 0)
    {
        using var found = FindMonsters(configId, IsAliveWithConfigId);
        if (GetUnit(srcId) is { } source)
            found.RemoveUnless((source, filter: new UnitFilter(UnitSide.Friend, GetRangeOrNoLimit(distance)) { ExcludeSelf = true }),
                static (other, key) => key.filter.Matches(key.source, other));
        return GetIds(found.Units);
    }

    /// <summary>The monsters of a kind, dead ones too.</summary>
    public static int[] GetMonsterUnitIdByconfigId([RefersTo(typeof(MonsterConfig))] int configId)
    {
        using var found = FindMonsters(configId, static (monster, id) => id != 0 && monster.monsterData.config.id == id);
        return GetIds(found.Units);
    }

    /// <summary>How many monsters of these kinds live.</summary>
    public static int GetMonsterNumByConfigId(int[]? monsterConfigIds)
    {
        using var found = FindMonsters(monsterConfigIds ?? [], static (monster, ids) => monster.IsAlive() && ids.Contains(monster.monsterData.config.id));
        return found.Units.Count;
    }

    /// <summary>The same as <see cref="GetMonsterNumByConfigId"/>.</summary>
    public static int GetSceneAliveMonsters(int[]? monsterConfigIds) => GetMonsterNumByConfigId(monsterConfigIds);

    /// <summary>How many living allies the unit has, without itself.</summary>
    public static int GetSameCampUnitNum(int unitId, bool onlyMaster)
    {
        using var found = FindActors(GetUnit(unitId), new(UnitSide.Friend) { ExcludeSelf = true, ExcludeOwnedUnits = onlyMaster });
        return found.Units.Count;
    }

    private static int GetRangeOrMax(int range) => range == 0 ? int.MaxValue : range;
    private static bool IsAliveWithConfigId(BattleMonster monster, int configId) => monster.IsAlive() && monster.monsterData.config.id == configId;

    private static bool AreFacingEachOther(BattleUnit actor, BattleUnit other) =>
        other.GetFaceDirection() != actor.GetFaceDirection() && other.GetPosition().x.CompareTo(actor.GetPosition().x) != -actor.GetFaceDirection();

    private static BattleMonster? FindClosestMonster(int ownerId, MONSTER_TYPE type, bool isFace, int distance) =>
        GetUnit(ownerId) is { } owner ? CurScene!.GetClosestMonster(owner, type, isFace, distance) : null;
}
