using Frameward.Game.Battle.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

/// <summary>A portal that is only a movement target for AI-controlled heroes. Units cannot trigger it.</summary>
public sealed class HangupPortal : BattleRegion
{
    public override LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger)
    {
        isTrigger = false;
        return LevelSceneRegionTriggerType.Nothing;
    }
}
