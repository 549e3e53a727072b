using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Shows an attack warning: an effect, an exclamation mark or a progress bar. All fields except warnType apply only to effects.</summary>
public sealed class SkillActionWarnItem() : ISkillActionElement(SkillActionElementType.Warn, "")
{
    public SA_WARNING_TYPE warnType;
    // Effect to show.
    [RequiredValue(WhenField = nameof(warnType), WhenValue = SA_WARNING_TYPE.Effect), RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? path;
    public bool isAttachLookAt = true; // not used
    [Metres] public float[] offset = [0, 0, 0]; // relative to the caster, regardless of its direction
    public float[] rotation = [0, 0, 0]; // in degrees
    [Factor] public float[] bornScale = [1, 1, 1]; // scale at the start
    [Factor] public float[] targetScale = [1, 1, 1]; // scale at the end
    [Milliseconds] public int duration; // duration of the scaling in ms; 0 = no scaling
    public bool isReleaseWhenBreaked; // not used
}

public enum SA_WARNING_TYPE
{
    Effect = 0,
    ExMark = 1,
    Charge = 2,
}
