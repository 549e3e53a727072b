using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>How a unit stands to a region in this step.</summary>
public struct RegionTriggerInfo
{
    public BattleRegion? region;
    public LevelSceneRegionTriggerType type;

    /// <summary>The contact sets the region off.</summary>
    public bool isTrigger;

    /// <summary>What the contact shows on the unit, and for how many ms; -1 for as long as the effect likes.</summary>
    public string? triggerEffect;

    public int triggerEffectTime;
}
