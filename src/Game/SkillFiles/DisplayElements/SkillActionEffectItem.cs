using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows an effect.</summary>
public sealed class SkillActionEffectItem() : ISkillActionElement(SkillActionElementType.Effect, "")
{
    [RequiredValue, RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? path; // effect to show
    public AttachType attachType;
    [RequiresField(nameof(attachType), AttachType.GameObj)] public AttachPoint attachPoint; // for GameObj: attachment point
    public bool isAttachLock = true; // follows the object to which it is attached
    public bool isLeaveLock; // stops following at leaveLockFrame
    [Frame, RequiresField(nameof(isLeaveLock))] public int leaveLockFrame;
    public bool isAttachLookAt = true; // the offset rotates with the caster
    public bool isFixDir; // not mirrored when the caster faces left
    public bool isloop; // not used
    public bool isMirror; // for UIGlobal: mirrored when the caster faces left
    [Metres] public float[] position = [0, 0, 0];
    public float[] rotation = [0, 0, 0]; // in degrees
    [Factor] public float[] scale = [1, 1, 1];
    public bool isReleaseWhenBreaked; // ends with the element instead of after its own duration
    public SkillEffectForceShow skillEffectForceShow; // the casters whose effects are shown even with low quality settings
}

public enum AttachType
{
    Global = 0,
    GameObj = 1,
    Camera = 2,
    UIGlobal = 3,
}

public enum SkillEffectForceShow
{
    None = 0,
    All = 1,
    Friend = 2,
    Enemy = 3,
}
