using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>The contact between a unit and a region in the current step.</summary>
public struct RegionTriggerInfo
{
    /// <summary>The region that was checked. In portal checks, null unless the hero has just entered or left a portal.</summary>
    public BattleRegion? region;
    /// <summary>Whether the unit enters, leaves or stays inside the region, or <c>Nothing</c> if none of these apply.</summary>
    public LevelSceneRegionTriggerType type;

    /// <summary>Whether the contact triggers the region.</summary>
    public bool isTrigger;

    /// <summary>The name of the visual effect to show on the unit.</summary>
    public string? triggerEffect;

    /// <summary>Unused. The configured duration of the visual effect in ms, or -1 if there is none.</summary>
    public int triggerEffectTime;
}
