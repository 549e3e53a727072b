using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Goes on to another skill action when a condition is met.</summary>
public sealed class SkillActionComboItem() : ISkillActionElement(SkillActionElementType.Combo, "Combo", canMultiLayer: false)
{
    public TriggerConditionType triggerCondition;
    [RequiredValue, RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? comboAction; // the other skill action
    public ComboFreeType comboFree; // at once, or when the element ends
    // LowerY and HigherY: height in ten-thousandths of a world unit; BuffEnable: BuffConfig
    [RequiredValue(WhenField = nameof(triggerCondition), WhenValue = TriggerConditionType.BuffEnable),
        RefersTo(typeof(BuffConfig), WhenField = nameof(triggerCondition), WhenValue = TriggerConditionType.BuffEnable)]
    public int intValue;
    public bool isComboCollect = true; // counts for the combo window that the player sees
    public bool isAiStopContinue; // computer-controlled casters do not hold the button
    public string? intArrayValueStr = ""; // BuffsEnable: BuffConfig ids, with semicolons between them
    [JsonOnly] public List<int> countEvents = []; // CounterEvent: BATTLE_UNIT_EVENT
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
