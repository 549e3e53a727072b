using Frameward.Game.Config;

namespace Frameward.Game.LevelFiles;

/// <summary>A behaviour of a phase. It starts when all its enter conditions have occurred, and runs its actions when all other conditions are met.</summary>
public sealed class LevelSceneBehaviorDatabase
{
    public int GlobalId;
    public List<LevelBehaviorEnterConditionData> enterCondition = [];
    public List<LevelScenePhaseAction> actionList = [];
    public List<LevelScenePhaseCondition> conditions = [];
}

/// <summary>An event that a behaviour waits for. The meaning of the parameters depends on the type.</summary>
public sealed class LevelBehaviorEnterConditionData
{
    public bool isCustom;
    public string? customEvent;
    public LevelBehaviorEnterConditionType enterCondition;
    public float[]? floatParams;
    public int[]? intParams;
    public string[]? stringParams;
}

/// <summary>A condition for the actions of a behaviour. All conditions must be met. The fields <c>negate</c> and <c>op</c> have no effect.</summary>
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
    [Milliseconds] public int delayTime; // counted from the start of the actions
    public LevelSceneActionType actionType;
    public float[]? floatParams;
    public int[]? intParams;
    public string[]? stringParams;
}

/// <summary>
/// Names the integer and string parameters of a condition or action, one word for each. Parameters in brackets are optional, but only all together.
/// "..." allows more values. With another number of parameters, the entry has no effect.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ParameterNamesAttribute(string ints, string texts = "") : Attribute
{
    private const int SlotCount = 10, AlternateDodgeSlot = 80;

    public string IntNames { get; } = ints;
    public string StringNames { get; } = texts;

    /// <summary>Returns an error if a value is not allowed for the parameter, or null.</summary>
    internal static string? FindValueError(string parameterName, int value) => parameterName switch
    {
        "isOn" or "isStopped" when value is not (0 or 1) => "it must be 1 for yes or 0 for no",
        "slot" when value is not (>= 0 and < SlotCount or AlternateDodgeSlot) =>
            $"there is no slot {value}: the attack has 0, skills have 1 to 4, and the dodge has 8",
        "kind" when value != (int)LevelBehaviorEnterConditionType.RunDestBehavior =>
            $"it must be {(int)LevelBehaviorEnterConditionType.RunDestBehavior}, for {LevelBehaviorEnterConditionType.RunDestBehavior}",
        _ => null,
    };
}

/// <summary>The events that a behaviour can wait for.</summary>
public enum LevelBehaviorEnterConditionType
{
    /// <summary>A script or an action sends the event in customEvent.</summary>
    None = 0,
    /// <summary>The action SendBehaviorEvent starts this behaviour.</summary>
    RunDestBehavior = 1,
    /// <summary>The health of a monster from the spawn point is at or below this limit.</summary>
    [ParameterNames("spawn share")] MonsterHp = 2,
    /// <summary>All waves have appeared and their monsters are gone. Ignores spawn points with IgnoreMonsterClean.</summary>
    MonstersClean = 3,
    /// <summary>The phase starts.</summary>
    PhaseEnter = 4,
    [NoEffect("never comes")] ReceiveFinishBattle = 5,
    /// <summary>No boss is alive. Also true before the first boss appears.</summary>
    SceneBossDead = 6,
    /// <summary>Like MonstersClean, but already true when the last monster dies.</summary>
    MonstersCleanRightNow = 7,
    /// <summary>Same as MonstersCleanRightNow.</summary>
    ConfirmNextSteps = 8,
}

/// <summary>The conditions for the actions of a behaviour.</summary>
public enum LevelScenePhaseConditionType
{
    /// <summary>All waves have appeared and their monsters are gone. Ignores spawn points with IgnoreMonsterClean.</summary>
    MonstersClean = 0,
    /// <summary>All waves of the spawn point have appeared and died.</summary>
    [ParameterNames("spawn...")] MonsterDead = 1,
    /// <summary>The phase is running.</summary>
    PhaseEnter = 2,
    [NoEffect("never comes")] PhaseExit = 3,
    /// <summary>A hero enters the region. This includes heroes controlled by the AI, but not monsters.</summary>
    [ParameterNames("region...")] RangeEnter = 4,
    [ParameterNames("region..."), NoEffect("never comes")] RangeExit = 5,
    /// <summary>The health of a monster from the spawn point is at or below this limit.</summary>
    [ParameterNames("spawn share")] MonsterHp = 6,
    /// <summary>The dialogue has ended.</summary>
    [ParameterNames("dialogue")] FinishDialog = 7,
    [NoEffect("never comes")] SelfFreeSkillSlot = 8,
    /// <summary>The player has followed the guide tip. Only this player's client is notified.</summary>
    [ParameterNames("tip"), ClientLocal] FinishGuideTip = 9,
    /// <summary>The heroes have arrived from another room.</summary>
    FinishSceneTransform = 10,
    /// <summary>No boss is alive. Also true before the first boss appears.</summary>
    SceneBossDead = 11,
    /// <summary>Like MonstersClean, but already true when the last monster dies.</summary>
    MonstersCleanRightNow = 12,
    /// <summary>The black screen before the battle has disappeared.</summary>
    FinishBattleBlackScreen = 13,
    /// <summary>The players of an endless battle have decided to continue.</summary>
    ConfirmNextSteps = 14,
}

