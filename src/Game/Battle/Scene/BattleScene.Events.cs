using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Forwards battle events to the room's current phase. When a unit dies, also kills the units linked to it.
public partial class BattleScene
{
    /// <summary>Kills all enemies of the party. Called when the last boss dies.</summary>
    public void AllMonsterDead()
    {
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && !monster.IsDead() && monster.IsEnemy(FirstPlayerCamp))
                monster.Dead(false);
    }

    /// <summary>Destroys the destructible object with the given uid without dropping its loot.</summary>
    public void DestructibleDeath(ulong uid) => m_Destructibles.Find(destructible => destructible.Uid == uid)?.StartDestruction();

    /// <summary>
    /// Dispatches an event to all behaviours that are still waiting for their entry conditions. HP events contain the HP ratio in thousandths, rounded up.
    /// </summary>
    public void CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType type, params ReadOnlySpan<EventArg> args) =>
        Room.SceneData.currentPhase?.CheckBehaviorEnterCondition(type, args);

    /// <summary>Dispatches an event to all behaviours whose entry conditions have been met. This may trigger their actions.</summary>
    public void CheckActionCondition(LevelScenePhaseConditionType type, params ReadOnlySpan<EventArg> args) =>
        Room.SceneData.currentPhase?.CheckActionCondition(type, args);

    /// <summary>Kills all monsters that are configured to die together with the given master.</summary>
    public void DeadLinkMonster(int masterId, bool ignoreDeadAni) => KillMonstersOwnedBy(masterId, ignoreDeadAni, onlyLifeLinked: true);

    /// <summary>Kills all monsters of the given master.</summary>
    public void DeadLinkMonsterForce(int masterId, bool ignoreDeadAni) => KillMonstersOwnedBy(masterId, ignoreDeadAni, onlyLifeLinked: false);

    private void KillMonstersOwnedBy(int masterId, bool ignoreDeadAni, bool onlyLifeLinked)
    {
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && monster.MasterId == masterId && !monster.IsDead() && (monster.LiveLink || !onlyLifeLinked))
                monster.Dead(ignoreDeadAni);
    }
}
