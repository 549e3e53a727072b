using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Timeline;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>If the cast is interrupted, also interrupts the skills of all units that were summoned by this cast.</summary>
public sealed class SkillActionBreakFreer : SkillAction<SkillActionBreakFreerData>
{
    public override void BreakAction(int frameIndex)
    {
        if (m_Actor.SkillController.m_CurFreeSkill is { } skill)
            LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.ActorBreakFreer, m_Actor.EntityIndex, skill.RealSkillId, skill.UniHash);
    }
}

public sealed class SkillActionBreakFreerData : ISkillActionData;
