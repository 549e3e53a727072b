namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionFrameGrabItem : ISkillActionElement
{
}

public enum SkillActionGrabOpTye
{
    NONE = 0,
    GRAB_TOAREACENTER = 1,
    GRAB_TOAERIAL = 2,
    GRAB_TOBIND = 3,
    GRAB_TOPOS = 4,
    GRAB_FOLLOWBIND = 5,
    GRAB_TO_TAG_POS = 6,
}
