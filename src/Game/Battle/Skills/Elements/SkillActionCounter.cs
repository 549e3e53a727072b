using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Marks enemy skills as countered, which can make them switch to another timeline.</summary>
/// <remarks>Only affects skills in progress whose aura (<see cref="SkillActionHalo"/>) contains at least one unit.</remarks>
public sealed class SkillActionCounter : SkillAction<SkillCounterData>
{
    private readonly List<BattleUnit> attackTarget = [];

    public override void StartAction(int frameIndex)
    {
        m_Actor.CurScene.GetAttackTargets(m_Actor, attackTarget, EFFECT_TARGET_TYPE.Enmey);
        foreach (var target in attackTarget)
            if (target is BattleActor { SkillController.m_CurFreeSkill: { IsHaloState: true } skill })
                skill.SetBeCountered(true);
    }
}

public sealed class SkillCounterData : ISkillActionData;
