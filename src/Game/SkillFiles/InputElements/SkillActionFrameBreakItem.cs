namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Defines what can interrupt the skill, frame by frame.</summary>
public sealed class SkillActionFrameBreakItem() : ISkillActionElement(SkillActionElementType.FrameBreak, "")
{
    // The events that can interrupt the skill from the given frame on, as a bit mask: 1 = movement, 2 = hits, 8 = releasing the button, 16 = manual
    // interruption by the player. 0 = none of these, -1 = movement and hits. Buffs such as a stun always interrupt the skill.
    public Dictionary<int, int> BreakFrames = [];
}
