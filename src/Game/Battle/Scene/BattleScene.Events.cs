using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// What happens in the room besides its steps: deaths that follow from others, and events for the level's phases.
public partial class BattleScene
{
    /// <summary>The party's enemies fall with their last boss.</summary>
    public void AllMonsterDead()
    {
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && !monster.IsDead() && monster.IsEnemy(PartyCamp))
                monster.Dead(false);
    }

    public void DestructibleDeath(ulong uid) => m_Destructibles.Find(destructible => destructible.Uid == uid)?.BreakApart();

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
