using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Ai;

// Conditions for behaviour trees. Unless stated otherwise, they return -1, 0, false or None if the unit or the target is missing.
public sealed partial class MainAgent
{
    private static AgentBlackboard Blackboard => AgentBlackboard.Instance;

    /// <summary>The controlled unit if it is a monster, including summoned monsters. Otherwise null.</summary>
    private BattleMonster? Monster => BindUnit is BattleMonster { Type: ENTITY_TYPE.Monster } monster ? monster : null;

    public int Condition_GetRandomRange(int min, int max) => BattleRandom.RandomRange(min, max);
    public float Condition_GetRandom() => new FFactor(BattleRandom.Random(100), 100).single;

    public ACTION_STATE Condition_GetCurState(TargetType targetType) => GetActorByTargetType(targetType)?.GetCurActionStateId() ?? ACTION_STATE.None;
    public ACTION_STATE Condition_GetLastState(TargetType targetType) =>
        GetActorByTargetType(targetType)?.ActionStateController.GetLastStateId() ?? ACTION_STATE.None;

    public int Condition_Distance() => GetOffsetTo(Target)?.magnitude ?? -1;
    public int Condition_DistanceByXZ() => GetOffsetTo(Target)?.magnitude2D ?? -1;
    public int Condition_DistanceByX() => GetOffsetTo(Target)?.abs.x ?? -1;
    public int Condition_DistanceByZ() => GetOffsetTo(Target)?.abs.z ?? -1;
    public int Condition_DistanceFollowTargetByXZ() => GetOffsetTo(FollowTarget)?.magnitude2D ?? -1;

    /// <summary>Returns whether the unit faces the target, or true if there is no target.</summary>
    public bool Condition_IsFaceTarget() => GetOffsetTo(Target) is not { } offset || Math.Sign(offset.x) == BindUnit!.GetFaceDirection();

    /// <summary>Returns whether the target is within the monster's sight range (aiSight). Heroes have unlimited sight.</summary>
    public bool Condition_IsInSight() => GetOffsetTo(Target) is { } offset
        && (BindUnit is BattleHero || offset.magnitude2D <= (Monster?.UnitData.MonsterData!.aiSight ?? 0));

    /// <summary>Returns whether the unit has a target. Clears the target if it is dead or in another layer of the scene.</summary>
    public bool Condition_HasTarget()
    {
        if (Target != null && BindUnit != null && !Target.IsDead()
            && (!BindUnit.CurScene.SenceLayerVisibleActive || BattleHelper.IsInSameLayer(BindUnit.GetSceneTag(), Target.GetSceneTag())))
            return true;
        Target = null;
        return false;
    }

