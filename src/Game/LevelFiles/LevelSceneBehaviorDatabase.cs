using Frameward.Game.Config;

namespace Frameward.Game.LevelFiles;

/// <summary>A behaviour of a scene phase. Waits for its <c>enterCondition</c> events, then for its <c>conditions</c>, and then runs its actions.</summary>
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

/// <summary>A condition for the actions of a behaviour. The fields <c>negate</c> and <c>op</c> are unused.</summary>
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
    [Milliseconds] public int delayTime; // measured from the start of the actions
    public LevelSceneActionType actionType;
    public float[]? floatParams;
    public int[]? intParams;
    public string[]? stringParams;
}

/// <summary>
/// Lists the parameters of a condition or action, separated by spaces. Optional parameters are in brackets, and "..." means that more values can follow.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ParameterNamesAttribute(string intNames, string stringNames = "") : Attribute
{
    private const int SkillSlotCount = 10, AlternateDodgeSlotId = 80;

    public string IntParameterNames { get; } = intNames;
    public string StringParameterNames { get; } = stringNames;

    /// <summary>Returns an error message if the value is not allowed for the parameter. Otherwise, returns null.</summary>
    internal static string? FindParameterValueError(string parameterName, int value) => parameterName switch
    {
        "isOn" or "isStopped" or "isWon" when value is not (0 or 1) => "it must be 1 for yes or 0 for no",
        "slot" when value is not (>= 0 and < SkillSlotCount or AlternateDodgeSlotId) =>
            $"there is no slot {value}: 0 is the attack, 1 to 4 are skills, and 8 is the dodge",
        "kind" when value != (int)LevelBehaviorEnterConditionType.RunDestBehavior =>
            $"it must be {(int)LevelBehaviorEnterConditionType.RunDestBehavior}, for {LevelBehaviorEnterConditionType.RunDestBehavior}",
        _ => null,
    };
}

/// <summary>The events that a behaviour can wait for.</summary>
public enum LevelBehaviorEnterConditionType
{
    /// <summary>A custom event. Occurs when a script or an action raises the event named in customEvent.</summary>
    None = 0,
    /// <summary>Started by a SendBehaviorEvent action.</summary>
    RunDestBehavior = 1,
    /// <summary>The HP of a monster from the given spawn point has dropped to the given fraction or below.</summary>
    [ParameterNames("spawn fraction")]
    MonsterHp = 2,
    /// <summary>All monsters of all waves have died and despawned. Spawn points with IgnoreMonsterClean and the bodies of bosses are ignored.</summary>
    MonstersClean = 3,
    /// <summary>The phase has started.</summary>
    PhaseEnter = 4,
    [NoEffect("never occurs")] ReceiveFinishBattle = 5,
    /// <summary>No boss is alive. This is also the case before the first boss spawns.</summary>
    SceneBossDead = 6,
    /// <summary>Same as MonstersClean, but does not wait for dead monsters to despawn.</summary>
    MonstersCleanRightNow = 7,
    /// <summary>Same as MonstersCleanRightNow.</summary>
    ConfirmNextSteps = 8,
}

/// <summary>The types of conditions that can trigger the actions of a behaviour.</summary>
public enum LevelScenePhaseConditionType
{
    /// <summary>All monsters of all waves have died and despawned. Spawn points with IgnoreMonsterClean and the bodies of bosses are ignored.</summary>
    MonstersClean = 0,
    /// <summary>The spawn point has spawned all its waves, and all their monsters are dead.</summary>
    [ParameterNames("spawn...")]
    MonsterDead = 1,
    /// <summary>The phase is running.</summary>
    PhaseEnter = 2,
    [NoEffect("never occurs")] PhaseExit = 3,
    /// <summary>A hero has entered the region. AI-controlled heroes count, but monsters do not.</summary>
    [ParameterNames("region...")]
    RangeEnter = 4,
    [ParameterNames("region..."), NoEffect("never occurs")] RangeExit = 5,
    /// <summary>The HP of a monster from the given spawn point has dropped to the given fraction or below.</summary>
    [ParameterNames("spawn fraction")]
    MonsterHp = 6,
    /// <summary>The dialogue has ended.</summary>
    [ParameterNames("dialogue")]
    FinishDialog = 7,
    [NoEffect("never occurs")] SelfFreeSkillSlot = 8,
    /// <summary>The player has completed the given tutorial tip. Only this player's client receives the event.</summary>
    [ParameterNames("tip"), ClientLocal]
    FinishGuideTip = 9,
    /// <summary>The battle has started, or the heroes have arrived from another room.</summary>
    FinishSceneTransform = 10,
    /// <summary>No boss is alive. This is also the case before the first boss spawns.</summary>
    SceneBossDead = 11,
    /// <summary>Same as MonstersClean, but does not wait for dead monsters to despawn.</summary>
    MonstersCleanRightNow = 12,
    /// <summary>The screen has started to fade in from black at the start of the battle.</summary>
    FinishBattleBlackScreen = 13,
    /// <summary>The players in an endless battle have decided to continue.</summary>
    ConfirmNextSteps = 14,
}

/// <summary>Unused. The conditions of a behaviour are always combined with AND.</summary>
public enum LevelSceneConditionOpType
{
    And = 0,
    Or = 1,
}

