using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Detects which treasure boxes, drops, NPCs and regions a unit is touching.
public partial class BattleScene
{
    /// <summary>Collects everything that the unit overlaps, and fires region triggers. Units other than heroes are only tested against regions.</summary>
    public void OnTriggerEntity(
        BattleUnit unit, List<RegionTriggerInfo> regions, List<BattleEntity> triggers, ref RegionTriggerInfo portalInfo,
        ref BattleNpc? nearNpc, ref BattleTreasureBox? nearTreasureBox)
    {
        triggers.Clear();
        if (unit.Type == ENTITY_TYPE.Hero)
        {
            UpdateNearbyTreasureBox(unit, ref nearTreasureBox);
            for (int i = 0, count = m_Drops.Count; i < count && i < m_Drops.Count; i++)
                if (m_Drops[i].OnTrigger(unit.GetPosition().vector3))
                    triggers.Add(m_Drops[i]);
            UpdateNearbyNpc(unit, ref nearNpc);
        }
        OnTriggerRegionEntity(unit, regions, ref portalInfo);
    }

    /// <summary>
    /// Fires the triggers of all regions that the unit enters, leaves or stands in, and stores the results in <c>regions</c>. Portals are reported only through
    /// <c>portalInfo</c>, when a hero enters or leaves one.
    /// </summary>
    public void OnTriggerRegionEntity(BattleUnit unit, List<RegionTriggerInfo> regions, ref RegionTriggerInfo portalInfo)
    {
        regions.Clear();
        for (int i = 0, count = m_Regions.Count; i < count && i < m_Regions.Count; i++)
        {
            var region = m_Regions[i];
            var contact = region.CheckTrigger(unit, out bool isTrigger);
            if (contact == LevelSceneRegionTriggerType.Nothing && unit.Type != ENTITY_TYPE.Hero)
                continue; // the most common case
            bool isHeroCrossing = unit.Type == ENTITY_TYPE.Hero && contact is LevelSceneRegionTriggerType.Enter or LevelSceneRegionTriggerType.Exit;
            if (!region.IsPortalOrAiDestination)
                AddRegionTriggered(unit, region, contact, isTrigger, regions);
            else if (isHeroCrossing && (isTrigger || !portalInfo.isTrigger)) // entering a portal has priority over leaving another one
                (portalInfo.region, portalInfo.type, portalInfo.isTrigger) = (region, contact, isTrigger);

            if (!isHeroCrossing || !isTrigger || Room.SceneData.currentPhase == null || contact != region.RegionData.triggerType)
                continue;
            var condition = contact == LevelSceneRegionTriggerType.Enter ? LevelScenePhaseConditionType.RangeEnter : LevelScenePhaseConditionType.RangeExit;
            CheckActionCondition(condition, region.RegionData.GlobalId);
        }
    }

    private void UpdateNearbyTreasureBox(BattleUnit hero, ref BattleTreasureBox? near)
    {
        var current = m_TreasureBoxes.Find(hero.GetPosition(), static (box, at) => box.OnTrigger(at));
        var previous = near == current ? null : near;
        near = current;
        if (!hero.IsMainActor())
            return;
        if (previous != null && (current == null || previous.IsTipping))
            previous.CloseTips();
        if (current is { IsTipping: false })
            current.ShowTips();
    }

    private void UpdateNearbyNpc(BattleUnit hero, ref BattleNpc? near)
    {
        var current = m_Npcs.Find(hero.GetPosition(), static (npc, at) => npc.OnTrigger(at));
        var previous = near == current ? null : near;
        near = current;
        if (!hero.IsMainActor())
            return;
        if (previous != null && (current == null || previous.IsTipping))
            previous.CloseTips();
        if (current is { IsTipping: false })
            current.ShowTips();
    }

    /// <summary>Adds the region and its visual effect to the list if the effect may be shown on the unit.</summary>
    private void AddRegionTriggered(BattleUnit unit, BattleRegion region, LevelSceneRegionTriggerType contact, bool isTrigger, List<RegionTriggerInfo> regions)
    {
        var config = region.RegionConfig;
        if (!CanShowRegionEffectOn(unit, region, (RegionTargetType)config.regionTargetType))
            return;
        var (effect, time) = contact switch
        {
            LevelSceneRegionTriggerType.Enter when config.enterEffect is { } enter => (enter.effect, NormalizeEffectDuration(enter.time)),
            LevelSceneRegionTriggerType.Inside when config.inEffect is { } inside => (inside.effect, NormalizeEffectDuration(inside.time)),
            LevelSceneRegionTriggerType.Exit when config.outEffect is { } exit => (exit.effect, NormalizeEffectDuration(exit.time)),
            _ => default,
        };
        regions.Add(new RegionTriggerInfo { region = region, type = contact, isTrigger = isTrigger, triggerEffect = effect, triggerEffectTime = time });

        static int NormalizeEffectDuration(int time) => time < 1 ? -1 : time;
    }

    /// <summary>
    /// Returns whether the region's visual effects may be shown on the unit. Whether the region actually affects the unit is decided by CheckTrigger.
    /// </summary>
    private bool CanShowRegionEffectOn(BattleUnit unit, BattleRegion region, RegionTargetType targets) => targets switch
    {
        RegionTargetType.All => true,
        RegionTargetType.EnemyAll => unit.IsEnemy(GetUnit<BattleActor>(region.MasterId)),
        RegionTargetType.FriendAll or RegionTargetType.FriendWithSelfSummon => unit.IsFriend(GetUnit<BattleActor>(region.MasterId)),
        _ => false,
    };
}
