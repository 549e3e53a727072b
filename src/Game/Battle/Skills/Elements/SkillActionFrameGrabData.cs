using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Whom a grab catches and where it takes them. Offsets are given for a caster that looks along +x.</summary>
public sealed class SkillActionFrameGrabData(SkillActionFrameGrabItem item) : ISkillActionData
{
    public readonly int grabLevel = item.GrabLevel;
    public readonly FRAME_GRAB_OPTYPE type = (FRAME_GRAB_OPTYPE)item.op;

    /// <summary>World units a second.</summary>
    public readonly FInt grabSpeed = new(item.GrabSpeed);

    public readonly FInt grabHeight = new(item.GrabHeight);
    public readonly string grabBind = item.GrabBind.ToString();
    public readonly string beGrabBind = item.GrabedBind.ToString();
    public readonly FVector3 relativePos = ToVector(item.GrabPoint);
    public readonly FVector3 randomRange = ToVector(item.randomRange);
    public readonly string grabToPosTag = item.grabToTag ?? "";

    /// <summary>One point for each frame from sampleStartFrame to sampleEndFrame.</summary>
    public readonly FVector3[] grabCurve = item.GrabCurve?.ConvertAll(ToVector).ToArray() ?? [];

    public readonly int sampleStartFrame = item.GrabCurveStart;
    public readonly int sampleEndFrame = item.GrabCurveEnd;

    /// <summary>The most units that a grab to a place holds; below 1 any number.</summary>
    public readonly int grabNum = item.grabNum;

    /// <summary>The tag under which attack boxes have noted whom to catch; null catches those just hit.</summary>
    public readonly string? grabTag = item.isGrabTag && !string.IsNullOrEmpty(item.grabTag) ? item.grabTag : null;

    public readonly bool isEmptyGrabBreak = item.isEmptyBreak;
    public readonly int emptyGrabBreakFrame = item.emptyBreakFrame;
    public readonly string? emptyGrabChangeAction = item.emptyGrabChangeAction;
    public readonly bool isSyncCasterMove = item.isSyncCasterMove;
    public readonly bool isDisableTip = item.isDisableTip;

    /// <summary>Milliseconds a frame.</summary>
    public int delta => Owner.baseData.frameDeltaMs;

    /// <summary>Each unit gets a place of its own.</summary>
    public bool HasTargetPositions => type is FRAME_GRAB_OPTYPE.GRAB_TOPOS or FRAME_GRAB_OPTYPE.GRAB_TO_TAG_POS;

    /// <summary>The units are thrown at the end, not just let go.</summary>
    public bool ThrowsOnRelease => HasTargetPositions || type == FRAME_GRAB_OPTYPE.GRAB_FOLLOWBIND;

    private static FVector3 ToVector(float[]? numbers) => numbers is [var x, var y, var z, ..] ? new FVector3(x, y, z) : FVector3.zero;
}

/// <summary>Where a grab takes its units.</summary>
public enum FRAME_GRAB_OPTYPE
{
    NONE = 0,

    /// <summary>Onto the line along which the caster looks.</summary>
    GRAB_TOAREACENTER = 1,

    /// <summary>Straight up.</summary>
    GRAB_TOAERIAL = 2,

    /// <summary>With a point of their model onto one of the caster's.</summary>
    GRAB_TOBIND = 3,

    /// <summary>To a place beside the caster.</summary>
    GRAB_TOPOS = 4,

    /// <summary>Along a curve around the caster.</summary>
    GRAB_FOLLOWBIND = 5,

    /// <summary>To a place that the skill has noted.</summary>
    GRAB_TO_TAG_POS = 6,
}
