using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.InputElements;

/// <summary>Switches to another timeline when a condition is met.</summary>
public sealed class SkillActionComboItem() : ISkillActionElement(SkillActionElementType.Combo, "Combo", canMultiLayer: false)
{
    public TriggerConditionType triggerCondition;
    [RequiredValue, RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? comboAction; // file to continue with
    public ComboFreeType comboFree; // immediately, or when the element ends
    // For LowerY and HigherY, the height in ten-thousandths of a metre. For BuffEnable, the BuffConfig id.
    [RequiredValue(WhenField = nameof(triggerCondition), WhenValue = TriggerConditionType.BuffEnable),
        RefersTo(typeof(BuffConfig), WhenField = nameof(triggerCondition), WhenValue = TriggerConditionType.BuffEnable)]
    public int intValue;
    public bool isComboCollect = true; // included in the combo window that the player sees
    public bool isAiStopContinue; // the AI does not continue the combo automatically
    public string? intArrayValueStr = ""; // for BuffsEnable: BuffConfig ids, separated by semicolons
    [JsonOnly] public List<int> countEvents = []; // for CounterEvent: BATTLE_UNIT_EVENT numbers
}

public enum TriggerConditionType
{
    PressButton = 0,
    [NoEffect] ReleaseButton = 1,
    HitTarget = 2,
    LowerY = 3,
    HigherY = 4,
    BuffEnable = 5,
    AttackBoxNoTarget = 6,
    BuffsEnable = 7,
    [NoEffect] HaloEnable = 8,
    CounterEvent = 9,
}

public enum ComboFreeType
{
    StopAction = 0,
    AfterAction = 1,
}
