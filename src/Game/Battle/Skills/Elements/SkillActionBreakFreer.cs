using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>
/// Interrupts the skills of all units summoned by this cast if the cast is interrupted or switches to another timeline while this element is active.
/// </summary>
public sealed class SkillActionBreakFreer : SkillAction<SkillActionBreakFreerData>
{
    public override void BreakAction(int frameIndex)
    {
        if (m_Actor.SkillController.m_CurFreeSkill is { } skill)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.ActorBreakFreer, m_Actor.EntityIndex, skill.RealSkillId, skill.UniHash);
    }
}

public sealed class SkillActionBreakFreerData : ISkillActionData;
