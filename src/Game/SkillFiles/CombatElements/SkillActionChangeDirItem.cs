namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Turns the caster.</summary>
public sealed class SkillActionChangeDirItem() : ISkillActionElement(SkillActionElementType.ChangeDir, "ChangeDir")
{
    public SkillFaceDirection direction = SkillFaceDirection.Left;
    public string? posTag; // for LookTagPos: tag of a position that the caster stored
}

public enum SkillFaceDirection
{
    Left = -1,
    Right = 1,
    Different = 2,
    LookTagPos = 3,
}
