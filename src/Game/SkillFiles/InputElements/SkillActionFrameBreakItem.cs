namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Defines what can interrupt the skill, frame by frame.</summary>
public sealed class SkillActionFrameBreakItem() : ISkillActionElement(SkillActionElementType.FrameBreak, "")
{
    // Maps a frame number to the events that can interrupt the skill from that frame onwards, as a bit mask: 1 = movement, 2 = hits, 8 = releasing the button,
    // 16 = manual interruption by the player. 0 = none of these, -1 = movement and hits. Buffs such as a stun always interrupt the skill.
    public Dictionary<int, int> BreakFrames = [];
}
