namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Defines what can interrupt the skill, frame by frame.</summary>
public sealed class SkillActionFrameBreakItem() : ISkillActionElement(SkillActionElementType.FrameBreak, "")
{
    // The events that can interrupt the skill, keyed by the first frame at which they apply. Each value is a bit mask: 1 = movement, 2 = hits, 8 = button
    // release, 16 = interrupt command. 0 = none, -1 = movement and hits. Buffs such as a stun always interrupt the skill.
    public Dictionary<int, int> BreakFrames = [];
}
