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
    [Milliseconds] public int delayTime; // after the behaviour begins to act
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
public sealed class ParameterNamesAttribute(string ints, string texts = "") : Attribute
{
    private const int SlotCount = 10, AlternateDodgeSlot = 80;

    public string IntNames { get; } = ints;
    public string StringNames { get; } = texts;

    /// <summary>Returns why a parameter does not accept a number, or null if it does.</summary>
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

/// <summary>Events that a behaviour can wait for.</summary>
public enum LevelBehaviorEnterConditionType
{
    /// <summary>With a customEvent: a script or an action sends that event.</summary>
    None = 0,
    /// <summary>The action SendBehaviorEvent names this behaviour.</summary>
    RunDestBehavior = 1,
    /// <summary>A monster of the spawn point has this share of its health left, or less.</summary>
    [ParameterNames("spawn share")] MonsterHp = 2,
    /// <summary>All waves have come and their monsters are gone, except for spawn points with IgnoreMonsterClean.</summary>
    MonstersClean = 3,
    /// <summary>The phase begins.</summary>
    PhaseEnter = 4,
    [NoEffect("never comes")] ReceiveFinishBattle = 5,
    /// <summary>No boss lives. It holds also before the first has come.</summary>
    SceneBossDead = 6,
    /// <summary>The same as MonstersClean, but as soon as the last has fallen.</summary>
    MonstersCleanRightNow = 7,
    /// <summary>The same as MonstersCleanRightNow.</summary>
    ConfirmNextSteps = 8,
}

/// <summary>Conditions that the actions of a behaviour can ask for.</summary>
public enum LevelScenePhaseConditionType
{
    /// <summary>All waves have come and their monsters are gone, except for spawn points with IgnoreMonsterClean.</summary>
    MonstersClean = 0,
    /// <summary>All waves of the spawn point have come and died.</summary>
    [ParameterNames("spawn...")] MonsterDead = 1,
    /// <summary>The phase runs.</summary>
    PhaseEnter = 2,
    [NoEffect("never comes")] PhaseExit = 3,
    /// <summary>A hero steps into the region. Allies who fight by themselves count, monsters do not.</summary>
    [ParameterNames("region...")] RangeEnter = 4,
    [ParameterNames("region..."), NoEffect("never comes")] RangeExit = 5,
    /// <summary>A monster of the spawn point has this share of its health left, or less.</summary>
    [ParameterNames("spawn share")] MonsterHp = 6,
    /// <summary>The dialogue is over.</summary>
    [ParameterNames("dialogue")] FinishDialog = 7,
    [NoEffect("never comes")] SelfFreeSkillSlot = 8,
    /// <summary>The player has done what the tip asks for. Only for one player: others do not hear of it.</summary>
    [ParameterNames("tip"), ClientLocal] FinishGuideTip = 9,
    /// <summary>The heroes have come in from another room.</summary>
    FinishSceneTransform = 10,
    /// <summary>No boss lives. It holds also before the first has come.</summary>
    SceneBossDead = 11,
    /// <summary>The same as MonstersClean, but as soon as the last has fallen.</summary>
    MonstersCleanRightNow = 12,
    /// <summary>The black screen before the battle is gone.</summary>
    FinishBattleBlackScreen = 13,
    /// <summary>The players of an endless battle have chosen to go on.</summary>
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
    /// <summary>The room counts as cleared.</summary>
    SceneOver = 0,
    /// <summary>The next phase begins.</summary>
    [ParameterNames("phase...")] GotoDestPhase = 2,
    /// <summary>The buttons and bars come back.</summary>
    ShowBattleView = 3,
    /// <summary>Fog covers the edges of the picture.</summary>
    OpenUIFogEffect = 4,
    /// <summary>Plays one of the cuts of the scene's SceneRoot, counted from 0.</summary>
    [ParameterNames("index...")] PlayCg = 5,
    /// <summary>With 0 the hero walks to the right, with 1 he stops.</summary>
    [ParameterNames("isStopped...")] PlayerMove = 6,
    /// <summary>The buttons and bars go.</summary>
    HideBattleView = 7,
    /// <summary>The fog goes.</summary>
    CloseUIFogEffect = 8,
    /// <summary>The battle is won, with so many ms of slow motion.</summary>
    [ParameterNames("[ms speed]")] BulletTime = 9,
    /// <summary>Whether the camera follows the hero.</summary>
    [ParameterNames("isOn")] BattleCameraEnable = 10,
    /// <summary>Brings spawn points, regions and portals.</summary>
    [ParameterNames("entity...")] AddEntity = 11,
    /// <summary>Begins a behaviour of this phase that waits for RunDestBehavior. The kind is 1.</summary>
    [ParameterNames("kind behaviour")] SendBehaviorEvent = 12,
    /// <summary>Sends a customEvent.</summary>
    [ParameterNames("", "event")] SendCustomBehaviorEvent = 13,
    /// <summary>The battle stands still, or goes on.</summary>
    [ParameterNames("isOn")] PauseGame = 14,
    /// <summary>Monsters wake, or sleep.</summary>
    [ParameterNames("isOn")] EnableAllMonsterAI = 15,
    /// <summary>Opens a dialogue. Its end wakes all monsters.</summary>
    [ParameterNames("dialogue")] DialogView = 16,
    /// <summary>Points at the stick. With 0 the hero stops, too.</summary>
    [ParameterNames("isOn")] GuideMove = 17,
    /// <summary>Calls SendGuideEvent in CsharpBridge.lua, which does nothing in the sample.</summary>
    [ParameterNames("", "name [argument]")] SendGuideEvent = 18,
    /// <summary>Shows a guide tip, or takes it away.</summary>
    [ParameterNames("isOn tip")] ShowGuideTip = 19,
    /// <summary>Shows the button of a slot.</summary>
    [ParameterNames("slot")] ShowBattleViewSlot = 20,
    /// <summary>Sets a field that the trees of these monsters ask for.</summary>
    [ParameterNames("spawn value", "field")] SetAiCustomField = 21,
    /// <summary>Calls a function of CsharpBridge.lua, such as ShowNormalTip or ShowView.</summary>
    [ParameterNames("", "function [argument]")] CsharpbridgeFunc = 22,
    /// <summary>Whether keys and touches count.</summary>
    [ParameterNames("isOn")] InputManagerEnable = 23,
    /// <summary>Whether a view can be touched.</summary>
    [ParameterNames("isOn", "view")] EnableViewInteraction = 24,
    /// <summary>Points at the button of a slot.</summary>
    [ParameterNames("slot")] BubbleShowSlot = 25,
    /// <summary>Shows a countdown to the wave with this number.</summary>
    [ParameterNames("wave seconds")] ShenyuanWaveCountdown = 26,
    /// <summary>Shows a step of the chain of attacks. The hero stops.</summary>
    [ParameterNames("step")] GuideCombo = 27,
    /// <summary>All enemies in the room fall.</summary>
    KillAllSceneMonster = 28,
    /// <summary>Counts down before the fight. Robots wake at its end.</summary>
    [ParameterNames("ms...")] CountDownTime = 29,
    /// <summary>The same as CsharpbridgeFunc, on verification servers too.</summary>
    [ParameterNames("", "function [argument]")] CsharpbridgeFuncVerifyEnable = 30,
    /// <summary>Asks the players of an endless battle whether they go on.</summary>
    ShowConfirmNextStepsUI = 31,
}
