/*
 * Waits for its owner's OnBirthFinish event, then switches off the monster's AI and fetches its
 * skill ids, so the list is empty until then.
 */
namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>Unused. Disables the AI of a monster after it has spawned, and provides the monster's skill ids.</summary>
public sealed class BattleCollectMonsterDriver : ActorControl
{
    private List<int> _monsterSkillIds = [];

    public BattleCollectMonsterDriver(BattleActor owner) : base(owner) => owner.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBirthFinish, StartDriver);

    public bool IsStarted { get; private set; }
    public IReadOnlyList<int> MonsterSkillIds => _monsterSkillIds;

    public void StartDriver(int eventType, ReadOnlySpan<EventArg> args)
    {
        // For an owner that is not a monster, nothing happens and IsStarted stays false.
        if (m_Actor is not BattleMonster monster)
            return;
        monster.SetAiEnable(false);
        StartFreeSkillLoopAction();
        IsStarted = true;
    }

    public void StartFreeSkillLoopAction()
    {
        if (m_Actor is BattleMonster monster)
            _monsterSkillIds = monster.GetSkillIds();
    }

    /// <summary>
    /// Empties the list in place, so a reference taken earlier from MonsterSkillIds becomes empty
    /// too.
    /// </summary>
    public override void Reset() => _monsterSkillIds.Clear();

    public override void Dispose()
    {
        base.Dispose();
        Reset();
    }
}
