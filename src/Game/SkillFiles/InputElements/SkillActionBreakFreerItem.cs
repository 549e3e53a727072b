namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>The frames in which a break of the skill also breaks what its summoned units are doing.</summary>
public sealed class SkillActionBreakFreerItem() : ISkillActionElement(SkillActionElementType.BreakFreer, "");
