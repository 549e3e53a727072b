using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>The settings of a grab. Offsets are specified for a caster that faces in the +x direction.</summary>
public sealed class SkillActionFrameGrabData(SkillActionFrameGrabItem item) : ISkillActionData
{
    /// <summary>The priority of the grab. A grab takes over units that are held by a lower-priority grab.</summary>
    public readonly int grabLevel = item.GrabLevel;
    public readonly FRAME_GRAB_OPTYPE type = (FRAME_GRAB_OPTYPE)item.op;

    /// <summary>The speed in world units per second.</summary>
    public readonly FInt grabSpeed = new(item.GrabSpeed);

    public readonly FInt grabHeight = new(item.GrabHeight);
    public readonly string grabBind = item.GrabBind.ToString();
    public readonly string beGrabBind = item.GrabedBind.ToString();
    public readonly FVector3 relativePos = ToVector(item.GrabPoint);
    /// <summary>The maximum random offset added to the target position along each axis. GRAB_TOPOS ignores the z value.</summary>
    public readonly FVector3 randomRange = ToVector(item.randomRange);
    public readonly string grabToPosTag = item.grabToTag ?? "";

    /// <summary>The curve that grabbed units follow, with one point per frame from <see cref="sampleStartFrame"/> to <see cref="sampleEndFrame"/>.</summary>
    public readonly FVector3[] grabCurve = item.GrabCurve?.ConvertAll(ToVector).ToArray() ?? [];

    public readonly int sampleStartFrame = item.GrabCurveStart;
    public readonly int sampleEndFrame = item.GrabCurveEnd;

    /// <summary>The maximum number of grabbed units, or a value below 1 for no limit. Only used if <see cref="HasTargetPositions"/> is true.</summary>
    public readonly int grabNum = item.grabNum;

    /// <summary>
    /// The tag of the units to grab. Hitboxes add this tag to the units that they hit. If null, the units hit in the previous frame are grabbed. Ignored for
    /// <see cref="FRAME_GRAB_OPTYPE.GRAB_FOLLOWBIND"/>.
    /// </summary>
    public readonly string? grabTag = item.isGrabTag && !string.IsNullOrEmpty(item.grabTag) ? item.grabTag : null;

    /// <summary>
    /// Whether to cut the skill short at emptyGrabBreakFrame if no unit has been hit. The skill then either ends or switches to emptyGrabChangeAction.
    /// </summary>
    public readonly bool isEmptyGrabBreak = item.isEmptyBreak;
    /// <summary>
    /// The frame in which to check whether the skill has hit any unit. Only used if isEmptyGrabBreak is true. For GRAB_FOLLOWBIND, this must be the first frame
    /// of the element, otherwise there is no check.
    /// </summary>
    public readonly int emptyGrabBreakFrame = item.emptyBreakFrame;
    /// <summary>The skill timeline to play if the skill has not hit any unit by emptyGrabBreakFrame. If empty, the skill ends.</summary>
    public readonly string? emptyGrabChangeAction = item.emptyGrabChangeAction;
    public readonly bool isSyncCasterMove = item.isSyncCasterMove;
    /// <summary>Whether to hide the icon that appears above a unit when it is grabbed.</summary>
    public readonly bool isDisableTip = item.isDisableTip;

    /// <summary>The duration of a frame in ms.</summary>
    public int delta => Owner.baseData.frameDeltaMs;

    /// <summary>Whether each grabbed unit is moved to its own target position.</summary>
    public bool HasTargetPositions => type is FRAME_GRAB_OPTYPE.GRAB_TOPOS or FRAME_GRAB_OPTYPE.GRAB_TO_TAG_POS;

    /// <summary>Whether units released in the air are knocked down instead of landing on their feet.</summary>
    public bool ShouldKnockDownOnRelease => HasTargetPositions || type == FRAME_GRAB_OPTYPE.GRAB_FOLLOWBIND;

    private static FVector3 ToVector(float[]? numbers) => numbers is [var x, var y, var z, ..] ? new FVector3(x, y, z) : FVector3.zero;
}

/// <summary>How a grab moves its units.</summary>
public enum FRAME_GRAB_OPTYPE
{
    NONE = 0,

    /// <summary>Pulls units along the z axis to the caster's z coordinate.</summary>
    GRAB_TOAREACENTER = 1,

    /// <summary>Lifts units straight up.</summary>
    GRAB_TOAERIAL = 2,

    /// <summary>Aligns an attachment point on each grabbed unit with an attachment point on the caster.</summary>
    GRAB_TOBIND = 3,

    /// <summary>Moves units to a position relative to the caster.</summary>
    GRAB_TOPOS = 4,

    /// <summary>Moves units along a curve relative to the caster.</summary>
    GRAB_FOLLOWBIND = 5,

    /// <summary>Moves units to a tagged position.</summary>
    GRAB_TO_TAG_POS = 6,
}
