using Frameward.Game.Battle.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>A portal that auto-fighting heroes head for and that notices nobody.</summary>
public sealed class HangupPortal : BattleRegion
{
    public override LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger)
    {
        isTrigger = false;
        return LevelSceneRegionTriggerType.Nothing;
    }
}
