using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows an effect.</summary>
public sealed class SkillActionEffectItem() : ISkillActionElement(SkillActionElementType.Effect, "")
{
    /// <summary>The name of the effect prefab in the Effect folder.</summary>
    [RequiredValue, RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? path;
    /// <summary>Where the effect is shown.</summary>
    public AttachType attachType;
    /// <summary>The attachment point on the caster. Only used for GameObj effects.</summary>
    [RequiresField(nameof(attachType), AttachType.GameObj)]
    public AttachPoint attachPoint;
    /// <summary>Whether the effect is attached to the caster (or to the camera for Camera effects). Ignored for Global and UIGlobal effects.</summary>
    public bool isAttachLock = true;
    public bool isLeaveLock; // stops following at leaveLockFrame
    [FrameNumber, RequiresField(nameof(isLeaveLock))] public int leaveLockFrame;
    public bool isAttachLookAt = true; // the offset rotates with the caster
    public bool isFixDir; // not mirrored when the caster faces left
    public bool isloop; // not used
    public bool isMirror; // for UIGlobal: mirrored when the caster faces left
    /// <summary>The offset from the caster or the attachment point: x (forward), y (up) and z (sideways).</summary>
    [Metres]
    public float[] position = [0, 0, 0];
    public float[] rotation = [0, 0, 0]; // in degrees
    [Factor] public float[] scale = [1, 1, 1];
    /// <summary>Whether the effect ends if the skill is interrupted. Otherwise, it continues until its end frame.</summary>
    public bool isReleaseWhenBreaked;
    /// <summary>When to show the effect if the caster is not the local hero.</summary>
    public SkillEffectForceShow skillEffectForceShow;
}

public enum AttachType
{
    /// <summary>
    /// The effect spawns at the caster's position and does not follow the caster. Attack warnings follow the caster if isReleaseWhenBreaked is true.
    /// </summary>
    Global = 0,
    /// <summary>On the caster. The effect follows the caster if isAttachLock is true.</summary>
    GameObj = 1,
    /// <summary>In front of the camera.</summary>
    Camera = 2,
    /// <summary>On the entire screen.</summary>
    UIGlobal = 3,
}

public enum SkillEffectForceShow
{
    None = 0, // depends on the quality settings
    All = 1, // always
    Friend = 2, // only if the caster is an ally of the local hero
    Enemy = 3, // only if the caster is an enemy of the local hero
}
