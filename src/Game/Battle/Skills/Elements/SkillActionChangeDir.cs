using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Turns the caster left, right, around, or towards a tagged position.</summary>
public sealed class SkillActionChangeDir : SkillAction<SkillActionChangeDirData>
{
    public override void StartAction(int frameIndex)
    {
        switch (m_Data.direction)
        {
            case SkillActionFaceDirection.Left or SkillActionFaceDirection.Right when m_Actor.GetFaceDirection() != (int)m_Data.direction:
            case SkillActionFaceDirection.Different:
                m_Actor.ChangeFaceDirection();
                break;
            case SkillActionFaceDirection.LookTagPos when !string.IsNullOrEmpty(m_Data.posTag) && m_Actor.GetTagPos(m_Data.posTag, out var place):
                m_Actor.LookTarget(place);
                break;
        }
    }
}

/// <summary>The direction to turn the caster to.</summary>
public sealed class SkillActionChangeDirData(SkillActionChangeDirItem item) : ISkillActionData
{
    public readonly SkillActionFaceDirection direction = (SkillActionFaceDirection)item.direction;
    public readonly string? posTag = item.posTag;
}

public enum SkillActionFaceDirection
{
    Left = -1,
    Right = 1,
    Different = 2,
    LookTagPos = 3,
}
