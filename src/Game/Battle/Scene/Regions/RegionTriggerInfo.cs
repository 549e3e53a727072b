using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>The contact between a unit and a region in the current step.</summary>
public struct RegionTriggerInfo
{
    public BattleRegion? region;
    public LevelSceneRegionTriggerType type;

    /// <summary>Whether the contact triggers the region.</summary>
    public bool isTrigger;

    /// <summary>The effect to show on the unit, and its duration in ms. If the duration is -1, the effect ends by itself.</summary>
    public string? triggerEffect;

    public int triggerEffectTime;
}
