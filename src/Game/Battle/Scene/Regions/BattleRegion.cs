using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>An area on the ground that reacts to units that enter it, stay in it or leave it.</summary>
public partial class BattleRegion : BattleUnit
{
    private const int Endless = -1;

    private FVector2 m_TriggerSize;
    private FVector2 m_Radius;

    /// <summary>Whether the trigger interval is tracked separately for each unit.</summary>
    private bool m_IsAloneTrigger;

    private bool m_IsUnlimitTrigger;
    /// <summary>The type of contact that triggers the region: entering, staying inside, leaving, or any of these.</summary>
    private LevelSceneRegionTriggerType m_TriggerType;

    /// <summary>How many more times the region can trigger, if repeatCount sets a limit. The limit is ignored if m_IsAloneTrigger is true.</summary>
    private int m_TriggerCount;

    // Times in ms
    private int m_TriggerdTime; // elapsed time of the current trigger interval
    private int duration; // remaining lifetime
    private int activeDuration; // remaining active time
    private int resetWaitTime; // remaining time until the empty region becomes inactive

    private bool canCheckCommonTrigger;
    /// <summary>Whether the region runs its script and counts down its active time.</summary>
    private bool isActive;

    /// <summary>Whether the region can be activated. False once its lifetime or its active period has expired.</summary>
    private bool canActive = true;

    private bool isRegionWaitReset;

    /// <summary>Whether the region has been active. If timeLifeType is ActiveStart, its lifetime starts then.</summary>
    private bool needCalcLifeTime;
    private bool isPandoraOpen;
    private int pandoraRunnerId;

    public LevelRegionData RegionData { get; protected set; } = null!;
    public SceneRegionConfig RegionConfig { get; protected set; } = null!;

    public LevelSceneRegionConfigType GetRegionType() => (LevelSceneRegionConfigType)RegionConfig.type;

    /// <summary>Whether the region is a portal for heroes or a HangupPortal. A HangupPortal only marks a destination for AI-controlled heroes.</summary>
    internal bool IsPortalOrAiDestination => GetRegionType()
        is LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.HangupPortal or LevelSceneRegionConfigType.ShenYuanFastPortal;

    /// <summary>Returns the direction in which a portal leads, or None for other regions.</summary>
    public LevelScenePortalDirType GetDir() =>
        GetRegionType() == LevelSceneRegionConfigType.BattlePortal && RegionData is LevelBattlePortalData portal ? portal.To : LevelScenePortalDirType.None;

    /// <summary>Creates a region or portal that belongs to the level.</summary>
    /// <param name="data">The region data. Its config must exist.</param>
    public virtual void Create(LevelRegionData data)
    {
        Init(DataManager.GetContainer<SceneRegionsConfig>().GetData(data.ConfigId)!, data, data.triggerType);
        CreateVisuals(canBeModel: true);
        SetPosition(new FVector3(data.position), true);
        SetRotation(new FVector3(data.rotation), true);
        SetScale(new FVector3(data.scale));
        m_TriggerSize = new FVector2(data.size);
        m_Radius = new FVector2(data.radius, data.radius);
    }

    /// <summary>Creates a region for a skill or script.</summary>
    /// <param name="configId">A region config id that <see cref="BattleScene.FindRegionConfig"/> can resolve.</param>
    /// <param name="pos">The centre of the region.</param>
    /// <param name="rot">The rotation of the model or effect. It does not affect the area.</param>
    public void CreateWithConfigId(int configId, FVector3 pos, FVector3 rot)
    {
        var config = DataManager.GetContainer<SceneRegionsConfig>().GetData(configId)!;
        if (config.shapeType == (int)LevelSceneRegionType.Rectangle)
            m_TriggerSize = new FVector2(config.shapeParams![0], config.shapeParams[1]);
        else if (config.shapeType == (int)LevelSceneRegionType.Circle)
            m_Radius = new FVector2(config.shapeParams![0], config.shapeParams[0]);

        var data = new LevelRegionData();
        data.Init(config, pos, rot);
        Init(config, data, LevelSceneRegionTriggerType.All);
        CreateVisuals(canBeModel: false);
        SetPosition(pos, true);
        SetRotation(rot, true);
    }

    /// <summary>Activates the region immediately if its config does not require a unit to enter it first.</summary>
    public void CheckCreateActive()
    {
        if (RegionConfig.regionType != (int)RegionActiveType.CreateActive)
            return;
        isActive = canActive = needCalcLifeTime = true;
        OpenPandora();
    }

    /// <summary>Moves the region to the scene layer of its master. Regions without a master, such as portals, affect all layers.</summary>
    public override void OnSetMaster()
    {
        BattleUnitSceneTagData.tag = FindOwner()?.GetSceneTag() ?? LayerSceneTag.Layer0;
        ApplyLayerVisibility();
    }

    public void SetRegionCanRemove()
    {
        DeactivatePermanently();
        ReadyRemove();
    }

    /// <summary>Stops the region's script immediately and marks the region for removal.</summary>
    internal void End()
    {
        SetRegionCanRemove();
        ClosePandora();
    }

    /// <summary>Sets the position without checking for walls.</summary>
    public override void SetPosition(FVector3 pos, bool immediate)
    {
        if (pos == m_Position)
            return;
        m_Position = new FVector3(pos.x, Math.Max(pos.y, m_OriginHeight), pos.z);
        if (immediate)
            UpdatePositionGraphic(1);
    }

