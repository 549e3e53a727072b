using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Counters all enemy skills that can currently be countered (see <see cref="SkillActionHalo"/>).</summary>
/// <remarks>A countered skill can switch to another timeline.</remarks>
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
