namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionWarnItem : ISkillActionElement
{
}

public enum SA_WARNING_TYPE
{
    Effect = 0,
    ExMark = 1,
    Charge = 2,
}
