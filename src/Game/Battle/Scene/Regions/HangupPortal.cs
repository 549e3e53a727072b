using Frameward.Game.Battle.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>A portal that only serves as a target for AI-controlled heroes. It does not react to units.</summary>
public sealed class HangupPortal : BattleRegion
{
    public override LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger)
    {
        isTrigger = false;
        return LevelSceneRegionTriggerType.Nothing;
    }
}
