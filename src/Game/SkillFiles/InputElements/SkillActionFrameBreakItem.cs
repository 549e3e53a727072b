namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Defines what can interrupt the skill, frame by frame.</summary>
public sealed class SkillActionFrameBreakItem() : ISkillActionElement(SkillActionElementType.FrameBreak, "")
{
    // The events that can interrupt the skill, as a bit mask for each frame: 1 = movement, 2 = hits, 4 = buffs, 8 = releasing the button, 16 = manual
    // interruption by the player. 0 = nothing, -1 = movement, hits and buffs.
    public Dictionary<int, int> BreakFrames = [];
}
