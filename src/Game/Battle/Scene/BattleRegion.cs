namespace Frameward.Game.Battle.Scene;

/// <summary>An area on the floor that notices units coming, staying and going.</summary>
public partial class BattleRegion : BattleUnit
{
    protected FVector2 m_TriggerSize;
    protected FVector2 m_Radius;
    protected bool m_IsAloneTrigger;
    protected LevelSceneRegionTriggerType m_TriggerType;

    // Times in ms
    protected int m_TriggerCount;
    protected int m_TriggerdTime;
    protected int duration;
    protected int activeDuration;
    protected int resetWaitTime;

    protected bool canCheckCommonTrigger;
    protected bool isActive;
    protected bool canActive = true;
    protected bool isRegionWaitReset;
    protected bool needCalcLifeTime;
    protected bool isPandoraOpen;

    public LevelRegionData RegionData { get; protected set; } = null!;
    public SceneRegionConfig? RegionConfig { get; protected set; }

    public LevelSceneRegionConfigType GetRegionType() => (LevelSceneRegionConfigType)(RegionConfig?.type ?? 0);

    public virtual void Create(LevelRegionData data) => RegionData = data; // UNBUILT

    // UNBUILT
    public void CreateWithConfigId(int configId, FVector3 pos, FVector3 rot) =>
        RegionConfig = DataManager.GetContainer<SceneRegionsConfig>().GetData(configId);

    public void CheckCreateActive() { } // UNBUILT

    public void SetRegionCanRemove()
    {
        canActive = canCheckCommonTrigger = isActive = false;
        ReadyRemove();
    }

    /// <summary>The side to which a battle portal leads; None for every other kind.</summary>
    public LevelScenePortalDirType GetDir() =>
        GetRegionType() == LevelSceneRegionConfigType.BattlePortal && RegionData is LevelBattlePortalData portal ? portal.To : LevelScenePortalDirType.None;

    /// <summary>How a unit stands to the region in this step, and whether that sets it off.</summary>
    public virtual LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger) // UNBUILT
    {
        isTrigger = false;
        return LevelSceneRegionTriggerType.Nothing;
    }

    public BattleRegionSyncData GetSyncData() => new()
    {
        pos = m_Position.ToString(),
        rot = m_Rotation.ToString(),
        scale = m_Scale.ToString(),
        ts = m_TriggerSize.ToString(),
        rad = m_Radius.ToString(),
        iat = m_IsAloneTrigger,
        triT = m_TriggerType.ToString(),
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
}
