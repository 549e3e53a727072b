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

/// <summary>Events that a behaviour can wait for.</summary>
public enum LevelBehaviorEnterConditionType
{
    None = 0,
    RunDestBehavior = 1,
    MonsterHp = 2,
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
    MonsterDead = 1,
    PhaseEnter = 2,
    PhaseExit = 3,
    RangeEnter = 4,
    RangeExit = 5,
    MonsterHp = 6,
    FinishDialog = 7,
    SelfFreeSkillSlot = 8,
    FinishGuideTip = 9,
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
    GotoDestPhase = 2,
    ShowBattleView = 3,
    OpenUIFogEffect = 4,
    PlayCg = 5,
    PlayerMove = 6,
    HideBattleView = 7,
    CloseUIFogEffect = 8,
    BulletTime = 9,
    BattleCameraEnable = 10,
    AddEntity = 11,
    SendBehaviorEvent = 12,
    SendCustomBehaviorEvent = 13,
    PauseGame = 14,
    EnableAllMonsterAI = 15,
    DialogView = 16,
    GuideMove = 17,
    SendGuideEvent = 18,
    ShowGuideTip = 19,
    ShowBattleViewSlot = 20,
    SetAiCustomField = 21,
    CsharpbridgeFunc = 22,
    InputManagerEnable = 23,
    EnableViewInteraction = 24,
    BubbleShowSlot = 25,
    ShenyuanWaveCountdown = 26,
    GuideCombo = 27,
    KillAllSceneMonster = 28,
    CountDownTime = 29,
    CsharpbridgeFuncVerifyEnable = 30,
    ShowConfirmNextStepsUI = 31,
}
