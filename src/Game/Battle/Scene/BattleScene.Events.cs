namespace Frameward.Game.Battle.Scene;

public partial class BattleScene
{
    /// <summary>Tells the behaviours that have not begun of an event. A share of HP comes in thousandths, rounded up.</summary>
    public void CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType type, params ReadOnlySpan<EventArg> args)
    {
    }

    /// <summary>The same for the behaviours that have begun, whose actions may wait for it.</summary>
    public void CheckActionCondition(LevelScenePhaseConditionType type, params ReadOnlySpan<EventArg> args)
    {
    }
}
