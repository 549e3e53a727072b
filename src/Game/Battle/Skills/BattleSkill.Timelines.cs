using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Skills;

// Loads the timelines of the skill, and determines its aiming settings and its range.
public partial class BattleSkill
{
    /// <summary>The timelines that the skill can switch to when a condition is met, such as a button press or a landed hit.</summary>
    private readonly OrderedMap<string, SkillActionData> m_ComboSkillActions = new();
    private readonly OrderedMap<string, SkillActionData> m_ChargeStageSkillActions = new();
    private readonly OrderedMap<string, SkillActionData> m_GrabEmptySkillActions = new();
    private SkillActionData? m_SingActionData;
    private SkillActionData? m_ChargeActionData;

    /// <summary>The main timeline. Without it, the skill cannot be cast.</summary>
    public SkillActionData? m_SkillActionData { get; private set; }
    public bool IsSingingCanMove { get; private set; }
    public bool IsChargingCanMove { get; private set; }
    /// <summary>The joystick settings used to aim the skill.</summary>
    public SkillActionJoystickData? m_JoystickData { get; private set; }
    /// <summary>The phase of the cast in which the player aims the skill.</summary>
    public JoyUsePhase m_joyUsePhase { get; private set; }

    private string MainTimelineName => SkillsConfig.GetSkillAction(RealSkillConfig);

