using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Ai;

// The AI agent's methods for target selection and for actions that take effect immediately.
public sealed partial class MainAgent
{
    /// <summary>
    /// Searches for a new target. If isForce is false, the current target is kept as long as it is alive, in sight and can be hit. If isOnlyMaster is true, the
    /// search types None, Nearest, LowHp and HighHp skip units that have a master, such as summons. Depending on targetType, targetIndex is a buff id or a
    /// threat rank, where 1 is the lowest threat.
    /// </summary>
    public void Action_SearchTarget(SearchTargetType targetType, int targetIndex, bool isForce, bool isOnlyMaster)
    {
        if (BindUnit is not { } self)
            return;
        if (Target != null && !isForce && !Target.IsDead() && Target.StateController.CanBeHit() && Condition_IsInSight())
            return;
        Target = null;
        if (targetType == SearchTargetType.SpecialBuff && targetIndex == 0)
            return;
        if (targetType is >= SearchTargetType.Follow and <= SearchTargetType.BuffTarget)
        {
            SelectPreferredTarget(self, targetType, targetIndex);
            if (Target != null)
                return;
            targetType = SearchTargetType.Nearest;
        }
        DoFindTarget(self, targetType, targetIndex, isOnlyMaster);
    }

    /// <summary>
    /// Sets the actor that the unit follows when it runs Action_Follow. <paramref name="monsterId"/> is the entity id of the actor to follow, or 0 for the
    /// unit's master.
    /// </summary>
    public void Action_SetFollow(int monsterId, FollowType followType)
    {
        int id = monsterId != 0 ? monsterId : BindUnit?.MasterId ?? 0;
        if (id != 0)
            FollowTarget = Blackboard.GetActor(id);
    }

    /// <summary>Turns the unit to face its target. Has no effect on a unit that cannot turn, for example because it is frozen.</summary>
    public void Action_FaceTarget()
    {
        if (Target != null)
            BindUnit?.TryLookTarget(Target.GetPosition());
    }

    /// <summary>Adds a buff to the unit itself or to its current target.</summary>
    public void Action_AddBuff([RefersTo(typeof(BuffConfig))] int buffId, [RefersTo(typeof(SkillConfig))] int skillId, TargetType targetType)
    {
        if (BindUnit != null && GetActorByTargetType(targetType) is { } victim)
            BuffControl.TryAddBuff(buffId, skillId, 0, BindUnit, victim, false, null);
    }

    /// <summary>Removes a buff from the unit itself or from its current target.</summary>
    public void Action_RemoveBuff([RefersTo(typeof(BuffConfig))] int buffId, TargetType targetType) =>
        GetActorByTargetType(targetType)?.BuffController.RemoveBuffWithIds([buffId]);

    public void Action_AddBuffWithMonsterConfigId([RefersTo(typeof(BuffConfig))] int buffId, [RefersTo(typeof(SkillConfig))] int skillId,
        [RefersTo(typeof(MonsterConfig))] int monsterId)
    {
        for (int i = 0; buffId != 0 && FindNextMonster(monsterId, ref i) is { } monster;)
            BuffControl.TryAddBuff(buffId, skillId, 0, BindUnit, monster, false, null);
    }

    public void Action_RemoveBuffWithMonsterConfigId([RefersTo(typeof(BuffConfig))] int buffId, [RefersTo(typeof(MonsterConfig))] int monsterId)
    {
        for (int i = 0; buffId != 0 && FindNextMonster(monsterId, ref i) is { } monster;)
            monster.BuffController.RemoveBuffWithIds([buffId]);
    }

    /// <summary>Deals lethal damage to all monsters with the given config id. Shields, invulnerability and death protection can save them.</summary>
    public void Action_KillMonsterWithConfigId([RefersTo(typeof(MonsterConfig))] int configId)
    {
        for (int i = 0; FindNextMonster(configId, ref i) is { } monster;)
            monster.SuperKill(false, true);
    }

    /// <summary>Ends the cooldown of a skill. Has no effect on the skills in a hero's skill slots.</summary>
    public void Action_ResetSkillCD([RefersTo(typeof(SkillConfig))] int skillId)
    {
        if (skillId != 0 && (Monster is not { } monster || TryResolveSkillId(monster, ref skillId)))
            BindUnit?.GetSkill(skillId)?.ResetSkill(false);
    }

    public void Action_ShowBubble([RefersTo(typeof(BattleBubbletConfig))] int id) => BindUnit?.ShowBubblet(id);

    /// <summary>Shows or hides a countdown above the unit. The time is in ms.</summary>
    public void Action_SetHudTime(bool isShow, int time)
    {
        if (BindUnit != null)
            BattleHelper.SetHudCountTime(BindUnit, isShow, true, time, null);
    }

    private void SelectPreferredTarget(BattleActor self, SearchTargetType type, int buffId)
    {
        switch (type)
        {
            case SearchTargetType.SpecialBuff:
                Target = Blackboard.GetEnemyWithBuffIdAndCaster(self, buffId, self.MasterId != 0 ? self.MasterId : self.EntityIndex);
                break;
            case SearchTargetType.BuffTarget:
                Target = Blackboard.GetEnemyWithBuffIdAndCaster(self, buffId, 0);
                break;
            case SearchTargetType.Follow:
                Target = FollowTarget?.IsAlive() == true && FollowTarget.Agent?.Target is { } target && target.IsAlive() ? target : null;
                break;
            default:
                SetTargetOrClearIfOutOfSight(Blackboard.GetEnemyNearestWithMonsterType(self, self.GetPosition(), type switch
                {
                    SearchTargetType.EnemyBoss => MONSTER_TYPE.Boss,
                    SearchTargetType.EnemyElite => MONSTER_TYPE.Elite,
                    _ => MONSTER_TYPE.Common,
                }));
                break;
        }
    }

    private void DoFindTarget(BattleActor self, SearchTargetType type, int rank, bool isOnlyMaster)
    {
        if (type == SearchTargetType.Hurt)
        {
            Target = self.GetHatredBySortIndex(rank);
            return;
        }
        SetTargetOrClearIfOutOfSight(type switch
        {
            SearchTargetType.None => Blackboard.GetEnemy(self, isOnlyMaster),
            SearchTargetType.Nearest => Blackboard.GetEnemyNearest(self, self.GetPosition(), isOnlyMaster),
            SearchTargetType.LowHp => Blackboard.GetEnemyLowHp(self, isOnlyMaster),
            SearchTargetType.HighHp => Blackboard.GetEnemyHighHp(self, isOnlyMaster),
            _ => null,
        });
    }

    private void SetTargetOrClearIfOutOfSight(BattleUnit? unit)
    {
        Target = unit;
        if (!Condition_IsInSight())
            Target = null;
    }

    /// <summary>
    /// Returns the next monster with the given config id, starting at index. Iterates by index because the caller may modify the list between calls.
    /// </summary>
    private BattleMonster? FindNextMonster(int configId, ref int index)
    {
        if (configId == 0 || BindUnit == null)
            return null;
        for (var monsters = BindUnit.CurScene.GetAllMonster(); index < monsters.Count;)
        {
            var monster = monsters[index++];
            if (monster.UnitData.MonsterData!.id == configId)
                return monster;
        }
        return null;
    }
}
