using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units;

/// <summary>Unused. Manages an actor's transformation into a monster.</summary>
/// <remarks>
/// To start a transformation, set the public fields and the actor's <see cref="UNIT_S_STATE.ShapeShift"/> state, and then call
/// <see cref="OnEnterShapeShiftFinished"/>.
/// </remarks>
public sealed class ShapeShiftControl(BattleActor actor) : ActorControl(actor)
{
    private const int SoulDrainIntervalMs = 1000, SyncIntervalMs = 2000;

    private readonly int m_CDTime = DataManager.GetContainer<BattleGlobalsConfig>().Global.shapeShiftCDTime;
    private int m_CDPastTime;
    private int m_PastTime;
    private int m_SyncSoulNumToServerTime;

    public int m_ConfigId;
    public ShapeShiftCardConfig? m_ConfigData;
    public MonsterConfig? m_ShiftMonsterConfig;
    public int m_CurMonsterSoul;
    public int m_ConsumeSoulPs;
    public bool m_IsExitShifting;

    public long m_CardUid { get; private set; }
    public bool m_IsShifting { get; private set; }
    public bool m_IsShapeShiftCD { get; private set; }
    /// <summary>The main actor's soul count when SyncSoulNumToServer was last called.</summary>
    public int m_LastSyncSoulNum { get; private set; }

    /// <summary>
    /// The number of seconds until the souls run out, or 0 if the transformation does not consume souls. Running out of souls does not end the transformation.
    /// </summary>
    public int m_LeftShiftTime => m_ConsumeSoulPs == 0 ? 0 : m_CurMonsterSoul / m_ConsumeSoulPs;

    private bool IsShapeShifted => m_Actor.StateController.HasState(UNIT_S_STATE.ShapeShift);

    /// <summary>Whether the actor can receive souls. Disabled in multiplayer battles, because the other clients would not be notified.</summary>
    private bool CanReceiveSouls => IsShapeShifted && !BattlePlayerManager.Instance.IsMultiPlayer();

    public bool CanPickSoul() => IsShapeShifted && m_CurMonsterSoul < m_ConfigData?.maxSoul;
    /// <summary>Starts the cooldown, during which ToggleShapeShift does not send requests to end the transformation.</summary>
    public void StartCoolDown() => (m_IsShapeShiftCD, m_CDPastTime) = (true, 0);
    public void EndCoolDown() => m_IsShapeShiftCD = false;
    public string GetBaseAnimClipPath() => m_ShiftMonsterConfig?.aniClipPath ?? "";

    public string GetBaseAnimClipName(string aniState) => m_ShiftMonsterConfig is not { } form ? "" : ClipPaths.GetPath(GetBaseAnimClipPath(), aniState switch
    {
        "action_idle" => form.idleAniNames?.FirstOrDefault(),
        "action_run" => form.runAniNames?.FirstOrDefault(),
        "action_death" => DataManager.GetContainer<BattleGlobalsConfig>().Global.deathAniName,
        _ => null,
    });

    public void UpdateLogic(int delta)
    {
        if (m_IsShapeShiftCD && (m_CDPastTime += delta) >= m_CDTime)
            EndCoolDown();
        if (!m_IsShifting)
            return;

        if ((m_PastTime += delta) >= SoulDrainIntervalMs)
            (m_PastTime, m_CurMonsterSoul) = (0, Math.Max(m_CurMonsterSoul - m_ConsumeSoulPs, 0));
        if ((m_SyncSoulNumToServerTime += delta) >= SyncIntervalMs)
            SyncSoulNumToServer();
    }

    /// <summary>Stores the main actor's number of souls in m_LastSyncSoulNum. Sends nothing to the server.</summary>
    public void SyncSoulNumToServer()
    {
        m_SyncSoulNumToServerTime = 0;
        if (m_Actor.IsMainActor())
            m_LastSyncSoulNum = m_CurMonsterSoul;
    }

    /// <summary>
    /// Selects the transformation card with the given uid. Selecting the active card is meant to end the transformation, but this is not implemented.
    /// </summary>
    public void ToggleShapeShift(long uid, int configId, int initSoulNum)
    {
        if (m_Actor.IsDead())
            return;
        if (!IsShapeShifted || configId != m_ConfigId)
            m_CardUid = uid;
        else if (!m_IsShapeShiftCD && m_Actor.IsMainActor())
            FrameSyncMgr.Instance.SendFrameCommand(new ShapeShiftStopFrame());
    }

    /// <summary>Updates the soul count of the actor's card. soulNum is the new total from the server, not the increase.</summary>
    public void UpdateShapeShiftCard(long uid, int configId, int soulNum)
    {
        if (CanReceiveSouls && uid == m_CardUid && soulNum > m_LastSyncSoulNum)
            m_CurMonsterSoul += soulNum - m_LastSyncSoulNum;
    }

    public void AddMonsterSoul(int num)
    {
        if (!CanReceiveSouls || m_IsExitShifting)
            return;
        m_CurMonsterSoul += num;
        SyncSoulNumToServer();
    }

    public void OnEnterShapeShiftFinished()
    {
        m_IsShifting = true;
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaShapeShiftIn, m_ConfigData?.monsterId ?? 0);
    }

    public void OnCloseShapeShiftFinished()
    {
        m_IsShifting = m_IsExitShifting = false;
        m_Actor.StateController.SetState(UNIT_S_STATE.ShapeShift, clear: true);
        m_Actor.Avatar.RestoreShapeShiftModel();
        m_Actor.ResetSkills(false);
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaShapeShiftOut, m_ConfigData?.monsterId ?? 0);
    }

    public void ForceRestore()
    {
        if (!IsShapeShifted)
            return;
        OnCloseShapeShiftFinished();
        SyncSoulNumToServer();
    }
}
