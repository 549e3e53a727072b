using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Allows the player to aim with the skill joystick. Angles are in degrees and distances in metres.</summary>
public sealed class SkillActionJoystickItem() : ISkillActionElement(SkillActionElementType.Joystick, "Joystick", limitCount: 1)
{
    public JoystickType joystickType;
    [AtMost(nameof(maxAngle))] public int minAngle = -90;
    public int maxAngle = 90;
    [Metres] public float moveSpeed; // speed of the cursor
    [Metres] public float moveRang; // maximum distance of the cursor
    [Metres] public float initDistance; // initial distance between the cursor and the caster
    public bool isMovingDontTurn; // the caster does not turn towards the cursor
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? cursorPreRes; // model of the cursor
    [Milliseconds] public int cursorDeathDelay; // how long the cursor remains visible, in ms
    public List<JoystickRangeItem> rangItems = []; // the first matching range applies

    public enum JoystickType
    {
        FixedForward = 0,
        Free = 1,
        Cursor = 2,
    }
}

/// <summary>Activates a layer (a group of timeline elements) when the joystick angle is in the given range.</summary>
public sealed class JoystickRangeItem
{
    [AtMost(nameof(toAngle))] public int fromAngle = -90;
    public int toAngle = 90; // excluded from the range
    public int saLayer = 1;
}
