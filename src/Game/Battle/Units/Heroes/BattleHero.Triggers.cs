using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.Heroes;

// Handles a hero's interactions with loot, regions and portals. A portal moves the party to another room once enough heroes are standing in it.
public partial class BattleHero
{
    internal const int NoPortalId = -1;
    private const int PortalCountdownSeconds = 3;

    // Name of the portal countdown. All heroes share this timer.
    private const string HalfHeroTransfer = "HalfHeroTransfer";

    /// <summary>The loot that the hero is touching.</summary>
    private readonly List<BattleEntity> triggers = [];
    /// <summary>All regions that can affect the hero, except portals. Includes regions that the hero is not touching.</summary>
    private readonly List<RegionTriggerInfo> m_TriggerRegionInfos = [];
    /// <summary>The NPC near the hero. Only used to show a hint.</summary>
    private BattleNpc? nearNpc;
    /// <summary>The unopened treasure chest near the hero. Only used to show a hint.</summary>
    private BattleTreasureBox? nearTreasureBox;

    /// <summary>The portal in which the hero is standing, or null.</summary>
    public BattleRegion? BattleDoor { get; private set; }

    /// <summary>
    /// Id of the room that the hero's current portal leads to, or -1 if the hero is not in a portal. For a ShenYuanFastPortal, this is the entity id of the
    /// portal instead.
    /// </summary>
    public int StandDoorGlobalId { get; set; } = NoPortalId;

    /// <summary>Unused. Always None.</summary>
    public LevelScenePortalDirType StandDoorDir { get; set; } = LevelScenePortalDirType.None;

    public override void CheckTriggers()
    {
        RegionTriggerInfo portal = default;
        CurScene.OnTriggerEntity(this, m_TriggerRegionInfos, triggers, ref portal, ref nearNpc, ref nearTreasureBox);
        if (IsMainActor())
            PickUpDrops();
        foreach (var regionTrigger in m_TriggerRegionInfos)
            if (regionTrigger is { isTrigger: true, type: not LevelSceneRegionTriggerType.Nothing, triggerEffect.Length: > 0 })
                ShowRegionEffect(regionTrigger);

        if (portal is { region: not null, isTrigger: true, type: LevelSceneRegionTriggerType.Enter })
        {
            if (BattleDoor != null && BattleDoor != portal.region)
                ExitBattlePortal();
            BattleDoor = portal.region;
            HeroEnterPortal();
        }
        else if (BattleDoor is { } door && !(door.IsExist() && door.IsInRegion(GetPosition())))
        {
            // Exit the portal explicitly, because a removed or disabled portal does not raise an exit event.
            ExitBattlePortal();
        }
        else if (StandDoorGlobalId != NoPortalId && BattleDoor is { } currentPortal)
        {
            RetryPortal(currentPortal);
        }
    }

    public void HeroEnterPortal()
    {
        SetHudVisible(HUD_TYPE.Transform, true);
        if (BattleDoor?.GetRegionType() == LevelSceneRegionConfigType.ShenYuanFastPortal)
            OnNextRunPortalEntered(BattleDoor);
        else if (BattleDoor?.GetRegionType() == LevelSceneRegionConfigType.BattlePortal)
            OnRoomPortalEntered(BattleDoor);
    }

    /// <summary>Removes the hero from its current portal. Cancels the portal's countdown if too few heroes remain.</summary>
    public void ExitBattlePortal()
    {
        SetHudVisible(HUD_TYPE.Transform, false);
        var (door, doorId) = (BattleDoor, StandDoorGlobalId);
        ClearCurrentPortal();
        if (doorId == NoPortalId || door?.GetRegionType() is not (LevelSceneRegionConfigType.BattlePortal or LevelSceneRegionConfigType.ShenYuanFastPortal))
            return;

        bool isFastPortal = door.GetRegionType() == LevelSceneRegionConfigType.ShenYuanFastPortal;
        if (isFastPortal)
            GameLuaBridge.ShowShenYuanAgainTip(false, "");
        if (CurScene.CountdownPortalId != doorId || CurScene.IsOverHalfNumHeroInDoor(doorId))
            return;
        StopPortalCountdown();
        if (isFastPortal)
            GameLuaBridge.ShowShenYuanAgainSelect(false, PortalCountdownSeconds);
    }

    /// <summary>
    /// Sets the given portal as the current portal of an AI-controlled hero if the hero has reached it. Does not replace the hero's current portal.
    /// </summary>
    internal void SetCurrentPortalIfReached(BattleRegion door)
    {
        door.ForgetHeroAtOpening(this); // the hero does not need to walk, because it is where it wants to go
        if (StandDoorGlobalId != NoPortalId || door.GetDir() == LevelScenePortalDirType.None || !door.InRange(this))
            return;
        SetHudVisible(HUD_TYPE.Transform, true);
        (BattleDoor, StandDoorGlobalId) = (door, CurScene.GetNextRoomGlobalId(door.GetDir()));
    }

    /// <summary>Returns whether the hero's movement direction leads away from the given side of the room.</summary>
    internal bool IsHeadingAwayFrom(LevelScenePortalDirType side)
    {
        var offset = CalcPositionInMoveDirection(FFactor.one) - GetPosition();
        return side switch
        {
            LevelScenePortalDirType.Left => offset.x > 0,
            LevelScenePortalDirType.Right => offset.x < 0,
            LevelScenePortalDirType.Top => offset.z < 0,
            LevelScenePortalDirType.Bottom => offset.z > 0,
            _ => false,
        };
    }