    /// <summary>Adds all assets that the skill needs to the preload lists.</summary>
    public void CollectRes(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic, BattleActor? actor)
    {
        BattleHelper.CollectResBySkillConfig(RealSkillConfig, resDic);
        BattleHelper.CollectResBySkillConfig(ActiveSkillConfig, resDic);
        foreach (var timeline in GetTimelinesExceptGrabMiss())
            BattleHelper.CollectResBySa(timeline, resDic, actor, RealSkillConfig);
        if (SkillConfig != null)
            BattleHelper.CollectResByPandora(SkillConfig.pandoraId, resDic);
        // Load the icon now to avoid a delay when all skill buttons appear in the same frame.
        if (BattleView.IsShown && actor?.IsMainActor() == true && RealSkillConfig is { } shown && SkillCommonConfig.GetIcon(shown) is { Length: > 0 } icon)
            ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_SKILL_ICON + SkillCommonConfig.GetAtlasType(shown), icon);
    }

    /// <summary>Returns whether a hitbox or projectile of the main timeline could reach the target from the given position.</summary>
    public bool IsInSkillRange(FVector3 actorPos, int faceDir, in FBox3 targetWorldBox)
    {
        if (m_SkillActionData is not { } timeline)
            return false;
        foreach (var slot in timeline.framesData)
            foreach (var attack in slot.attackDatas)
                if (attack.box.GetWorldAttackBox(m_Owner, actorPos, faceDir < 0).Intersects(targetWorldBox))
                    return true;
        foreach (var element in timeline.actionData)
            if (element.GetData() is SkillActionTrajectoryData { OverlapsTimeline: true } projectile && GetFlightPathBox(projectile, actorPos, faceDir < 0)
                .Intersects(targetWorldBox))
                return true;
        return false;
    }

    private static FBox3 GetFlightPathBox(SkillActionTrajectoryData projectile, FVector3 from, bool facesLeft)
    {
        var flightPath = new FBox3();
        flightPath.Offset(projectile.attackBox.box3, from.x, from.y, from.z, FFactor.one, facesLeft);
        if (facesLeft)
            flightPath._min.x -= projectile.flyMaxDist.i;
        else
            flightPath._max.x += projectile.flyMaxDist.i;
        return flightPath;
    }

    /// <summary>Returns all timelines except those played when a grab misses.</summary>
    private IEnumerable<SkillActionData?> GetTimelinesExceptGrabMiss()
    {
        yield return m_SkillActionData;
        yield return m_SingActionData;
        yield return m_ChargeActionData;
        foreach (var (_, timeline) in m_ComboSkillActions)
            yield return timeline;
        foreach (var (_, timeline) in m_ChargeStageSkillActions)
            yield return timeline;
    }

    /// <summary>Stops the elements of all timelines and releases their resources.</summary>
    private void ReleaseTimelines()
    {
        foreach (var timeline in GetTimelinesExceptGrabMiss())
            timeline?.Release();
        foreach (var (_, timeline) in m_GrabEmptySkillActions)
            timeline.Release();
        m_SkillActionData = null;
    }

    private void LoadSecondaryTimelines(SkillConfig config)
    {
        m_SingActionData = BattleHelper.GetSkillActionData(config.singSkillAction);
        m_ChargeActionData = BattleHelper.GetSkillActionData(config.chargingSA);
        IsSingingCanMove = m_SingActionData?.HasTimelineElement<SkilActionDirJoystick>() ?? false;
        IsChargingCanMove = m_ChargeActionData?.HasTimelineElement<SkilActionDirJoystick>() ?? false;

        (m_JoystickData, m_joyUsePhase) = (null, JoyUsePhase.None);
        ReadJoystickData(m_SingActionData, JoyUsePhase.Sing);
        ReadJoystickData(m_ChargeActionData, JoyUsePhase.Charge);

        m_ComboSkillActions.Clear();
        m_GrabEmptySkillActions.Clear();
        LoadFollowUpTimelines(m_SkillActionData, isMain: true);
        LoadFollowUpTimelines(m_ChargeActionData);
        LoadFollowUpTimelines(m_SingActionData);
        LoadChargeStageTimelines();
    }

    /// <summary>
    /// Reads the aiming settings from the first joystick element of the given timeline. If another timeline has already provided settings, only searches the
    /// first frame of the given timeline.
    /// </summary>
    private void ReadJoystickData(SkillActionData? timeline, JoyUsePhase phase)
    {
        foreach (var slot in timeline?.framesData ?? [])
        {
            if (timeline!.FindFirstTimelineElement<SkillActionJoystick>(slot) is { } joystick)
                (m_JoystickData, m_joyUsePhase) = (joystick.GetData(), phase);
            if (m_JoystickData != null)
                return;
        }
    }

    /// <summary>Recursively loads all timelines that the given timeline can switch to.</summary>
    /// <param name="isMain">Whether to also read the aiming settings from the joystick element of the timeline.</param>
    private void LoadFollowUpTimelines(SkillActionData? timeline, bool isMain = false)
    {
        List<SkillActionData> combos = [], emptyGrabs = [];
        foreach (var slot in timeline?.framesData ?? [])
        {
            foreach (int index in slot.actions)
            {
                switch (timeline!.actionData[index].GetData())
                {
                    case SkillActionComboData combo when LoadTimelineIfNew(m_ComboSkillActions, combo.comboAction, "ComboSkillAction") is { } next:
                        combos.Add(next);
                        break;
                    case SkillActionFrameGrabData grab when LoadTimelineIfNew(m_GrabEmptySkillActions, grab.emptyGrabChangeAction,
                        "GrabSkillAction") is { } empty:
                        emptyGrabs.Add(empty);
                        break;
                    case SkillActionJoystickData joystick when isMain:
                        (m_JoystickData, m_joyUsePhase) = (joystick, JoyUsePhase.None);
                        break;
                }
            }
        }
        for (int i = combos.Count - 1; i >= 0; i--)
            LoadFollowUpTimelines(combos[i], isMain && i == combos.Count - 1);
        foreach (var emptyGrab in emptyGrabs)
            LoadFollowUpTimelines(emptyGrab);
    }

    /// <summary>Loads a timeline and adds it to the map. Returns null if the map already contains it or it cannot be loaded.</summary>
    private SkillActionData? LoadTimelineIfNew(OrderedMap<string, SkillActionData> timelines, string? name, string kind)
    {
        if (string.IsNullOrEmpty(name) || timelines.ContainsKey(name))
            return null;
        var timeline = BattleHelper.GetSkillActionData(name);
        if (timeline != null)
            timelines.Add(name, timeline);
        else
            GameLog.Log($"{kind} error. actionName is not exist. skillId: {RealSkillId} skillAction: {MainTimelineName} comboAction: {name}");
        return timeline;
    }

    private void LoadChargeStageTimelines()
    {
        m_ChargeStageSkillActions.Clear();
        foreach (var stage in _chargeStages)
        {
            string name = stage.sa ?? "";
            if (m_ChargeStageSkillActions.ContainsKey(name))
                continue;
            if (BattleHelper.GetSkillActionData(name) is not { } timeline)
            {
                GameLog.LogErrorFormat("ChargeStageSkillAction error. actionName is not exist. skillId: {0} ChargeStageSkillAction: {1}", SkillId, name);
                continue;
            }
            m_ChargeStageSkillActions.Add(name, timeline);
            LoadFollowUpTimelines(timeline);
        }
    }
}

public enum JoyUsePhase
{
    /// <summary>
    /// The skill is not aimed during its cast time or charging phase. The skill may still be aimed before the cast or during the main timeline.
    /// </summary>
    None = 0,
    Sing = 1,
    Charge = 2,
}
