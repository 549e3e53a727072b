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

/// <summary>Loot that bursts out of a dying unit and lies in the room until this client's hero picks it up.</summary>
/// <remarks>It is no part of the battle: it moves with the frames, by a free random source, and only tells the scripts. It is
/// alive once it has landed.</remarks>
public sealed partial class BattleDrop : BattleEntity
{
    private readonly BattleScene CurScene;

    public BattleDrop(LevelDropData drop, SceneObject? parent, BattleScene scene)
    {
        Type = ENTITY_TYPE.Drop;
        (data, CurScene) = (drop, scene);
        Root = new SceneObject("Drop" + drop.dropName, parent) { WorldPosition = drop.position };
        m_Position = new FVector3(drop.position);
        CreateDisplay();
        Scatter();
        ShareEquipDrop();
    }

    public LevelDropData data { get; }
    public SceneObject Root { get; }

    /// <summary>Where it lands.</summary>
    public Vec3 targetPos { get; private set; }

    /// <summary>Whether the last hero that asked was close enough; for a manual drop, whether it is to be picked up.</summary>
    public bool IsTriggered { get; set; }

    public bool OnTrigger(Vec3 pos)
    {
        if (!IsAlive())
            return false;
        if (data.pickActionType == DropPickUpActionType.Auto)
            IsTriggered = Vec3.Distance(pos, Root.WorldPosition) <= BattleDebugProperties.DropItem_PickTriggerDis;
        return IsTriggered;
    }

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
        DisposeDisplay();
        Root.Destroy();
        m_LifeState = UNIT_LIFE_STATE.Removed;
    }

    /// <summary>Lets the other players see a fine piece of equipment. Only who really plays does that.</summary>
    private void ShareEquipDrop()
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