/// <summary>The actions of a behaviour.</summary>
public enum LevelSceneActionType
{
    /// <summary>
    /// Marks the room as cleared. If isWon is 1, the level can no longer be lost, and the heroes lose no more HP. It still needs BulletTime to end the battle.
    /// </summary>
    [ParameterNames("[isWon]")]
    SceneOver = 0,
    /// <summary>Starts the next phase.</summary>
    [ParameterNames("phase...")]
    GotoDestPhase = 2,
    /// <summary>Shows the battle HUD again.</summary>
    ShowBattleView = 3,
    /// <summary>Shows fog at the edges of the screen.</summary>
    OpenUIFogEffect = 4,
    /// <summary>Plays the cutscene with the given index in the scene's SceneRoot. The index starts at 0.</summary>
    [ParameterNames("index...")]
    PlayCg = 5,
    /// <summary>
    /// Makes the hero run to the right, or stops the hero if isStopped is 1. To make the hero run, first turn off the player's controls with
    /// InputManagerEnable.
    /// </summary>
    [ParameterNames("isStopped...")]
    PlayerMove = 6,
    /// <summary>Hides the battle HUD.</summary>
    HideBattleView = 7,
    /// <summary>Removes the fog at the edges of the screen.</summary>
    CloseUIFogEffect = 8,
    /// <summary>Ends the battle with a victory. If a duration and a speed are given, the victory is shown in slow motion.</summary>
    [ParameterNames("[ms speed]")]
    BulletTime = 9,
    /// <summary>Turns the normal camera on or off, for example while a cutscene uses its own camera.</summary>
    [ParameterNames("isOn")]
    BattleCameraEnable = 10,
    /// <summary>Adds spawn points, regions and portals to the scene.</summary>
    [ParameterNames("entity...")]
    AddEntity = 11,
    /// <summary>
    /// Starts a behaviour that has the entry condition RunDestBehavior. The first parameter is always 1, and the second is the id of the behaviour.
    /// </summary>
    [ParameterNames("kind behaviour")]
    SendBehaviorEvent = 12,
    /// <summary>Raises the given custom event.</summary>
    [ParameterNames("", "event")]
    SendCustomBehaviorEvent = 13,
    /// <summary>Pauses or resumes the battle. Has no effect in battles with several players.</summary>
    [ParameterNames("isOn")]
    PauseGame = 14,
    /// <summary>Turns the AI of all monsters on or off.</summary>
    [ParameterNames("isOn")]
    EnableAllMonsterAI = 15,
    /// <summary>Opens a dialogue. When the dialogue ends, the AI of all monsters is turned on.</summary>
    [ParameterNames("dialogue")]
    DialogView = 16,
    /// <summary>Shows or hides the movement hint on the joystick. Hiding the hint also stops the hero.</summary>
    [ParameterNames("isOn")]
    GuideMove = 17,
    /// <summary>Calls SendGuideEvent in CsharpBridge.lua, which does nothing in the sample game.</summary>
    [ParameterNames("", "name [argument]")]
    SendGuideEvent = 18,
    /// <summary>Shows or hides a tutorial tip.</summary>
    [ParameterNames("isOn tip")]
    ShowGuideTip = 19,
    /// <summary>Shows the button of a skill slot.</summary>
    [ParameterNames("slot")]
    ShowBattleViewSlot = 20,
    /// <summary>Sets a field in the behaviour trees of all monsters from a spawn point. Ignores monsters whose AI is disabled.</summary>
    [ParameterNames("spawn value", "field")]
    SetAiCustomField = 21,
    /// <summary>Calls a function in CsharpBridge.lua, such as ShowNormalTip or ShowView.</summary>
    [ParameterNames("", "function [argument]")]
    CsharpbridgeFunc = 22,
    /// <summary>Sets whether the player can control the hero.</summary>
    [ParameterNames("isOn")]
    InputManagerEnable = 23,
    /// <summary>Turns touch input for a view on or off.</summary>
    [ParameterNames("isOn", "view")]
    EnableViewInteraction = 24,
    /// <summary>Highlights the skill button of the given slot with a short animation.</summary>
    [ParameterNames("slot")]
    BubbleShowSlot = 25,
    /// <summary>Shows a countdown to the wave with the given number.</summary>
    [ParameterNames("wave seconds")]
    ShenyuanWaveCountdown = 26,
    /// <summary>Stops the hero. Also highlights the attack button, or removes the highlight if step is 0.</summary>
    [ParameterNames("step")]
    GuideCombo = 27,
    /// <summary>Kills all enemies in the room. Only has an effect in levels whose battleType is PVE.</summary>
    KillAllSceneMonster = 28,
    /// <summary>Shows a countdown before the fight. Until it ends, the heroes cannot move or attack. Then the bots' AI is turned on.</summary>
    [ParameterNames("ms...")]
    CountDownTime = 29,
    /// <summary>
    /// Like CsharpbridgeFunc, but for functions that affect the battle. On the verification server, calls the function with the same name in verifymain.lua.
    /// </summary>
    [ParameterNames("", "function [argument]")]
    CsharpbridgeFuncVerifyEnable = 30,
    /// <summary>Asks the players of an endless battle whether to continue.</summary>
    ShowConfirmNextStepsUI = 31,
}
