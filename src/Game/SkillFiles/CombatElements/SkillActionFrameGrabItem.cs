using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Holds the units that the skill has hit and carries them along. Distances in world units.</summary>
public sealed class SkillActionFrameGrabItem() : ISkillActionElement(SkillActionElementType.FrameGrab, "FrameGrab", canMultiLayer: false)
{
    public int GrabLevel; // takes units from weaker grabs
    public SkillActionGrabOpTye op;
    [Metres] public float GrabHeight; // for GRAB_TOAERIAL
    public AttachPoint GrabBind; // for GRAB_TOBIND: place on the caster
    public AttachPoint GrabedBind; // and on the unit
    public float GatherRange; // not used
    public int GrabCurveStart = -1; // for GRAB_FOLLOWBIND: frames of the curve; -1 = none
    public int GrabCurveEnd = -1;
    public string? aniClip = ""; // clip that the curve comes from; for editors
    [MinCount(3)] public List<float[]> GrabCurve = []; // a point for each frame, seen from the caster
    [Metres] public float[] GrabPoint = [0, 0, 0]; // for GRAB_TOPOS: seen from the caster
    [Metres] public float GrabSpeed; // a second
    [Metres] public float[] randomRange = [0, 0, 0]; // units spread by up to this much to each side
    public int grabNum = 1; // most units, for GRAB_TOPOS and GRAB_TO_TAG_POS; 0 = no limit
    public bool isEmptyBreak; // a skill that has hit nobody by emptyBreakFrame ends
    [Frame, RequiresField(nameof(isEmptyBreak))] public int emptyBreakFrame;
    // skill action that then follows; empty = none
    [RequiresField(nameof(isEmptyBreak)), RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? emptyGrabChangeAction = "";
    public bool isSyncCasterMove; // units move with the caster
    [RequiresField(nameof(op), SkillActionGrabOpTye.GRAB_TO_TAG_POS)] public string? grabToTag; // for GRAB_TO_TAG_POS: a position that the caster noted
    public int captureNum; // not used
    public bool isGrabTag; // takes the units that the caster noted under grabTag, not those hit
    [RequiresField(nameof(isGrabTag))] public string? grabTag;
    public bool isDisableTip; // no picture over the units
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
