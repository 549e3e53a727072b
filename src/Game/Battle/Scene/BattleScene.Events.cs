using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Forwards events to the level phases, and kills units that depend on another unit.
public partial class BattleScene
{
    /// <summary>Kills all enemies of the party. Called when the last boss dies.</summary>
    public void AllMonsterDead()
    {
        for (int i = 0, count = m_Monsters.Count; i < count && i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && !monster.IsDead() && monster.IsEnemy(PartyCamp))
                monster.Dead(false);
    }

    public void DestructibleDeath(ulong uid) => m_Destructibles.Find(destructible => destructible.Uid == uid)?.BreakApart();

    /// <summary>Sends an event to all behaviours that have not been entered yet. HP ratios are passed in thousandths, rounded up.</summary>
    public void CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType type, params ReadOnlySpan<EventArg> args) =>
        Room.SceneData.currentPhase?.CheckBehaviorEnterCondition(type, args);

    /// <summary>Sends an event to all behaviours that have been entered. It can start their actions.</summary>
    public void CheckActionCondition(LevelScenePhaseConditionType type, params ReadOnlySpan<EventArg> args) =>
        Room.SceneData.currentPhase?.CheckActionCondition(type, args);

    /// <summary>Kills all monsters of a master that are linked to its life.</summary>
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
