using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>Loot that the local player's hero can pick up.</summary>
/// <remarks>Drops are not part of the simulation, because each client has its own loot. IsAlive returns true only after the drop has landed.</remarks>
public sealed partial class BattleDrop : BattleEntity
{
    private readonly BattleScene CurScene;

    public BattleDrop(LevelDropData drop, SceneObject? parent, BattleScene scene)
    {
        Type = ENTITY_TYPE.Drop;
        (data, CurScene) = (drop, scene);
        Root = new SceneObject("Drop" + drop.dropName, parent) { WorldPosition = drop.position };
        m_Position = new FVector3(drop.position);
        CreateVisuals();
        StartScatterAnimation();
        AnnounceIfRareEquipment();
    }

    public LevelDropData data { get; }
    public SceneObject Root { get; }

    /// <summary>Position at which the drop lands.</summary>
    public Vec3 targetPos { get; private set; }

    /// <summary>Whether the last position that OnTrigger checked was close enough to pick up the drop.</summary>
    public bool IsTriggered { get; set; }

    /// <summary>Returns whether a hero at the given position automatically picks up the drop.</summary>
    public bool OnTrigger(Vec3 pos)
    {
        if (!IsAlive())
            return false;
        if (data.pickActionType == DropPickUpActionType.Auto)
            IsTriggered = Vec3.Distance(pos, Root.WorldPosition) <= BattleDebugProperties.DropItem_PickTriggerDis;
        return IsTriggered;
    }

    /// <summary>Notifies the UI that the item was picked up, and marks the drop for removal.</summary>
    public void PickUp()
    {
        GameLuaBridge.PickUpItem((int)data.type, data.itemConfigId, data.num);
        if (data.pickActionType == DropPickUpActionType.Auto)
            ReadyRemove();
    }

    public void ReadyRemove() => m_LifeState = UNIT_LIFE_STATE.CanRemove;

    public override void Dispose()
    {
        data.Dispose();
        DisposeVisuals();
        Root.Destroy();
        m_LifeState = UNIT_LIFE_STATE.Removed;
    }

    /// <summary>
    /// Announces a rare equipment drop to all players, including the player who found it. Does nothing in replays, for spectators or on headless clients.
    /// </summary>
    private void AnnounceIfRareEquipment()
    {
        if (data.type != DROP_TYPE.OBJECT_TYPE_EQUIP || !BattlePlayerManager.Instance.IsMultiPlayer())
            return;
        if (BattleHelper.GetArrayIndex(DataManager.GetContainer<BattleGlobalsConfig>().Global.battleShowEquips, data.quality) < 0)
            return;
        bool isReplay = ClientPlayer.IsPlayRecord || ClientPlayer.GameSyncMode is FRAMESYNC_MODE.RecordFrameSync or FRAMESYNC_MODE.VerifyFrameSync;
        if (!BattleView.IsShown || isReplay || FrameSyncMgr.Instance.WatchBattle)
            return;
        FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.SyncDropEquipToOthers, Args = $"{data.itemConfigId}" });
        GameLog.Log($"SyncDropEquipToOthers RoleName:{CurScene.MainActor?.PlayerData?.RoleName}, EquipName:{data.dropName}, ConfigId:{data.itemConfigId}");
    }
}
