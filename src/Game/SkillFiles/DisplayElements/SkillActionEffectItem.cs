using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows an effect.</summary>
public sealed class SkillActionEffectItem() : ISkillActionElement(SkillActionElementType.Effect, "")
{
    [RequiredValue, RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? path; // the effect
    public AttachType attachType;
    [RequiresField(nameof(attachType), AttachType.GameObj)] public AttachPoint attachPoint; // for GameObj
    public bool isAttachLock = true; // moves with what it is tied to
    public bool isLeaveLock; // until leaveLockFrame
    [Frame, RequiresField(nameof(isLeaveLock))] public int leaveLockFrame;
    public bool isAttachLookAt = true; // position turns with the caster
    public bool isFixDir; // not mirrored when the caster faces left
    public bool isloop; // not used
    public bool isMirror; // for UIGlobal: mirrored when the caster faces left
    [Metres] public float[] position = [0, 0, 0];
    public float[] rotation = [0, 0, 0]; // degrees
    [Factor] public float[] scale = [1, 1, 1];
    public bool isReleaseWhenBreaked; // ends with the element, not in its own time
    public SkillEffectForceShow skillEffectForceShow; // whose effects quality settings cannot hide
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
