namespace Frameward.Game.SkillFiles.InputElements;

public partial class SkillActionComboItem : ISkillActionElement
{
}

public enum TriggerConditionType
{
    PressButton = 0,
    ReleaseButton = 1,
    HitTarget = 2,
    LowerY = 3,
    HigherY = 4,
    BuffEnable = 5,
    AttackBoxNoTarget = 6,
    BuffsEnable = 7,
    HaloEnable = 8,
    CounterEvent = 9,
}

public enum ComboFreeType
{
    StopAction = 0,
    AfterAction = 1,
}
