namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionCombo : SkillAction<SkillActionComboData>
{
}

public partial class SkillActionComboData : ISkillActionData
{
    // UNBUILT
    public SkillActionComboData(SkillActionComboItem item)
    {
    }
}

public enum COMBO_TRIGGER_CONDITION
{
    PressButton = 0,
    ReleseButton = 1,
    HitTarget = 2,
    LowerY = 3,
    HigherY = 4,
    BuffEnable = 5,
    AttackBoxNoTarget = 6,
    BuffsEnable = 7,
    HaloEnable = 8,
    CounterEvent = 9,
}

public enum COMBO_FREE_TYPE
{
    StopAction = 0,
    AfterAction = 1,
}