    public override bool UpdateLogic(int delta)
    {
        if (m_IsPauseFrame)
            return false;
        TimerController.UpdateLogic(delta);
        PandoraController.UpdateLogic(delta);
        RemoveDeadAndInactiveUnits();
        UpdateWalkTimes(delta);
        UpdateLifetime(delta);
        UpdateActiveTimer(delta);
        UpdateResetTimer(delta);
        if (!isActive)
            return true;

        if (RegionData.regionShape == LevelSceneRegionType.Circle)
            m_Radius += new FVector2(RegionData.sizeChangeSpeed, RegionData.sizeChangeSpeed) * delta;
        if (m_IsAloneTrigger)
            _activeTimeMs += delta;
        else
            UpdateTriggerCooldown(delta);
        return true;
    }

    /// <summary>Returns the region's state for the checksum that detects desyncs.</summary>
    public BattleRegionSyncData GetSyncData() => new()
    {
        pos = m_Position,
        rot = m_Rotation,
        scale = m_Scale,
        ts = m_TriggerSize,
        rad = m_Radius,
        iat = m_IsAloneTrigger,
        triT = m_TriggerType,
        tc = m_TriggerCount,
        tt = m_TriggerdTime,
        dur = duration,
        ccct = canCheckCommonTrigger,
        ia = isActive,
        ca = canActive,
        ad = activeDuration,
        rw = resetWaitTime,
        irw = isRegionWaitReset,
        nc = needCalcLifeTime,
        ip = isPandoraOpen,
    };

    public override void Dispose()
    {
        DisposeVisuals();
        ClearTrackedUnits();
        base.Dispose();
    }

    private void Init(SceneRegionConfig config, LevelRegionData data, LevelSceneRegionTriggerType triggerType)
    {
        Type = ENTITY_TYPE.Region;
        (RegionConfig, RegionData, m_TriggerType) = (config, data, triggerType);
        m_IsAloneTrigger = config.isSingle == 1;
        m_IsUnlimitTrigger = config.repeatCount == Endless;
        m_TriggerCount = m_IsUnlimitTrigger ? 1 : config.repeatCount + 1;
        m_TriggerdTime = config.repeatTime;
        duration = config.timeLife;
        activeDuration = config.validTimeLife;
        canCheckCommonTrigger = true;
        m_LifeState = UNIT_LIFE_STATE.Alive;
    }

    private void UpdateLifetime(int delta)
    {
        if (RegionConfig.timeLife == Endless)
            return;
        var start = (RegionLifeType)RegionConfig.timeLifeType;
        if (start == RegionLifeType.CreateStart || (start == RegionLifeType.ActiveStart && needCalcLifeTime))
            duration -= delta;
        if (duration < 1)
            End();
    }

    /// <summary>Permanently deactivates the region after its active period. The region stays in the room until its lifetime ends.</summary>
    private void UpdateActiveTimer(int delta)
    {
        if (!isActive || RegionConfig.validTimeLife == Endless)
            return;
        activeDuration -= delta;
        if (activeDuration >= 1)
            return;
        DeactivatePermanently();
        ChangeEffect(RegionConfig.destroyChangeEffect);
        ClearTrackedUnits();
        ClosePandora();
    }

    private void UpdateResetTimer(int delta)
    {
        if (!isRegionWaitReset || resetWaitTime <= 0)
            return;
        resetWaitTime -= delta;
        if (resetWaitTime >= 1)
            return;
        isActive = isRegionWaitReset = false;
        m_TriggerEntityDic.Clear(); // the time since the last triggers does not advance while the region is inactive
        ClosePandora();
    }

    /// <summary>
    /// Determines whether units can trigger the region in this logic step. A region with a limited number of triggers can only be triggered once per
    /// repeatTime.
    /// </summary>
    private void UpdateTriggerCooldown(int delta)
    {
        // Without a trigger limit, the region has no cooldown and can trigger on every step.
        if (m_TriggerCount < 1)
        {
            canCheckCommonTrigger = canActive;
            return;
        }
        m_TriggerdTime += delta;
        canCheckCommonTrigger = false;
        if (m_TriggerdTime < RegionConfig.repeatTime)
            return;
        m_TriggerdTime = 0;
        // Each elapsed interval uses up one of the remaining triggers, even if no unit was in the region.
        m_TriggerCount--;
        canCheckCommonTrigger = m_TriggerCount > 0;
    }

    /// <summary>Resets the trigger cooldown, so that the region can be triggered again immediately.</summary>
    private void ClearTriggerCooldown()
    {
        if (canCheckCommonTrigger)
            return;
        m_TriggerdTime = RegionConfig.repeatTime;
        canCheckCommonTrigger = true;
    }

    private void Activate()
    {
        if (isActive)
            return;
        needCalcLifeTime = isActive = true;
        ChangeEffect(RegionConfig.enterChangeEffect);
        activeDuration = RegionConfig.validTimeLife;
        OpenPandora();
    }

    /// <summary>Starts the delay before an empty region becomes inactive. Only applies to regions of type EnterActive.</summary>
    private void OnBecameEmpty()
    {
        if (!isActive)
            return;
        if (RegionConfig is { regionType: (int)RegionActiveType.EnterActive, regionTypeParams: [var wait, ..] })
            (isRegionWaitReset, resetWaitTime) = (true, wait);
        ChangeEffect(RegionConfig.outChangeEffect);
    }

    private void DeactivatePermanently() => canActive = canCheckCommonTrigger = isActive = false;

    private void OpenPandora()
    {
        if (RegionConfig.pandoraId == 0)
            return;
        pandoraRunnerId = PandoraController.OpenPandora(this, RegionConfig.pandoraId, EntityIndex);
        isPandoraOpen = true;
    }

    private void ClosePandora()
    {
        if (!isPandoraOpen)
            return;
        isPandoraOpen = false;
        PandoraController.ClosePandoraByUid(pandoraRunnerId);
        PandoraController.UpdateDispose();
    }
}
