namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionEffectItem : ISkillActionElement
{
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
