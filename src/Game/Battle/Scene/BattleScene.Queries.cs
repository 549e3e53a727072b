using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scene;

// Finds units for skills, buffs and scripts. The order of the results affects the outcome of the battle, so it must be deterministic. Distances are in
// ten-thousandths of a world unit. Results are appended to the given list unless noted otherwise. Except for GetAllActor and the searches for summons and
// bosses, all methods ignore units in the other scene layer.
public partial class BattleScene
{
    private const int SphereRangeType = 0, BoxRangeType = 1;

    private int ActorCount => m_Heros.Count + m_Monsters.Count;

    /// <summary>Clears the list and fills it with all living heroes and monsters.</summary>
    public void GetAllActor(List<BattleActor> units)
    {
        units.Clear();
        for (int i = 0; i < ActorCount; i++)
            if (GetActorHeroesFirst(i) is var actor && actor.IsAlive())
                units.Add(actor);
    }

    /// <summary>Clears the list and fills it with the actor's targets of the given type. <c>None</c> selects both enemies and allies.</summary>
    public void GetAttackTargets(BattleUnit actor, List<BattleUnit> enemys, EFFECT_TARGET_TYPE targetType)
    {
        switch (targetType)
        {
            case EFFECT_TARGET_TYPE.Enmey or EFFECT_TARGET_TYPE.EnemyOnlyMaster:
                GetAllEnemy(actor.Camp, enemys, actor.GetSceneTag());
                if (targetType == EFFECT_TARGET_TYPE.EnemyOnlyMaster)
                    enemys.RemoveAll(static enemy => enemy.HasMaster());
                AddHeroesLinkedToEnemies(actor, enemys);
                break;
            case EFFECT_TARGET_TYPE.Friend or EFFECT_TARGET_TYPE.AllFriend or EFFECT_TARGET_TYPE.FriendWithoutMaster:
                GetAllFriends(actor.Camp, enemys, actor.GetSceneTag());
                if (targetType != EFFECT_TARGET_TYPE.AllFriend)
                    enemys.Remove(actor);
                if (targetType == EFFECT_TARGET_TYPE.FriendWithoutMaster && GetUnit<BattleUnit>(actor.MasterId) is { } master)
                    enemys.Remove(master);
                break;
            default:
                GetChaosEnemy(actor, enemys);
                break;
        }
    }

    /// <summary>Clears the list and fills it with all enemies that a team can attack from the given scene layer.</summary>
    public void GetAllEnemy(UNIT_CAMP camp, List<BattleUnit> enemys, LayerSceneTag attackTag)
    {
        enemys.Clear();
        foreach (var hero in m_Heros)
            if (IsLivingEnemy(hero, camp, attackTag))
                enemys.Add(hero);
        foreach (var monster in m_Monsters)
            if (IsLivingEnemy(monster, camp, attackTag) && IsAttackable(monster))
                enemys.Add(monster);
        foreach (var destructible in m_Destructibles)
            if (IsLivingEnemy(destructible, camp, attackTag))
                enemys.Add(destructible);
    }

    /// <summary>
    /// Finds all enemies within range of a point that a team can attack from the given scene layer, excluding destructible objects, and adds them to the list.
    /// <c>range3D</c> is in thousandths of a world unit, <c>range2D</c> in ten-thousandths.
    /// </summary>
    public void GetAllEnemy(UNIT_CAMP camp, FVector3 pos, List<BattleUnit> enemys, int range3D, int range2D, bool is2D, LayerSceneTag attackTag)
    {
        int range = is2D ? range2D : BattleHelper.ClampInt(range3D * 10L, int.MinValue, int.MaxValue);
        for (int i = 0; i < ActorCount; i++)
        {
            var actor = GetActorHeroesFirst(i);
            if (IsLivingEnemy(actor, camp, attackTag) && IsWithinRange(GetSquaredDistance(pos, actor, is2D), range)
                && (actor is not BattleMonster monster || IsAttackable(monster)))
                enemys.Add(actor);
        }
    }

    public void GetAllEnemyDis3D(UNIT_CAMP camp, FVector3 pos, List<BattleUnit> enemys, int range, LayerSceneTag attackTag) =>
        GetAllEnemy(camp, pos, enemys, range, 0, false, attackTag);
    public void GetAllEnemyDis2D(UNIT_CAMP camp, FVector3 pos, List<BattleUnit> enemys, int range, LayerSceneTag attackTag) =>
        GetAllEnemy(camp, pos, enemys, 0, range, true, attackTag);

    /// <summary>Clears the list and fills it with all living units of a team that can be reached from the given scene layer.</summary>
    public void GetAllFriends(UNIT_CAMP camp, List<BattleUnit> friends, LayerSceneTag layer)
    {
        friends.Clear();
        foreach (var hero in m_Heros)
            if (IsTarget(hero, layer) && hero.IsFriend(camp))
                friends.Add(hero);
        foreach (var monster in m_Monsters)
            if (IsTarget(monster, layer) && monster.IsFriend(camp) && IsAttackable(monster))
                friends.Add(monster);
        foreach (var destructible in m_Destructibles)
            if (IsTarget(destructible, layer) && destructible.IsFriend(camp))
                friends.Add(destructible);
    }