    /// <summary>
    /// Returns the HP of a unit, either as a percentage of max HP (<c>Hp</c>) or as an absolute value (<c>HpReal</c>). Always returns 1 for destructible
    /// objects.
    /// </summary>
    public int Condition_CheckAttr(ActorAttribute attribute, TargetType targetType)
    {
        if (attribute is not (ActorAttribute.Hp or ActorAttribute.HpReal))
            return -1;
        if (targetType == TargetType.Enemy && Target is not (null or BattleActor))
            return AgentBlackboard.AssumedDestructibleHp;
        if (GetActorByTargetType(targetType)?.UnitData.Attr is not { } attr)
            return -1;
        if (attribute == ActorAttribute.HpReal)
            return attr.HP;
        return (new FFactor(attr.HP, 1) * 100 / attr.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp)).integer;
    }

    /// <summary>
    /// Returns whether the target is in range of the skill, or of the basic attack if skillId is 0. As a side effect, a monster that is already preparing an
    /// attack switches from that attack to this skill.
    /// </summary>
    /// <param name="skillId">For a monster, this must be the id of a skill that the monster has, including its level. Base ids are not converted.</param>
    public bool Condition_IsInAttackRange([RefersTo(typeof(SkillConfig))] int skillId)
    {
        if (Target == null)
            return false;
        if (skillId == 0)
            skillId = (BindUnit is BattleHero ? UnitData!.JobConfigData!.normalSkil : Monster?.UnitData.MonsterData!.attackSkillID) ?? 0;
        if (skillId == 0)
            return false;
        if (BindUnit is BattleHero hero)
            return hero.GetSkillWithId(skillId, true, true)?.RealSkillConfig is { } config && Condition_DistanceByXZ() <= config.attackDistance;
        if (Monster is not { } monster)
            return false;
        CurMonsterSkill = monster.GetSkill(skillId);
        return CurMonsterSkill?.IsInSkillRange(monster.GetPosition(), monster.GetFaceDirection(), Target.GetWorldHurtBox()) == true;
    }

    /// <summary>
    /// Returns whether the unit can cast the given skill. If skillId is 0, monsters check their basic attack, and heroes select a random available skill as
    /// their next attack.
    /// </summary>
    public bool Condition_IsCanUseSkill([RefersTo(typeof(SkillConfig))] int skillId, bool useWeight)
    {
        if (Monster is { } monster)
            return TrySelectMonsterSkill(monster, skillId);
        if (BindUnit is not BattleHero hero)
            return false;
        if (skillId != 0)
            return Condition_GetHeroSkillSlotId(skillId) is not NoSlot and var slot && hero.IsComboSkillSlotIdCanFree(slot);
        CurHeroSkillSlotId = hero.GetCanFreeComboSkillSlotId(useWeight);
        return CurHeroSkillSlotId != NoSlot;
    }

    public int Condition_GetHeroSkillSlotId([RefersTo(typeof(SkillConfig))] int skillId) =>
        BindUnit is BattleHero hero ? hero.GetSkillSlotWithId(skillId, true, true) : NoSlot;

    public bool Condition_CheckHasBuff(TargetType targetType, BUFF_TYPE buffType) =>
        GetActorByTargetType(targetType)?.BuffController.HasBuff((int)buffType) == true;
    public bool Condition_CheckHasBuffId(TargetType targetType, [RefersTo(typeof(BuffConfig))] int buffId) =>
        GetActorByTargetType(targetType)?.BuffController.IsExitIdBuff(buffId) == true;

    public bool Condition_CheckBuffUnitInScene([RefersTo(typeof(BuffConfig))] int buffId, bool isOnlyMaster, bool isOnlyEnemy)
    {
        if (BindUnit is not { } self)
            return false;
        return IsBuffOnAny(self.CurScene.GetAllHeros()) || IsBuffOnAny(self.CurScene.GetAllMonster());

        bool IsBuffOnAny<T>(List<T> actors) where T : BattleActor
        {
            foreach (var actor in actors)
            {
                if (actor.IsAlive() && (!isOnlyMaster || actor.MasterId == 0) && (!isOnlyEnemy || self.IsEnemy(actor))
                    && actor.BuffController.IsExitIdBuff(buffId))
                    return true;
            }
            return false;
        }
    }

    /// <summary>Returns whether the room has a portal that Action_GoToDoor can use.</summary>
    public bool Condition_HasDoor() => BindUnit?.CurScene.GetPlayerAIPortalPos() != null;

    /// <summary>Returns the distance from the unit's cell to the given edge of the navigation grid, in ten-thousandths of a world unit.</summary>
    public int Condition_DistanceBoundary(Boundary boundaryType)
    {
        if (BindUnit is not { } self)
            return 0;
        var blocks = self.CurScene.BlockData;
        var cell = blocks.CalGridByPosition(self.GetPosition());
        var size = blocks.GetBlockGridSize();
        int left = cell.x * size.x, right = size.x * (blocks.GetBlockWidth() - cell.x);
        bool isFacingLeft = self.GetFoward().x < 1;
        return boundaryType switch
        {
            Boundary.Forward => isFacingLeft ? left : right,
            Boundary.Back => isFacingLeft ? right : left,
            Boundary.Top => size.y * (blocks.GetBlockHeight() - cell.y),
            Boundary.Bottom => cell.y * size.y,
            _ => 0,
        };
    }

    /// <summary>
    /// Returns how many monsters with the given attacker type (MonsterConfig.attDis) are attacking the target. An attack counts until the monster starts its
    /// next action, so a monster that has just attacked also counts itself. Does not count attacks with Action_MonsterUseSkillNoLook.
    /// </summary>
    public int Condition_TargetAttackerCount(int type) => Target?.GetAttackerNum(type) ?? 0;
    public int Condition_GetAliveTime() => BindUnit?.AliveTime ?? 0;
    /// <summary>
    /// Returns the number of enemy monsters of the given type, including dead ones whose bodies have not been removed yet. If the type is None, counts all
    /// types except Invisible.
    /// </summary>
    public int Condition_GetEnemyMonsterNum(MONSTER_TYPE monsterType) => BindUnit == null ? 0 : Blackboard.GetEnemyMonsterNum(monsterType, BindUnit.Camp);

    /// <summary>
    /// Returns the number of monsters with the given id (0 = any) on the unit's own or the enemy team, including dead ones whose bodies have not been removed
    /// yet.
    /// </summary>
    public int Condition_GetMonsterNum([RefersTo(typeof(MonsterConfig))] int monsterId, TargetType type) => (type, BindUnit?.Camp) switch
    {
        (TargetType.Self, { } camp) => Blackboard.GetMonsterNum(monsterId, camp),
        (TargetType.Enemy, UNIT_CAMP.Hero) => Blackboard.GetMonsterNum(monsterId, UNIT_CAMP.Enemy),
        (TargetType.Enemy, UNIT_CAMP.Enemy) => Blackboard.GetMonsterNum(monsterId, UNIT_CAMP.Hero),
        _ => 0,
    };

    /// <summary>
    /// Returns whether a monster with the given id is alive. If id is 0, returns whether the room still contains monsters that are enemies of the first player.
    /// </summary>
    public bool Condition_IsMonsterAlive([RefersTo(typeof(MonsterConfig))] int id) => Blackboard.IsMonsterAlive(id);
    /// <summary>
    /// Returns whether the enemy team has any monster in the room whose id differs from the given one. Dead monsters count until their bodies are removed.
    /// Always returns true if id is 0.
    /// </summary>
    public bool Condition_IsOtherMonsterAlive([RefersTo(typeof(MonsterConfig))] int id) => Blackboard.IsOtherMonsterAlive(id);

    private BattleActor? GetActorByTargetType(TargetType type) => type switch
    {
        TargetType.Self => BindUnit,
        TargetType.Enemy => Target as BattleActor,
        _ => null,
    };

    private FVector3? GetOffsetTo(BattleUnit? other) => other == null || BindUnit == null ? null : other.GetPosition() - BindUnit.GetPosition();

    /// <summary>
    /// Returns whether the monster can cast the skill (0 = basic attack). If it can, the skill replaces any attack that the monster is already preparing.
    /// </summary>
    private bool TrySelectMonsterSkill(BattleMonster monster, int skillId)
    {
        monster.isCallCondition_IsCanUseSkill = true;
        if (skillId == 0)
            skillId = monster.UnitData.MonsterData!.attackSkillID;
        if (skillId == 0 || DataManager.GetContainer<SkillsConfig>().GetData(skillId) == null)
        {
            monster.aiCheckFreeSkillId = skillId == 0 ? -2 : -3;
            return false;
        }
        monster.aiCheckCanFreeSkill = -1;
        if (!TryResolveSkillId(monster, ref skillId))
            return false;
        monster.aiCheckFreeSkillId = skillId;
        bool isReady = monster.CanFreeSkill(skillId, true);
        monster.aiCheckCanFreeSkill = isReady ? 1 : 0;
        if (isReady)
            CurMonsterSkill = monster.GetSkill(skillId);
        return isReady;
    }
}
