namespace Frameward.Game.Shell.InputCommands;

public enum InputCmd
{
    None = 0,
    Left = 1,
    Right = 2,
    Top = 3,
    Bottom = 4,
    Attack = 5,
    SkillSlot1 = 6,
    SkillSlot2 = 7,
    SkillSlot3 = 8,
    Dodge = 9,
    Bag = 10,
    BackOrSetting = 11,
    Pickup = 12,
    PropLeft = 13,
    PropRight = 14,
    UseItem = 15,
    ShapeshiftToggle = 16,
    NoUse = 17,
    Discard = 18,
    Enter = 19,
    ShapeShift1 = 20,
    ShapeShift2 = 21,
    ShapeShift3 = 22,
    SkillSlot4 = 23,
    SkillSlot0 = 24,
}

public enum InputStatus
{
    Down = 0,
    Up = 1,
    LongPress = 2,
    Drag = 3,
    Cancel = 4,
    ManualBreak = 5,
}

public delegate void InputActionDelegate(InputStatus status, int data, ReadOnlySpan<EventArg> args);
