namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionGrab : SkillAction<SkillActionFrameGrabData>
{
}

public partial class SkillActionFrameGrabData : ISkillActionData
{
    // UNBUILT
    public SkillActionFrameGrabData(SkillActionFrameGrabItem item)
    {
    }
}

public enum FRAME_GRAB_OPTYPE
{
    NONE = 0,
    GRAB_TOAREACENTER = 1,
    GRAB_TOAERIAL = 2,
    GRAB_TOBIND = 3,
    GRAB_TOPOS = 4,
    GRAB_FOLLOWBIND = 5,
    GRAB_TO_TAG_POS = 6,
}
