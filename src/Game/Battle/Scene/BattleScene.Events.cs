namespace Frameward.Game.Battle.Scene;

// What happens in the room besides its steps: loot, confirmed kills, and events for the level's phases.
public partial class BattleScene
{
    private ulong m_MustKillMonsterUId;

    /// <summary>A monster has died whose death the server has to confirm.</summary>
    public bool IsWaitingMustKillMonster() => m_MustKillMonsterUId != 0;

    /// <summary>Lets the end of the level be shown, once.</summary>
    public void SendLevelOver() { } // UNBUILT

    /// <summary>Tells the behaviours that have not begun of an event. A share of HP comes in thousandths, rounded up.</summary>
    public void CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType type, params ReadOnlySpan<EventArg> args)
    {
    }

    /// <summary>The same for the behaviours that have begun, whose actions may wait for it.</summary>
    public void CheckActionCondition(LevelScenePhaseConditionType type, params ReadOnlySpan<EventArg> args)
    {
    }
}
