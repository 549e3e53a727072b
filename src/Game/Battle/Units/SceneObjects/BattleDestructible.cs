using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>An obstacle that breaks after a certain number of hits, regardless of their damage.</summary>
public sealed class BattleDestructible : BattleUnit
{
    private const string RemovalTimerName = "DestructibleBreak";
    private const int RemovalDelayMs = 1000;

    private readonly List<FVector3> m_BlockedArea = [];
    private ModelBlockDataBase? blockData;
    private bool _hasExpired, _hasPlayedDeathEffect;

    public ulong Uid { get; private set; }
    public LevelDestructibleData DestructibleData { get; private set; } = null!;
    public DestructConfig Config { get; private set; } = null!;
    public int MaxHitCount { get; private set; }
    public int CurHitCount { get; private set; }
    /// <summary>Whether hits affect the object.</summary>
    public bool IsCanHit { get; private set; }
    /// <summary>
    /// Whether the object is destroyed, so that it is no longer a target. Objects that remain as wreckage can only be broken by hits, and not by scripts.
    /// </summary>
    public bool IsBroken { get; private set; }

    public override ulong GetUid() => Uid;

    /// <param name="data">The object's data from the level. Its <c>config</c> must not be null.</param>
    public void Create(LevelDestructibleData data)
    {
        Type = ENTITY_TYPE.Destructible;
        DestructibleData = data;
        Uid = data.uid;
        Config = data.config!;
        Camp = (UNIT_CAMP)Config.camp;
        MaxHitCount = Config.destructHitCount;
        IsCanHit = Config.type == 1;
        Avatar.Create(Config, CurScene.DestructibleNode!);

        var position = new FVector3(data.position);
        CacheBirthPos(position);
        // Do not use SetPosition here, because it adjusts or rejects blocked positions.
        ForceSetPosition(position, true);
        SetRotation(new FVector3(data.rotation), true);
        if (data.scale != Vec3.Zero) // objects that were created by skills and spawners have no scale
            SetScale(new FVector3(data.scale));
        blockData = ModelBlockDataBase.Load(Config.ModelBlock);
        SetBlockData();
        OnCreateFinished();
        SetState();
    }

    public override void Step(int delta)
    {
        if (IsAlive())
            UpdateLogic(delta);
    }

    public override bool UpdateLogic(int delta)
    {
        TimerController.UpdateLogic(delta);
        AniController?.Update(delta);
        if (!HasMaster() || !UseLifetime || _hasExpired)
            return true;
        BirthPastTime += delta;
        _hasExpired = BirthPastTime >= Lifetime;
        if (_hasExpired)
            StartDestruction();
        return true;
    }

    public void OnHit()
    {
        if (!IsCanHit)
            return;
        CurHitCount++;
        SetState();
        if (CurHitCount < MaxHitCount)
        {
            Flashing();
            return;
        }
        SetBroken();
        if (HasMaster())
            StartDestruction();
        else
            HurtDead();
    }

    /// <summary>Breaks the object, drops its loot and counts it as a kill. Not used for summoned objects.</summary>
    public void HurtDead()
    {
        StartDestruction();
        CurScene.RecordDeathAndPendingDrops(Uid, DropPosition);
        CheckDropData();
    }

    /// <summary>Plays the destruction effect and removes the object after a delay. Some objects remain as wreckage instead.</summary>
    public void StartDestruction()
    {
        if (!_hasPlayedDeathEffect && !string.IsNullOrEmpty(Config.deadEffect))
            BattleView.Effects.SpawnEffect(EntityIndex, Config.deadEffect, m_Position.vector3, false);
        _hasPlayedDeathEffect = true;
        if (!Config.isDestruct)
            return;
        SetBroken();
        TimerController.AddTimer(RemovalTimerName, RemovalDelayMs, _ => ReadyRemove());
    }

    /// <summary>Updates the object's appearance to match the number of hits that it has taken.</summary>
    public void SetState()
    {
        var states = Config.idleStates ?? [];
        for (int i = states.Length - 1; i >= 0; i--)
        {
            if (states[i].state > CurHitCount)
                continue;
            AniController?.PlayAnim("action_idle", GetClipPath(states[i].res));
            return;
        }
    }

    /// <summary>Plays the hit animation. Called when collected loot flies to this object, not when the object is hit.</summary>
    public void PlayHitAni()
    {
        if (AniController is { LastState: not "action_hurt" } && !string.IsNullOrEmpty(Config.hitState))
            AniController.PlayAnim("action_hurt", GetClipPath(Config.hitState), SetState);
    }

    public override string GetBaseAnimClipPath() => Config.resAniid ?? "";

    public void SetBlockData()
    {
        ClearBlock();
        blockData?.CollectBlockedAreas(DestructibleData, CurScene.BlockData.GetBlockGridSize(), m_BlockedArea);
        SetCellsBlocked(true);
    }

    public void ClearBlock()
    {
        SetCellsBlocked(false);
        m_BlockedArea.Clear();
    }

    public override void Dispose()
    {
        ClearBlock();
        blockData = null;
        base.Dispose();
    }

    private void SetBroken()
    {
        (IsCanHit, IsBroken) = (false, true);
        if (!Config.isDestruct)
            return; // the wreckage remains
        Avatar.HideModel();
        ClearBlock();
    }

    /// <summary>
    /// Blocks or unblocks the navigation cells under the object. When a removable object is unblocked, cells that also contain a wall or another object stay
    /// blocked.
    /// </summary>
    private void SetCellsBlocked(bool isBlock)
    {
        foreach (var position in m_BlockedArea)
            if (Config.isDestruct)
                CurScene.BlockData.SetCrateObstacle(position, 1, 1, isBlock);
            else
                CurScene.BlockData.SetBlock(position, 1, 1, isBlock);
    }
}
