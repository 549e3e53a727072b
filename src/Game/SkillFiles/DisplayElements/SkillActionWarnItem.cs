using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Warns of what comes. The fields are for effects; a mark or a charge bar needs none.</summary>
public sealed class SkillActionWarnItem() : ISkillActionElement(SkillActionElementType.Warn, "")
{
    public SA_WARNING_TYPE warnType;
    // the effect
    [RequiredValue(WhenField = nameof(warnType), WhenValue = SA_WARNING_TYPE.Effect), RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? path;
    public bool isAttachLookAt = true; // not used
    [Metres] public float[] offset = [0, 0, 0]; // from the caster, however it faces
    public float[] rotation = [0, 0, 0]; // degrees
    [Factor] public float[] bornScale = [1, 1, 1]; // grows from here
    [Factor] public float[] targetScale = [1, 1, 1]; // to here
    [Milliseconds] public int duration; // ms; 0 = does not grow
    public bool isReleaseWhenBreaked; // ends with the element, not in its own time
}

public enum SA_WARNING_TYPE
{
    Effect = 0,
    ExMark = 1,
    Charge = 2,
}
