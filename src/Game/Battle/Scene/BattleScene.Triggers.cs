using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// What a unit touches where it stands: chests, drops, NPCs, portals and other regions.
public partial class BattleScene
{
    /// <summary>Fills the lists anew and brings what the unit is near up to date. Only heroes notice anything but regions.</summary>
    public void OnTriggerEntity(
        BattleUnit unit, List<RegionTriggerInfo> regions, List<BattleEntity> triggers, ref RegionTriggerInfo portalInfo,
        ref BattleNpc? nearNpc, ref BattleTreasureBox? nearTreasureBox)
    {
        triggers.Clear();
        if (unit.Type == ENTITY_TYPE.Hero)
        {
            TouchTreasureBoxes(unit, ref nearTreasureBox);
            for (int i = 0, count = m_Drops.Count; i < count && i < m_Drops.Count; i++)
                if (m_Drops[i].OnTrigger(unit.GetPosition().vector3))
                    triggers.Add(m_Drops[i]);
            TouchNpcs(unit, ref nearNpc);
        }
        OnTriggerRegionEntity(unit, regions, ref portalInfo);
    }

    /// <summary>Fills the list anew with the regions that concern the unit. A portal that a hero enters or leaves goes into portalInfo instead.</summary>
    public void OnTriggerRegionEntity(BattleUnit unit, List<RegionTriggerInfo> regions, ref RegionTriggerInfo portalInfo)
    {
        regions.Clear();
        for (int i = 0, count = m_Regions.Count; i < count && i < m_Regions.Count; i++)
        {
            var region = m_Regions[i];
            var contact = region.CheckTrigger(unit, out bool isTrigger);
            if (contact == LevelSceneRegionTriggerType.Nothing && unit.Type != ENTITY_TYPE.Hero)
                continue; // by far the most pairs
            bool heroCrosses = unit.Type == ENTITY_TYPE.Hero && contact is LevelSceneRegionTriggerType.Enter or LevelSceneRegionTriggerType.Exit;
            if (!region.IsDoor)
                AddRegionTriggered(unit, region, contact, isTrigger, regions);
            else if (heroCrosses && (isTrigger || !portalInfo.isTrigger)) // who steps from one door into another has entered
                (portalInfo.region, portalInfo.type, portalInfo.isTrigger) = (region, contact, isTrigger);

            if (!heroCrosses || !isTrigger || Room.SceneData.currentPhase == null || contact != region.RegionData.triggerType)
                continue;
            var condition = contact == LevelSceneRegionTriggerType.Enter ? LevelScenePhaseConditionType.RangeEnter : LevelScenePhaseConditionType.RangeExit;
            CheckActionCondition(condition, region.RegionData.GlobalId);
        }
    }

    private void TouchTreasureBoxes(BattleUnit hero, ref BattleTreasureBox? near)
    {
        var touched = m_TreasureBoxes.Find(hero.GetPosition(), static (box, at) => box.OnTrigger(at));
        var left = near == touched ? null : near;
        near = touched;
        if (!hero.IsMainActor())
            return;
        if (left != null && (touched == null || left.IsTipping))
            left.CloseTips();
        if (touched is { IsTipping: false })
            touched.ShowTips();
    }

    private void TouchNpcs(BattleUnit hero, ref BattleNpc? near)
    {
        var touched = m_Npcs.Find(hero.GetPosition(), static (npc, at) => npc.OnTrigger(at));
        var left = near == touched ? null : near;
        near = touched;
        if (left != null && (touched == null || left.IsTipping))
            left.CloseTips();
        if (touched is { IsTipping: false })
            touched.ShowTips();
    }

    private void AddRegionTriggered(BattleUnit unit, BattleRegion region, LevelSceneRegionTriggerType contact, bool isTrigger, List<RegionTriggerInfo> regions)
    {
        var config = region.RegionConfig;
        if (!IsMeantFor(unit, region, (RegionTargetType)config.regionTargetType))
            return;
        var (effect, time) = contact switch
        {
            LevelSceneRegionTriggerType.Enter when config.enterEffect is { } enter => Lasting(enter.effect, enter.time),
            LevelSceneRegionTriggerType.Inside when config.inEffect is { } inside => Lasting(inside.effect, inside.time),
            LevelSceneRegionTriggerType.Exit when config.outEffect is { } exit => Lasting(exit.effect, exit.time),
            _ => default,
        };
        regions.Add(new RegionTriggerInfo { region = region, type = contact, isTrigger = isTrigger, triggerEffect = effect, triggerEffectTime = time });

        static (string?, int) Lasting(string? effect, int time) => (effect, time < 1 ? -1 : time);
    }

    private bool IsMeantFor(BattleUnit unit, BattleRegion region, RegionTargetType targets) => targets switch
    {
        RegionTargetType.All => true,
        RegionTargetType.EnemyAll => unit.IsEnemy(GetUnit<BattleActor>(region.MasterId)),
        RegionTargetType.FriendAll or RegionTargetType.FriendWithSelfSummon => unit.IsFriend(GetUnit<BattleActor>(region.MasterId)),
        _ => false,
    };
}
