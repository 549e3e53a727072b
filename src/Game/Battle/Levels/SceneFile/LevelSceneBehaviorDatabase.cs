/*
 * Defines the vocabulary of scripted phase behaviours. LevelScenePhaseData passes an event of the
 * first condition type to behaviours that are not active yet, and one of the second type to active
 * behaviours, which then start their actions.
 */
namespace Frameward.Game.Battle.Levels.SceneFile;

public partial class LevelSceneBehaviorDatabase
{
}

public partial class LevelBehaviorEnterConditionData
{
}

public partial class LevelScenePhaseCondition
{
}

public partial class LevelScenePhaseAction
{
}

/// <summary>
/// Shares names with LevelScenePhaseConditionType but not numbers: PhaseEnter is 4 here and 2
/// there, so a cast between the two would pick another event.
/// </summary>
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

/// <summary>
/// Zero is a real condition here, MonstersClean, whereas zero in LevelBehaviorEnterConditionType is
/// None. An unset value of this type therefore reads as MonstersClean.
/// </summary>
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

public enum LevelSceneConditionOpType
{
    And = 0,
    Or = 1,
}

/// <summary>
/// The value 1 is not assigned, so the numbers cannot be derived from the order of the members.
/// </summary>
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
