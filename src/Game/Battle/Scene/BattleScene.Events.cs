namespace Frameward.Game.Battle.Scene;

// What happens in the room besides its steps: loot, confirmed kills, and events for the level's phases.
public partial class BattleScene
{
    private ulong m_MustKillMonsterUId;

    /// <summary>A monster has died whose death the server has to confirm.</summary>
    public bool IsWaitingMustKillMonster() => m_MustKillMonsterUId != 0;

    /// <summary>Notes a death that the server has to confirm, and where its drops will fall then.</summary>
    public void SetMustKillMonsterCSData(ulong uid, FVector3 pos) { } // UNBUILT

    /// <summary>The party's enemies fall with their last boss.</summary>
    public void AllMonsterDead()
    {
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && !monster.IsDead() && monster.IsEnemy(PartyCamp))
                monster.Dead(false);
    }

    public void DestructibleDeath(ulong uid) => m_Destructibles.Find(destructible => destructible.Uid == uid)?.Crumble();

    /// <summary>Lets fall what the server has listed for a unit.</summary>
    public void CheckDropEnable(ulong uid, FVector3 pos) { } // UNBUILT

    /// <summary>Lets the end of the level be shown, once.</summary>
    public void SendLevelOver() { } // UNBUILT

    /// <summary>Tells the behaviours that have not begun of an event. A share of HP comes in thousandths, rounded up.</summary>
    public void CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType type, params ReadOnlySpan<EventArg> args) =>
        Room.SceneData.currentPhase?.CheckBehaviorEnterCondition(type, args);

    /// <summary>The same for the behaviours that have begun, whose actions may wait for it.</summary>
    public void CheckActionCondition(LevelScenePhaseConditionType type, params ReadOnlySpan<EventArg> args) =>
        Room.SceneData.currentPhase?.CheckActionCondition(type, args);

    /// <summary>Kills the monsters that live only as long as their master.</summary>
    public void DeadLinkMonster(int masterId, bool ignoreDeadAni) => KillServants(masterId, ignoreDeadAni, onlyLinked: true);

    /// <summary>Kills all monsters of a master.</summary>
    public void DeadLinkMonsterForce(int masterId, bool ignoreDeadAni) => KillServants(masterId, ignoreDeadAni, onlyLinked: false);

    private void KillServants(int masterId, bool ignoreDeadAni, bool onlyLinked)
    {
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && monster.MasterId == masterId && !monster.IsDead() && (monster.LiveLink || !onlyLinked))
                monster.Dead(ignoreDeadAni);
    }
}
