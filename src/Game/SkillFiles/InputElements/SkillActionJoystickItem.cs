using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Lets the player aim with the stick of the skill. Angles in degrees, distances in world units.</summary>
public sealed class SkillActionJoystickItem() : ISkillActionElement(SkillActionElementType.Joystick, "Joystick", limitCount: 1)
{
    public JoystickType joystickType;
    [AtMost(nameof(maxAngle))] public int minAngle = -90;
    public int maxAngle = 90;
    [Metres] public float moveSpeed; // of the cursor
    [Metres] public float moveRang; // farthest way of the cursor
    [Metres] public float initDistance; // of the cursor from the caster
    public bool isMovingDontTurn; // the caster does not turn to the cursor
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? cursorPreRes; // look of the cursor
    [Milliseconds] public int cursorDeathDelay; // ms for which it stays
    public List<JoystickRangeItem> rangItems = []; // the first that fits counts

    public enum JoystickType
    {
        FixedForward = 0,
        Free = 1,
        Cursor = 2,
    }
}

/// <summary>The play layer for a range of angles.</summary>
public sealed class JoystickRangeItem
{
    [AtMost(nameof(toAngle))] public int fromAngle = -90;
    public int toAngle = 90; // no longer part of it
    public int saLayer = 1;
}