    /// <summary>Clears the list and fills it with all units that a confused unit can attack.</summary>
    public void GetChaosEnemy(BattleUnit unit, List<BattleUnit> enemys)
    {
        enemys.Clear();
        for (int i = 0; i < ActorCount; i++)
            AddIfTarget(GetActorHeroesFirst(i));
        foreach (var destructible in m_Destructibles)
            AddIfTarget(destructible);

        void AddIfTarget(BattleUnit other)
        {
            if (other != unit && IsTarget(other, unit.GetSceneTag()) && !other.IsNeutral())
                enemys.Add(other);
        }
    }

    /// <summary>Finds the actor's enemies whose distance from the position is less than the radius, and adds them to the list.</summary>
    public void GetRangeEnemy(BattleUnit actor, FVector3 pos, FInt radius, List<BattleActor> enemys)
    {
        for (int i = 0; i < ActorCount; i++)
            if (GetActorHeroesFirst(i) is var other && IsLivingEnemy(other, actor.Camp, actor.GetSceneTag())
                && IsWithinRange(GetSquaredDistance(pos, other, is2D: false), radius.i - 1L))
                enemys.Add(other);
    }

    /// <summary>Finds the actor's allies whose horizontal distance from the position is less than the radius, and adds them to the list.</summary>
    public void GetRangeFriend(BattleUnit actor, FVector3 pos, FInt radius, List<BattleActor> friends)
    {
        for (int i = 0; i < ActorCount; i++)
        {
            var other = GetActorHeroesFirst(i);
            if (other != actor && IsTarget(other, actor.GetSceneTag()) && other.IsFriend(actor)
                && IsWithinRange(GetSquaredDistance(pos, other, is2D: true), radius.i - 1L))
                friends.Add(other);
        }
    }

    /// <summary>
    /// Adds the enemies within range of the actor to the list. args is [radius] for range type 0, or [half extent along x, half extent along z] for range type
    /// 1.
    /// </summary>
    public void GetRangeEnemy(BattleUnit actor, int rangeType, List<BattleActor> enemys, bool isFace, ReadOnlySpan<int> args)
    {
        for (int i = 0; i < ActorCount; i++)
        {
            var other = GetActorHeroesFirst(i);
            var offset = other.GetPosition() - actor.GetPosition();
            if (!IsLivingEnemy(other, actor.Camp, actor.GetSceneTag()) || isFace && Math.Sign(offset.x) != actor.GetFaceDirection())
                continue;
            bool isInRange = rangeType switch
            {
                SphereRangeType => args is [var radius, ..] && IsWithinRange(offset.sqrMagnitudeLong, radius),
                BoxRangeType => args is [var alongX, var alongZ, ..] && offset.abs.x <= alongX && offset.abs.z <= alongZ,
                _ => false,
            };
            if (isInRange)
                enemys.Add(other);
        }
    }

    /// <summary>Fills the list with all enemies within the given angle of the unit's forward direction.</summary>
    public List<BattleUnit> GetFaceRangeEnemy(BattleUnit unit, FFactor checkRadian, List<BattleUnit> list, bool isCheckFace)
    {
        for (int i = 0; i < ActorCount; i++)
            list.Add(GetActorMonstersFirst(i));

        var forward = unit.GetFoward().Normalized;
        for (int i = list.Count - 1; i >= 0; i--)
        {
            var other = list[i];
            bool isKept = IsLivingEnemy(other, unit.Camp, unit.GetSceneTag()) && !IsInvisibleMonster(other) && (!isCheckFace || unit.IsFace(other))
                && FVector3.AngleInt(forward, (other.GetXZPosition() - unit.GetXZPosition()).Normalized) <= checkRadian;
            if (!isKept)
                list.RemoveAt(i);
        }
        return list;
    }

    /// <summary>Adds the master's living summons to the list, except helper monsters of type Invisible.</summary>
    public void GetAllSummon(int masterId, List<BattleMonster> summonList)
    {
        foreach (var monster in m_Monsters)
            if (IsAliveAndOwnedBy(monster, masterId) && !IsInvisibleMonster(monster))
                summonList.Add(monster);
    }

    /// <summary>Adds the master's living summons from the given skill to the list, except helper monsters of type Invisible. The list must be empty.</summary>
    public void GetAllSummon(int masterId, int skillId, List<BattleMonster> summonList)
    {
        GetAllSummon(masterId, summonList);
        for (int i = summonList.Count - 1; i >= 0; i--)
            if (GetSummoningSkill(summonList[i])?.initialId != skillId)
                summonList.RemoveAt(i);
    }

    public void GetAllJobSummon(int masterId, List<BattleMonster> summonList)
    {
        foreach (var monster in m_Monsters)
            if (IsAliveAndOwnedBy(monster, masterId) && monster.monsterType == MONSTER_TYPE.JobSummon)
                summonList.Add(monster);
    }

