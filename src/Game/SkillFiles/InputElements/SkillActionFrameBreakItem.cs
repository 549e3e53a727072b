namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Defines for single frames what can interrupt the skill.</summary>
public sealed class SkillActionFrameBreakItem() : ISkillActionElement(SkillActionElementType.FrameBreak, "")
{
    // A bit mask per frame: 1 = movement, 2 = hits, 4 = buffs, 8 = releasing the button, 16 = manual interruption by the player. 0 = nothing, -1 = the first
    // three.
    public Dictionary<int, int> BreakFrames = [];
}
