namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Tells for single frames what may break the skill.</summary>
public sealed class SkillActionFrameBreakItem() : ISkillActionElement(SkillActionElementType.FrameBreak, "")
{
    // Bits by frame: 1 moving, 2 being hit, 4 buffs, 8 letting go of the button, 16 the player's wish. 0 = nothing, -1 = the first three.
    public Dictionary<int, int> BreakFrames = [];
}