    /// <summary>
    /// Adds the master's living JobSummon monsters with the given config id to <c>result</c>. If <c>masterSkillId</c> is not 0, only includes monsters that
    /// were summoned with this skill.
    /// </summary>
    public void GetSummonMonstersByFilters(int masterId, int masterSkillId, int monsterId, List<BattleMonster> result)
    {
        if (masterId == 0 || monsterId == 0)
            return;
        foreach (var monster in m_Monsters)
        {
            var config = monster.monsterData.config;
            if (!IsAliveAndOwnedBy(monster, masterId) || config.id != monsterId || config.type != (int)MONSTER_TYPE.JobSummon)
                continue;
            var skill = GetSummoningSkill(monster);
            if (masterSkillId == 0 || skill?.initialId == masterSkillId)
                result.Add(monster);
            else if (skill == null && monster.CasterSkillId != 0)
                GameLog.LogErrorFormat("skill {0} Config not found!!", monster.CasterSkillId);
        }
    }

    /// <summary>Adds all bosses, including dead ones.</summary>
    public void GetAllBoss(List<BattleMonster> bosss)
    {
        foreach (var monster in m_Monsters)
            if (monster.monsterType == MONSTER_TYPE.Boss)
                bosss.Add(monster);
    }

    /// <summary>Adds all bosses, and all monsters whose HP must be reported in this level, to the list. Returns the list.</summary>
    public List<BattleMonster> GetUpHpMonsters(List<BattleMonster> result)
    {
        foreach (var monster in m_Monsters)
            if (monster.monsterType == MONSTER_TYPE.Boss || BattleHelper.GetArrayIndex(monster.monsterData.config.reportHps, ClientPlayer.LevelConfigId) >= 0)
                result.Add(monster);
        return result;
    }

    /// <summary>Adds all monsters created by the given spawn point to the list.</summary>
    public void GetMonstersWithGlobalId(int globalId, List<BattleMonster> monsters)
    {
        foreach (var monster in m_Monsters)
            if (monster.monsterData.m_SpawnId == globalId)
                monsters.Add(monster);
    }

    /// <summary>Adds all heroes that have a damage link with one of the actor's enemies, unless they are already in the list.</summary>
    private void AddHeroesLinkedToEnemies(BattleUnit actor, List<BattleUnit> enemys)
    {
        if ((actor.GetMaster() ?? actor) is not BattleHero owner)
            return;
        var layer = actor.GetSceneTag();
        foreach (var hero in m_Heros)
            if (hero != owner && IsTarget(hero, layer) && hero.BuffController.GetDamageJumpTarget() is { } jumpTarget
                && IsLivingEnemy(jumpTarget, owner.Camp, layer) && !enemys.Contains(hero))
                enemys.Add(hero);
    }

    // These methods treat the heroes and monsters as one list.
    private BattleActor GetActorHeroesFirst(int index) => index < m_Heros.Count ? m_Heros[index] : m_Monsters[index - m_Heros.Count];
    private BattleActor GetActorMonstersFirst(int index) => index < m_Monsters.Count ? m_Monsters[index] : m_Heros[index - m_Monsters.Count];

    /// <summary>Returns whether the scene layers allow units in the given layer to interact with the unit. Layer 0 interacts with all layers.</summary>
    internal bool IsReachableFromLayer(LayerSceneTag layer, BattleUnit unit) =>
        !isActiveSenceLayerVisible || BattleHelper.IsInSameLayer(layer, unit.GetSceneTag());

    /// <summary>Returns whether units in the given scene layer can target the unit: it must be alive, not broken, and reachable from this layer.</summary>
    private bool IsTarget(BattleUnit unit, LayerSceneTag layer) =>
        unit.IsAlive() && IsReachableFromLayer(layer, unit) && unit is not BattleDestructible { IsBroken: true };

    /// <summary>Returns whether a team can attack the unit from the given scene layer.</summary>
    private bool IsLivingEnemy(BattleUnit unit, UNIT_CAMP camp, LayerSceneTag layer) => unit.IsEnemy(camp) && IsTarget(unit, layer);
    private static bool IsAliveAndOwnedBy(BattleUnit unit, int masterId) => unit.IsAlive() && unit.MasterId == masterId;
    private static bool IsAttackable(BattleMonster monster) => monster.monsterData.config.canBeAttack;
    private static bool IsInvisibleMonster(BattleUnit unit) => unit is BattleMonster { monsterType: MONSTER_TYPE.Invisible };

    private static SkillConfig? GetSummoningSkill(BattleMonster monster) =>
        monster.CasterSkillId == 0 ? null : DataManager.GetContainer<SkillsConfig>().GetData(monster.CasterSkillId);

    private static long GetSquaredDistance(FVector3 from, BattleUnit unit, bool is2D) =>
        is2D ? from.XZSqrMagnitude(unit.GetPosition()) : (from - unit.GetPosition()).sqrMagnitudeLong;

    /// <summary>Returns whether a distance is within the range, after rounding the distance down to an integer.</summary>
    private static bool IsWithinRange(long squaredDistance, long range) => range >= 0 && squaredDistance < (range + 1) * (range + 1);
}
