using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Changes the conditions that can interrupt the skill. If one of them is already met, the skill is interrupted immediately.</summary>
public sealed class SkillActionFrameBreak : SkillAction<SkillActionFrameBreakData>
{
    public override void DoAction(int frameIndex)
    {
        if (!m_Data.breakFrames.TryGetValue(frameIndex, out var conditions))
            return;
        m_Actor.SkillController.ShowInterruptHint(Array.IndexOf(conditions, SKILL_BREAK_CONDITION.ManualBreak) >= 0);
        if (m_Actor.SkillController.m_CurFreeSkill is not { } skill)
            return;
        skill.SetBreakType(conditions);
        if (m_Actor.IsWillMove() && skill.CanBreak(SKILL_BREAK_CONDITION.Move) || skill.m_IsBtnUp && skill.CanBreak(SKILL_BREAK_CONDITION.ButtonUp))
            m_Actor.InterruptSkillAndResumeMovement();
    }
}

public sealed class SkillActionFrameBreakData(SkillActionFrameBreakItem item) : ISkillActionData
{
    /// <summary>The conditions under which the skill can be interrupted. Each key is the first frame at which its conditions apply.</summary>
    public readonly Dictionary<int, SKILL_BREAK_CONDITION[]> breakFrames = ParseMask(item.BreakFrames);

    public static Dictionary<int, SKILL_BREAK_CONDITION[]> ParseMask(Dictionary<int, int> masks)
    {
        var frames = new Dictionary<int, SKILL_BREAK_CONDITION[]>();
        foreach (var (frame, mask) in masks)
        {
            if (GetBreakConditions(mask) is { Length: > 0 } conditions)
                frames.Add(frame, conditions);
            else
                GameLog.LogError("parse enum SKILL_BREAK_CONDITION error!");
        }
        return frames;
    }

    /// <summary>
    /// Converts a bit mask to the conditions that can interrupt the skill: 1 = movement, 2 = hits, 4 = unused, 8 = button release, 16 = interrupt command. A
    /// mask of 0 means no conditions, and -1 means movement and hits.
    /// </summary>
    private static SKILL_BREAK_CONDITION[] GetBreakConditions(int mask) => mask switch
    {
        -1 => [SKILL_BREAK_CONDITION.Move, SKILL_BREAK_CONDITION.NormalControlled, SKILL_BREAK_CONDITION.BuffControlled],
        0 => [SKILL_BREAK_CONDITION.None],
        _ => [.. Enumerable.Range(0, 5).Where(bit => (mask >> bit & 1) != 0).Select(bit => (SKILL_BREAK_CONDITION)(bit + 1))],
    };
}
