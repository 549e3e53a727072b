using Frameward.Game.Battle.Ai.Nodes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Ai;

// The actions that start a node. Times are drawn before it is known whether the node will take the request.
public sealed partial class MainAgent
{
    private const int NoMinTime = -1, NoSlot = -1;

    /// <summary>Runs in a random direction until something is in the way.</summary>
    [TakesTime] public void Action_RandomRoam(int min, int max) => ChangeAction("RandomRoam", Condition_GetRandomRange(min, max));
    /// <summary>Paces to and fro in depth.</summary>
    [TakesTime] public void Action_Rest(int min, int max) => ChangeAction("Rest", Condition_GetRandomRange(min, max));
    /// <summary>Faces the target.</summary>
    [TakesTime] public void Action_OT() => ChangeAction("OT", NoMinTime, 0, 0);
    /// <summary>Goes on as it is, and never ends.</summary>
    [TakesTime] public void Action_PathRoam() => ChangeAction("PathRoam", NoMinTime);
    /// <summary>A hero walks to the portal of the room.</summary>
    [TakesTime] public void Action_GoToDoor() => ChangeAction("GotoDoor", NoMinTime);

    /// <summary>Stands still.</summary>
    [TakesTime]
    public void Action_KeepStill(int min, int max, IdleType idleType) => ChangeAction("KeepStill", Condition_GetRandomRange(min, max), idleType switch
    {
        IdleType.BattleIdle1 => "action_battleIdle1",
        IdleType.BattleIdle2 => "action_battleIdle2",
        _ => "action_idle",
    });

    /// <summary>Runs for a while towards the actor that Action_SetFollow has named.</summary>
    [TakesTime]
    public void Action_Follow()
    {
        if (FollowTarget != null)
            ChangeAction("Follow", NoMinTime);
    }

    /// <summary>Runs or backs away in a direction from where it looks, at most so far and so long.</summary>
    [TakesTime]
    public void Action_Escape(int min, int max, int maxDis, EscapeDir escapeDir, MoveType escapeMoveType) =>
        ChangeAction("Escape", NoMinTime, maxDis, (int)escapeDir, (int)escapeMoveType, Condition_GetRandomRange(min, max));

    /// <summary>Approaches a random point beside the target, protectDis away from it, for at most so long.</summary>
    [TakesTime]
    public void Action_Near(int min, int max, bool isPathFinding, int protectDis, int randomX, int randomZ) =>
        ChangeAction("Near", NoMinTime, isPathFinding, protectDis, Condition_GetRandomRange(min, max), randomX, randomZ);

    /// <summary>Walks to a point of the room.</summary>
    [TakesTime]
    public void Action_GotoFixPoint(int deltaX, int deltaY, int deltaZ, bool isPathFinding)
    {
        if (BindUnit != null)
            ChangeAction("GotoFixPoint", NoMinTime, deltaX, deltaY, deltaZ, isPathFinding);
    }

    /// <summary>Uses a slot and then waits; slot 0 stands for the one that was chosen before.</summary>
    [TakesTime]
    public void Action_HeroAttack(int min, int max, int slotId)
    {
        if (slotId != 0)
        {
            if (slotId == NoSlot || BindUnit?.IsComboSkillSlotIdCanFree(slotId) != true)
                return;
            CurHeroSkillSlotId = slotId;
        }
        if (CurHeroSkillSlotId == NoSlot)
            return;
        int waitMs = Condition_GetRandomRange(min, max);
        ChangeAction("Attack", NoMinTime, waitMs != 0 ? waitMs : BattleRandom.RandomRange(500, 1000));
    }

    /// <summary>The same for the slot of a skill.</summary>
    [TakesTime]
    public void Action_HeroAttackBySkill(int min, int max, [RefersTo(typeof(SkillConfig))] int skillId)
    {
        int slot = skillId == 0 ? NoSlot : Condition_GetHeroSkillSlotId(skillId);
        if (slot == NoSlot)
            return;
        CurHeroSkillSlotId = slot;
        Action_HeroAttack(min, max, slot);
    }

    /// <summary>Turns to the target, casts and then waits. Skill 0 is the basic attack.</summary>
    [TakesTime] public void Action_MonsterUseSkill([RefersTo(typeof(SkillConfig))] int skillId, int min, int max) => TryUseSkill("Attack", skillId, min, max);
    /// <summary>The same without turning.</summary>
    [TakesTime]
    public void Action_MonsterUseSkillNoLook([RefersTo(typeof(SkillConfig))] int skillId, int min, int max) =>
        TryUseSkill("NoLookAttack", skillId, min, max);

    /// <summary>The same as Action_MonsterUseSkill with any skill that is ready.</summary>
    [TakesTime]
    public void Action_MonsterRandomFreeSkill(int min, int max)
    {
        if (Monster is { } monster && monster.GetCanFreeComboSkillSlotId(false) is not (0 or -1) and var skillId)
            StartSkillAction("Attack", monster, skillId, min, max);
    }

    private void TryUseSkill(string action, int skillId, int min, int max)
    {
        if (Monster is not { } monster)
            return;
        if (skillId == 0)
            skillId = monster.UnitData.MonsterData!.attackSkillID;
        if (skillId != 0 && TryResolveSkillLevel(monster, ref skillId))
            StartSkillAction(action, monster, skillId, min, max);
    }

    private void StartSkillAction(string action, BattleMonster monster, int skillId, int min, int max)
    {
        if (!monster.CanFreeSkill(skillId, true))
            return;
        CurMonsterSkill = monster.GetSkill(skillId);
        ChangeAction(action, 0, Condition_GetRandomRange(min, max));
    }

    /// <summary>A skill row of level 0 stands for that skill at the monster's level. False when the monster cannot have it.</summary>
    private static bool TryResolveSkillLevel(BattleMonster monster, ref int skillId)
    {
        var skills = DataManager.GetContainer<SkillsConfig>();
        if (skills.GetData(skillId) is not { } config)
            return false;
        if (config.level != 0)
            return true;
        int? level = monster.SkillLvSource switch
        {
            MonsterSkillLvSource.MasterHeroSoul => monster.monsterData.GetVorelSoulLinkSkillLevel(skillId),
            MonsterSkillLvSource.SummonCreaterSkillLv when monster.SummonSkillLv >= 1 => monster.SummonSkillLv,
            MonsterSkillLvSource.SelfLv => monster.MonsterLevel,
            _ => null,
        };
        if (level == 0 && monster.SkillLvSource == MonsterSkillLvSource.MasterHeroSoul)
            return false;
        // A basic attack stays under the id that names it.
        if (level != null && skills.GetDataByInitialIdAndLevel(config.initialId, level.Value) is { } skillAtLevel && monster.GetSkill(skillAtLevel.id) != null)
            skillId = skillAtLevel.id;
        return true;
    }
}
