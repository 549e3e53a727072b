using Frameward.Game.Battle.Ai.Nodes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Ai;

// Actions that run for several logic steps. The parameters min and max define the range of a random duration in ms.
public sealed partial class MainAgent
{
    private const int NoMinTime = -1, NoSlot = -1;

    /// <summary>Runs in a random direction for a random time between min and max, in ms, then keeps running until the unit is blocked.</summary>
    [LongRunning]
    public void Action_RandomRoam(int min, int max) => ChangeAction("RandomRoam", Condition_GetRandomRange(min, max));
    /// <summary>
    /// Runs back and forth along the z axis for a random time between min and max, but for at least 600 ms. Afterwards, the unit keeps running, even during its
    /// next attack. To stop it, use Action_KeepStill.
    /// </summary>
    [LongRunning]
    public void Action_Rest(int min, int max) => ChangeAction("Rest", Condition_GetRandomRange(min, max));
    /// <summary>Turns towards the target.</summary>
    [LongRunning]
    public void Action_OT() => ChangeAction("OT", NoMinTime, 0, 0);
    /// <summary>Stands still until another action starts.</summary>
    [LongRunning]
    public void Action_PathRoam() => ChangeAction("PathRoam", NoMinTime);
    /// <summary>Moves a hero to the room's portal.</summary>
    [LongRunning]
    public void Action_GoToDoor() => ChangeAction("GotoDoor", NoMinTime);

    /// <summary>Stands still for a random time, and plays the given idle animation.</summary>
    [LongRunning]
    public void Action_KeepStill(int min, int max, IdleType idleType) => ChangeAction("KeepStill", Condition_GetRandomRange(min, max), idleType switch
    {
        IdleType.BattleIdle1 => "action_battleIdle1",
        IdleType.BattleIdle2 => "action_battleIdle2",
        _ => "action_idle",
    });

    /// <summary>Runs briefly towards the actor set by Action_SetFollow.</summary>
    [LongRunning]
    public void Action_Follow()
    {
        if (FollowTarget != null)
            ChangeAction("Follow", NoMinTime);
    }

    /// <summary>
    /// Moves the unit roughly maxDis towards escapeDir, which is relative to the unit's facing. Diagonal moves cover ten times the distance. Times out after a
    /// random time between min and max, in ms.
    /// </summary>
    [LongRunning]
    public void Action_Escape(int min, int max, int maxDis, EscapeDir escapeDir, MoveType escapeMoveType) =>
        ChangeAction("Escape", NoMinTime, maxDis, (int)escapeDir, (int)escapeMoveType, Condition_GetRandomRange(min, max));

    /// <summary>Moves to a random point about protectDis away from the target. Gives up if the unit does not arrive within a random time limit.</summary>
    [LongRunning]
    public void Action_Near(int min, int max, bool isPathFinding, int protectDis, int randomX, int randomZ) =>
        ChangeAction("Near", NoMinTime, isPathFinding, protectDis, Condition_GetRandomRange(min, max), randomX, randomZ);

    /// <summary>Walks to a fixed point in the room. Its coordinates are relative to the origin of the room's navigation grid.</summary>
    [LongRunning]
    public void Action_GotoFixPoint(int deltaX, int deltaY, int deltaZ, bool isPathFinding)
    {
        if (BindUnit != null)
            ChangeAction("GotoFixPoint", NoMinTime, deltaX, deltaY, deltaZ, isPathFinding);
    }

    /// <summary>
    /// Moves to the target's z position, casts the skill in the given slot, then waits for a random time between min and max, in ms. If both are 0, waits 500
    /// to 1000 ms. If slotId is 0, uses the previously selected slot.
    /// </summary>
    [LongRunning]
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

    /// <summary>
    /// Makes a hero move to the target's z position, cast the given skill, then wait for a random time between min and max, in ms. If both are 0, the hero
    /// waits 500 to 1000 ms. Does nothing if skillId is 0.
    /// </summary>
    [LongRunning]
    public void Action_HeroAttackBySkill(int min, int max, [RefersTo(typeof(SkillConfig))] int skillId)
    {
        int slot = skillId == 0 ? NoSlot : Condition_GetHeroSkillSlotId(skillId);
        if (slot == NoSlot)
            return;
        CurHeroSkillSlotId = slot;
        Action_HeroAttack(min, max, slot);
    }

    /// <summary>
    /// Turns to face the target, casts the skill, then waits for a random time between min and max, in ms. Monsters with isForceLineAttack move to the target's
    /// z position before they cast. If skillId is 0, uses the basic attack.
    /// </summary>
    [LongRunning]
    public void Action_MonsterUseSkill([RefersTo(typeof(SkillConfig))] int skillId, int min, int max) => UseSkillOrBasicAttack("Attack", skillId, min, max);
    /// <summary>
    /// Casts the skill without turning to the target, then waits for a random time between min and max, in ms. If skillId is 0, uses the basic attack.
    /// Condition_TargetAttackerCount does not count this attack.
    /// </summary>
    [LongRunning]
    public void Action_MonsterUseSkillNoLook([RefersTo(typeof(SkillConfig))] int skillId, int min, int max) =>
        UseSkillOrBasicAttack("NoLookAttack", skillId, min, max);

    /// <summary>
    /// Turns to face the target, casts a random available skill, then waits for a random time between min and max, in ms. Monsters with isForceLineAttack move
    /// to the target's z position before they cast.
    /// </summary>
    [LongRunning]
    public void Action_MonsterRandomFreeSkill(int min, int max)
    {
        if (Monster is { } monster && monster.GetCanFreeComboSkillSlotId(false) is not (0 or -1) and var skillId)
            StartSkillActionIfAllowed("Attack", monster, skillId, min, max);
    }

    private void UseSkillOrBasicAttack(string action, int skillId, int min, int max)
    {
        if (Monster is not { } monster)
            return;
        if (skillId == 0)
            skillId = monster.UnitData.MonsterData!.attackSkillID;
        if (skillId != 0 && TryResolveSkillId(monster, ref skillId))
            StartSkillActionIfAllowed(action, monster, skillId, min, max);
    }

    private void StartSkillActionIfAllowed(string action, BattleMonster monster, int skillId, int min, int max)
    {
        if (!monster.CanFreeSkill(skillId, true))
            return;
        CurMonsterSkill = monster.GetSkill(skillId);
        ChangeAction(action, 0, Condition_GetRandomRange(min, max));
    }

    /// <summary>
    /// Replaces a skill's base id (level 0) with the id for the monster's skill level. Returns false if
    /// the skill does not exist or the monster lacks the required soul link.
    /// </summary>
    private static bool TryResolveSkillId(BattleMonster monster, ref int skillId)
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
        // Keep the base id if the monster does not have the skill's variant for this level.
        if (level != null && skills.GetDataByInitialIdAndLevel(config.initialId, level.Value) is { } skillAtLevel && monster.GetSkill(skillAtLevel.id) != null)
            skillId = skillAtLevel.id;
        return true;
    }
}
