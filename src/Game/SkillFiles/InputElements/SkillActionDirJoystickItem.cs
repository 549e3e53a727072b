namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Allows the player to move the caster with the joystick during the skill.</summary>
public sealed class SkillActionDirJoystickItem() : ISkillActionElement(SkillActionElementType.DirJoystick, "", limitCount: 1)
{
    public bool canMoveZ = true;
    public bool canMoveForward = true;
    public bool canMoveBack = true;
    public int moveLayer; // active layer while the caster moves
    public int stopMoveLayer; // active layer while the caster stands still
    public bool isMovingCanTurn;
}