/// <summary>How a condition is combined with the previous one.</summary>
public enum LevelSceneConditionOpType
{
    And = 0,
    Or = 1,
}

/// <summary>The actions of a behaviour.</summary>
public enum LevelSceneActionType
{
    /// <summary>Marks the room as cleared.</summary>
    SceneOver = 0,
    /// <summary>Starts the next phase.</summary>
    [ParameterNames("phase...")] GotoDestPhase = 2,
    /// <summary>Shows the battle controls and bars again.</summary>
    ShowBattleView = 3,
    /// <summary>Shows fog at the edges of the screen.</summary>
    OpenUIFogEffect = 4,
    /// <summary>Plays a cutscene from the list in the scene's SceneRoot. The first one has the index 0.</summary>
    [ParameterNames("index...")] PlayCg = 5,
    /// <summary>0 = the hero walks to the right, 1 = the hero stops.</summary>
    [ParameterNames("isStopped...")] PlayerMove = 6,
    /// <summary>Hides the battle controls and bars.</summary>
    HideBattleView = 7,
    /// <summary>Removes the fog at the edges of the screen.</summary>
    CloseUIFogEffect = 8,
    /// <summary>Ends the battle with a victory, in slow motion for the given time.</summary>
    [ParameterNames("[ms speed]")] BulletTime = 9,
    /// <summary>Turns following the hero with the camera on or off.</summary>
    [ParameterNames("isOn")] BattleCameraEnable = 10,
    /// <summary>Adds spawn points, regions and portals to the scene.</summary>
    [ParameterNames("entity...")] AddEntity = 11,
    /// <summary>Starts a behaviour of this phase that waits for RunDestBehavior. The first parameter must be 1.</summary>
    [ParameterNames("kind behaviour")] SendBehaviorEvent = 12,
    /// <summary>Sends the given custom event.</summary>
    [ParameterNames("", "event")] SendCustomBehaviorEvent = 13,
    /// <summary>Pauses or resumes the battle.</summary>
    [ParameterNames("isOn")] PauseGame = 14,
    /// <summary>Turns the AI of all monsters on or off.</summary>
    [ParameterNames("isOn")] EnableAllMonsterAI = 15,
    /// <summary>Opens a dialogue. When it ends, the AI of all monsters is turned on.</summary>
    [ParameterNames("dialogue")] DialogView = 16,
    /// <summary>Shows or hides a hint at the joystick. 0 also stops the hero.</summary>
    [ParameterNames("isOn")] GuideMove = 17,
    /// <summary>Calls SendGuideEvent in CsharpBridge.lua, which does nothing in the sample game.</summary>
    [ParameterNames("", "name [argument]")] SendGuideEvent = 18,
    /// <summary>Shows or hides a guide tip.</summary>
    [ParameterNames("isOn tip")] ShowGuideTip = 19,
    /// <summary>Shows the button of a skill slot.</summary>
    [ParameterNames("slot")] ShowBattleViewSlot = 20,
    /// <summary>Sets a custom AI field of all monsters from the spawn point.</summary>
    [ParameterNames("spawn value", "field")] SetAiCustomField = 21,
    /// <summary>Calls a function in CsharpBridge.lua, such as ShowNormalTip or ShowView.</summary>
    [ParameterNames("", "function [argument]")] CsharpbridgeFunc = 22,
    /// <summary>Turns keyboard and touch input on or off.</summary>
    [ParameterNames("isOn")] InputManagerEnable = 23,
    /// <summary>Turns touch input for a view on or off.</summary>
    [ParameterNames("isOn", "view")] EnableViewInteraction = 24,
    /// <summary>Shows a hint at the button of a skill slot.</summary>
    [ParameterNames("slot")] BubbleShowSlot = 25,
    /// <summary>Shows a countdown to the wave with the given number.</summary>
    [ParameterNames("wave seconds")] ShenyuanWaveCountdown = 26,
    /// <summary>Shows a step of the attack combo and stops the hero.</summary>
    [ParameterNames("step")] GuideCombo = 27,
    /// <summary>Kills all enemies in the room.</summary>
    KillAllSceneMonster = 28,
    /// <summary>Shows a countdown before the fight. The AI of bots is turned on when it ends.</summary>
    [ParameterNames("ms...")] CountDownTime = 29,
    /// <summary>Same as CsharpbridgeFunc, but also runs on verification servers.</summary>
    [ParameterNames("", "function [argument]")] CsharpbridgeFuncVerifyEnable = 30,
    /// <summary>Asks the players of an endless battle whether they want to continue.</summary>
    ShowConfirmNextStepsUI = 31,
}