    /// <summary>Clears the hero's current portal, for example when the hero moves to another room.</summary>
    internal void ClearCurrentPortal() => (BattleDoor, StandDoorGlobalId) = (null, NoPortalId);

    private void StartPortalCountdown(TimerManagerHandler onEnd)
    {
        CurScene.CountdownPortalId = StandDoorGlobalId;
        BTimerManager.Instance.Destroy(HalfHeroTransfer);
        BTimerManager.Instance.AddLogicTimer(HalfHeroTransfer, new FFactor(PortalCountdownSeconds * 1000, 1), onEnd);
    }

    private void StartRoomPortalCountdown(BattleRegion portal, int room) => StartPortalCountdown(() =>
    {
        CurScene.CountdownPortalId = NoPortalId;
        BattleMain.Instance.BattleLevel?.SceneTransfer(room, portal.RegionConfig.tranferEffect);
    });

    private void StopPortalCountdown()
    {
        BTimerManager.Instance.Destroy(HalfHeroTransfer);
        CurScene.CountdownPortalId = NoPortalId;
    }

    private static void LeaveBattleForNextRun()
    {
        GameLuaBridge.SetGameCityAutoShengYuan(true);
        BattleManager.Instance.GiveUp();
    }

    /// <summary>
    /// Checks again whether enough heroes are in the current portal. Called every step, because the heroes who blocked the transfer may have moved, died or left
    /// the battle.
    /// </summary>
    private void RetryPortal(BattleRegion portal)
    {
        var type = portal.GetRegionType();
        if (type == LevelSceneRegionConfigType.BattlePortal
            && (BattleMain.Instance.BattleLevel is not { IsSceneTransfer: false } || !portal.HasHeroWalkedSinceOpening() || TryTransferParty(portal)))
            return;
        if (CurScene.CountdownPortalId == StandDoorGlobalId || !CurScene.IsOverHalfNumHeroInDoor(StandDoorGlobalId))
            return;
        if (type == LevelSceneRegionConfigType.BattlePortal)
            StartRoomPortalCountdown(portal, StandDoorGlobalId);
        else if (type == LevelSceneRegionConfigType.ShenYuanFastPortal)
            StartNextRunCountdown();
    }

    private void OnNextRunPortalEntered(BattleRegion portal)
    {
        if (StandDoorGlobalId == portal.EntityIndex)
            return;
        StandDoorGlobalId = portal.EntityIndex;
        if (CurScene.IsOverHalfNumHeroInDoor(StandDoorGlobalId))
            StartNextRunCountdown();
        else
            GameLuaBridge.ShowShenYuanAgainTip(true, m_PlayerData?.RoleName);
    }

    private void StartNextRunCountdown()
    {
        GameLuaBridge.ShowShenYuanAgainTip(false, "");
        StartPortalCountdown(LeaveBattleForNextRun);
        GameLuaBridge.ShowShenYuanAgainSelect(true, PortalCountdownSeconds);
    }

    private void OnRoomPortalEntered(BattleRegion portal)
    {
        if (BattleMain.Instance.BattleLevel is not { IsSceneTransfer: false } || portal.GetDir() == LevelScenePortalDirType.None)
            return;
        int room = CurScene.GetNextRoomGlobalId(portal.GetDir());
        bool isNewDoor = room != StandDoorGlobalId;
        StandDoorGlobalId = room;
        if (room == BattleScene.NoRoomId)
            GameLog.LogError("The protal direction in the scene config is inconsistent with the room direction");
        else if (isNewDoor && portal.HasHeroWalkedSinceOpening() && !TryTransferParty(portal) && CurScene.IsOverHalfNumHeroInDoor(room))
            StartRoomPortalCountdown(portal, room);
    }

    /// <summary>Moves the party to the next room if all living heroes are in the portal. Returns whether the party was moved.</summary>
    private bool TryTransferParty(BattleRegion portal)
    {
        if (BattleMain.Instance.BattleLevel is not { IsSceneTransfer: false } level || !CurScene.CheckAllHeroStandDoor(StandDoorGlobalId))
            return false;
        StopPortalCountdown();
        level.SceneTransfer(StandDoorGlobalId, portal.RegionConfig.tranferEffect);
        return true;
    }

    /// <summary>Picks up the loot that the hero touches. Only called for the local player's hero, because each client has its own loot.</summary>
    private void PickUpDrops()
    {
        foreach (var entity in triggers)
        {
            if (entity is not BattleDrop drop)
                continue;
            drop.PlayFlayEffectToFixBox();
            drop.PickUp();
        }
    }

    private void ShowRegionEffect(in RegionTriggerInfo regionTrigger)
    {
        GameLog.Log($"spwan effect: {regionTrigger.type}");
        BattleView.Effects.SpawnEffect(regionTrigger.triggerEffect!, EffectDot.GetDotTrans(Avatar.m_ModelObj, null), false, 0);
    }

    private void ClearTriggers()
    {
        (BattleDoor, nearNpc, nearTreasureBox) = (null, null, null);
        triggers.Clear();
        m_TriggerRegionInfos.Clear();
    }
}
