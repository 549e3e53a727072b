namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionChangeDirItem : ISkillActionElement
{
}

public enum SkillFaceDirection
{
    Left = -1,
    Right = 1,
    Different = 2,
    LookTagPos = 3,
}
