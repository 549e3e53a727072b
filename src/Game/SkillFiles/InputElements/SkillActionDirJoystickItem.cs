namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Lets the stick move the caster during the skill.</summary>
public sealed class SkillActionDirJoystickItem() : ISkillActionElement(SkillActionElementType.DirJoystick, "", limitCount: 1)
{
    public bool canMoveZ = true;
    public bool canMoveForward = true;
    public bool canMoveBack = true;
    public int moveLayer; // play layer while it moves
    public int stopMoveLayer; // and while it stands
    public bool isMovingCanTurn;
}
