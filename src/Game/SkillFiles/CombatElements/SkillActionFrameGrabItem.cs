using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Grabs the units hit by the skill and moves them. Distances are in metres.</summary>
public sealed class SkillActionFrameGrabItem() : ISkillActionElement(SkillActionElementType.FrameGrab, "FrameGrab", canMultiLayer: false)
{
    public int GrabLevel; // takes over units from grabs with a lower level
    public SkillActionGrabOpTye op;
    [Metres] public float GrabHeight; // for GRAB_TOAERIAL
    public AttachPoint GrabBind; // for GRAB_TOBIND: attachment point on the caster
    public AttachPoint GrabedBind; // for GRAB_TOBIND: attachment point on the grabbed unit
    public float GatherRange; // not used
    public int GrabCurveStart = -1; // for GRAB_FOLLOWBIND: first frame of the curve; -1 = none
    public int GrabCurveEnd = -1;
    public string? aniClip = ""; // clip from which the curve was created; only for editors
    [MinCount(3)] public List<float[]> GrabCurve = []; // one position per frame, relative to the caster
    [Metres] public float[] GrabPoint = [0, 0, 0]; // for GRAB_TOPOS: target position relative to the caster
    [Metres] public float GrabSpeed; // in metres per second
    [Metres] public float[] randomRange = [0, 0, 0]; // maximum random offset of the units in each direction
    public int grabNum = 1; // maximum number of units for GRAB_TOPOS and GRAB_TO_TAG_POS; 0 = no limit
    public bool isEmptyBreak; // ends the skill at emptyBreakFrame if it has not hit any unit
    [FrameNumber, RequiresField(nameof(isEmptyBreak))] public int emptyBreakFrame;
    // The skill action file to play at emptyBreakFrame if no unit was hit. If empty, the skill ends instead.
    [RequiresField(nameof(isEmptyBreak)), RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)]
    public string? emptyGrabChangeAction = "";
    public bool isSyncCasterMove; // units follow the movement of the caster
    [RequiresField(nameof(op), SkillActionGrabOpTye.GRAB_TO_TAG_POS)] public string? grabToTag; // for GRAB_TO_TAG_POS: tag of a position that the caster stored
    public int captureNum; // not used
    public bool isGrabTag; // grabs the units stored under grabTag instead of those that were hit
    [RequiresField(nameof(isGrabTag))] public string? grabTag;
    public bool isDisableTip; // hides the icons above the units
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
