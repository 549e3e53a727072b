using Frameward.Game.Config;

namespace Frameward.Game.LevelFiles;

/// <summary>Something that a phase does: it is entered when all its enter conditions have come true, and acts once all its conditions hold.</summary>
public sealed class LevelSceneBehaviorDatabase
{
    public int GlobalId;
    public List<LevelBehaviorEnterConditionData> enterCondition = [];
    public List<LevelScenePhaseAction> actionList = [];
    public List<LevelScenePhaseCondition> conditions = [];
}

/// <summary>An event that a behaviour waits for. What the parameters mean depends on the kind.</summary>
public sealed class LevelBehaviorEnterConditionData
{
    public bool isCustom;
    public string? customEvent;
    public LevelBehaviorEnterConditionType enterCondition;
    public float[]? floatParams;
    public int[]? intParams;
    public string[]? stringParams;
}

/// <summary>A condition of a behaviour's actions. All must hold, each as it stands: <c>negate</c> and <c>op</c> change nothing.</summary>
public sealed class LevelScenePhaseCondition
{
    public bool negate;
    public LevelScenePhaseConditionType conditionType;
    public float[]? floatParams;
    public int[]? intParams;
    public string[]? stringParams;
    public LevelSceneConditionOpType op;
}

/// <summary>An action of a behaviour.</summary>
public sealed class LevelScenePhaseAction
{
    [Milliseconds(Most = LevelSceneMonsterWaveDatabase.LongestWait)] public int delayTime; // after the behaviour begins to act
    public LevelSceneActionType actionType;
    public float[]? floatParams;
    public int[]? intParams;
    public string[]? stringParams;
}

/// <summary>
/// What the parameters of a kind stand for, in a word each: whole numbers, then texts. Those in brackets can be left out, all together;
/// "..." allows more. With others the kind does nothing.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TakesAttribute(string ints, string texts = "") : Attribute
{
    private const int MostSlots = 10, OtherDodgeSlot = 80;

    public string Ints { get; } = ints;
    public string Texts { get; } = texts;

    /// <summary>What is wrong with a number that a word stands for; null when it may be meant.</summary>
    internal static string? Fault(string word, int value) => word switch
    {
        "ms" => new MillisecondsAttribute().Fault(value),
        "share" or "speed" => new ThousandthsAttribute { Most = 1000 }.Fault(value),
        "isOn" or "isStopped" when value is not (0 or 1) => "1 is yes and 0 no",
        "slot" when value is not (>= 0 and < MostSlots or OtherDodgeSlot) => $"there is no slot {value}: the attack lies on 0, skills on 1 to 4, the dodge on 8",
        "kind" when value != (int)LevelBehaviorEnterConditionType.RunDestBehavior => $"{(int)LevelBehaviorEnterConditionType.RunDestBehavior} belongs here, for {LevelBehaviorEnterConditionType.RunDestBehavior}",
        _ => null,
    };
}

/// <summary>The condition comes true only by one of these actions, done for the same thing in its phase or in one before. Without any it never does.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ComesByAttribute(params LevelSceneActionType[] actions) : Attribute
{
    public LevelSceneActionType[] Actions { get; } = actions;
}

/// <summary>What the action takes from the player another one gives back: without it, the level goes on so. An action that is its own counterpart takes with 0 and gives back with 1.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class UndoneByAttribute(LevelSceneActionType action) : Attribute
{
    public LevelSceneActionType Action { get; } = action;
}

/// <summary>Events that a behaviour can wait for.</summary>
public enum LevelBehaviorEnterConditionType
{
    None = 0,
    [ComesBy(LevelSceneActionType.SendBehaviorEvent)] RunDestBehavior = 1,
    [Takes("spawn share")] MonsterHp = 2,
    MonstersClean = 3,
    PhaseEnter = 4,
    [ComesBy] ReceiveFinishBattle = 5,
    SceneBossDead = 6,
    MonstersCleanRightNow = 7,
    ConfirmNextSteps = 8,
}

/// <summary>Conditions that the actions of a behaviour can ask for.</summary>
public enum LevelScenePhaseConditionType
{
    MonstersClean = 0,
    [Takes("spawn...")] MonsterDead = 1,
    PhaseEnter = 2,
    [ComesBy] PhaseExit = 3,
    [Takes("region...")] RangeEnter = 4,
    [Takes("region..."), ComesBy] RangeExit = 5,
    [Takes("spawn share")] MonsterHp = 6,
    [Takes("dialogue"), ComesBy(LevelSceneActionType.DialogView)] FinishDialog = 7,
    [ComesBy] SelfFreeSkillSlot = 8,
    [Takes("tip"), ComesBy(LevelSceneActionType.ShowGuideTip), OfOneClient] FinishGuideTip = 9,
    FinishSceneTransform = 10,
    SceneBossDead = 11,
    MonstersCleanRightNow = 12,
    FinishBattleBlackScreen = 13,
    [ComesBy(LevelSceneActionType.ShowConfirmNextStepsUI)] ConfirmNextSteps = 14,
}

/// <summary>How a condition joins the one before it.</summary>
public enum LevelSceneConditionOpType
{
    And = 0,
    Or = 1,
}

/// <summary>What a behaviour can do.</summary>
public enum LevelSceneActionType
{
    SceneOver = 0,
    [Takes("phase...")] GotoDestPhase = 2,
    ShowBattleView = 3,
    [UndoneBy(LevelSceneActionType.CloseUIFogEffect)] OpenUIFogEffect = 4,
    [Takes("index...")] PlayCg = 5,
    [Takes("isStopped..."), UndoneBy(LevelSceneActionType.PlayerMove)] PlayerMove = 6,
    [UndoneBy(LevelSceneActionType.ShowBattleView)] HideBattleView = 7,
    CloseUIFogEffect = 8,
    [Takes("[ms speed]")] BulletTime = 9,
    [Takes("isOn"), UndoneBy(LevelSceneActionType.BattleCameraEnable)] BattleCameraEnable = 10,
    [Takes("entity...")] AddEntity = 11,
    [Takes("kind behaviour")] SendBehaviorEvent = 12,
    [Takes("", "event")] SendCustomBehaviorEvent = 13,
    [Takes("isOn")] PauseGame = 14,
    [Takes("isOn")] EnableAllMonsterAI = 15,
    [Takes("dialogue")] DialogView = 16,
    [Takes("isOn")] GuideMove = 17,
    [Takes("", "event...")] SendGuideEvent = 18,
    [Takes("isOn tip")] ShowGuideTip = 19,
    [Takes("slot")] ShowBattleViewSlot = 20,
    [Takes("spawn value", "field")] SetAiCustomField = 21,
    [Takes("", "function [argument]")] CsharpbridgeFunc = 22,
    [Takes("isOn"), UndoneBy(LevelSceneActionType.InputManagerEnable)] InputManagerEnable = 23,
    [Takes("isOn", "view"), UndoneBy(LevelSceneActionType.EnableViewInteraction)] EnableViewInteraction = 24,
    [Takes("slot")] BubbleShowSlot = 25,
    [Takes("first second")] ShenyuanWaveCountdown = 26,
    [Takes("step")] GuideCombo = 27,
    KillAllSceneMonster = 28,
    [Takes("ms...")] CountDownTime = 29,
    [Takes("", "function [argument]")] CsharpbridgeFuncVerifyEnable = 30,
    ShowConfirmNextStepsUI = 31,
}
