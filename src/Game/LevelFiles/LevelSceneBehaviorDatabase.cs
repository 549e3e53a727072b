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
    public int delayTime; // ms after the behaviour begins to act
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
    public string Ints { get; } = ints;
    public string Texts { get; } = texts;
}

/// <summary>Events that a behaviour can wait for.</summary>
public enum LevelBehaviorEnterConditionType
{
    None = 0,
    RunDestBehavior = 1,
    [Takes("spawn share")] MonsterHp = 2,
    MonstersClean = 3,
    PhaseEnter = 4,
    ReceiveFinishBattle = 5,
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
    PhaseExit = 3,
    [Takes("region...")] RangeEnter = 4,
    [Takes("region...")] RangeExit = 5,
    [Takes("spawn share")] MonsterHp = 6,
    [Takes("dialogue")] FinishDialog = 7,
    SelfFreeSkillSlot = 8,
    [Takes("tip")] FinishGuideTip = 9,
    FinishSceneTransform = 10,
    SceneBossDead = 11,
    MonstersCleanRightNow = 12,
    FinishBattleBlackScreen = 13,
    ConfirmNextSteps = 14,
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
    OpenUIFogEffect = 4,
    [Takes("index...")] PlayCg = 5,
    [Takes("isStopped...")] PlayerMove = 6,
    HideBattleView = 7,
    CloseUIFogEffect = 8,
    [Takes("[ms speed]")] BulletTime = 9,
    [Takes("isOn")] BattleCameraEnable = 10,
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
    [Takes("isOn")] InputManagerEnable = 23,
    [Takes("isOn", "view")] EnableViewInteraction = 24,
    [Takes("slot")] BubbleShowSlot = 25,
    [Takes("first second")] ShenyuanWaveCountdown = 26,
    [Takes("step")] GuideCombo = 27,
    KillAllSceneMonster = 28,
    [Takes("ms...")] CountDownTime = 29,
    [Takes("", "function [argument]")] CsharpbridgeFuncVerifyEnable = 30,
    ShowConfirmNextStepsUI = 31,
}
