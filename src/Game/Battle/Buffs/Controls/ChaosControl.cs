/*
 * Runs a three-state cycle driven by two callers. Hit fills the gauge while the state is Prepare
 * and switches to Chaos once CurChaos reaches MaxChaos. UpdateLogic then moves Chaos to Cd and Cd
 * back to Prepare by comparing battle time with the time each state was entered. Init reads the
 * limits from attributes and outside PvP is run by the constructor. Each transition sends an event
 * so that listeners can follow the state.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs;

/// <summary>The chaos gauge of a monster.</summary>
/// <remarks>
/// It fills up as heroes and JobSummon monsters hit the monster. When it is full, the monster temporarily takes more damage. Unrelated to the chaos buff. All
/// times are in ms of battle time.
/// </remarks>
public sealed class ChaosControl : ActorControl
{
    private const int MinHitIntervalMs = 1000;

    /// <summary>
    /// Maps an attacker's entity id to the battle time of its last counted hit. Entries outlive a
    /// chaos cycle, so the hit interval carries over into the next one.
    /// </summary>
    private readonly Dictionary<int, int> EntityHitTimes = new(8);

    public ChaosControl(BattleActor actor) : base(actor)
    {
        if (!ClientPlayer.IsPvp)
            Init();
    }

    public enum ChaosState
    {
        Prepare = 0,
        Chaos = 1,
        Cd = 2,
    }

    public ChaosState CurState { get; set; }
    public int MaxChaos { get; private set; }
    public int CurChaos { get; private set; }
    public int ChaosKeepTime { get; private set; }
    public int EnterChaosTime { get; private set; }

    /// <summary>The cooldown in ms after a chaos state. The chaos gauge does not fill during this time.</summary>
    public int CD { get; private set; }

    public int EnterCDTime { get; private set; }

    private static int BattleTimeMs => BTimerManager.Instance.BTime;

    public bool IsChaos() => CurState == ChaosState.Chaos;

    public bool IsChaosPrepare() => CurState == ChaosState.Prepare;

    public int GetMaxChaos() => MaxChaos;

    public void Init()
    {
        EnterChaosTime = EnterCDTime = 0;
        MaxChaos = GetElementAttribute(m_Actor, BATTLE_ELEMENT_ATTR.DisorderInt).integer;
        ChaosKeepTime = GetElementAttribute(m_Actor, BATTLE_ELEMENT_ATTR.DisorderTime).integer;

        var rates = FFactor.zero;
        foreach (var hero in (BattleMain.Instance.BattleScene ?? m_Actor.CurScene).GetAllHeros())
            rates += GetElementAttribute(hero, BATTLE_ELEMENT_ATTR.DisorderRate);
        // The formula reduces to base / (1 + rates), so more rate shortens the cooldown with
        // diminishing returns. With a base of 6000 and rates summing to 1, CD is 3000. Later
        // changes to the heroes' rates have no effect until Init runs again.
        CD = (GetElementAttribute(m_Actor, BATTLE_ELEMENT_ATTR.DisorderCDTime) * (FFactor.one - rates / (rates + FFactor.one))).integer;
        FinishCd();
    }

    public void Hit(int entityId, int addValue)
    {
        if (!IsChaosPrepare())
            return;
        int last = EntityHitTimes.TryAdd(entityId, BattleTimeMs) ? 0 : EntityHitTimes[entityId];
        if (BattleTimeMs - last < MinHitIntervalMs)
            return;

        // Only counted hits move the time forward, so rapid hits inside the interval do not
        // postpone the next counted one.
        EntityHitTimes[entityId] = BattleTimeMs;
        CurChaos += addValue;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.BattleChaosValueChange, m_Actor.EntityIndex, CurChaos);
        if (CurChaos >= MaxChaos)
            StartChaos();
    }

    /// <summary>
    /// Elapsed time comes from the battle clock, not from delta. The else allows one transition per
    /// call.
    /// </summary>
    public void UpdateLogic(int delta)
    {
        if (CurState == ChaosState.Chaos && BattleTimeMs - EnterChaosTime > ChaosKeepTime)
            FinishChaos();
        else if (CurState == ChaosState.Cd && BattleTimeMs - EnterCDTime > CD)
            FinishCd();
    }

    public override void Dispose() => EntityHitTimes.Clear();

    private static FFactor GetElementAttribute(BattleActor actor, BATTLE_ELEMENT_ATTR attribute) =>
        actor.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.Element, (int)attribute);

    private void StartChaos()
    {
        CurState = ChaosState.Chaos;
        EnterChaosTime = BattleTimeMs;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.BattleChaoEnterState, m_Actor.EntityIndex, (int)CurState);
    }

    private void FinishChaos()
    {
        CurState = ChaosState.Cd;
        EnterCDTime = BattleTimeMs;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.BattleChaoEnterState, m_Actor.EntityIndex, (int)CurState);
    }

    /// <summary>
    /// The gauge is zeroed before the event is sent because the event carries CurChaos. Init also
    /// ends here to announce the starting state.
    /// </summary>
    private void FinishCd()
    {
        CurState = ChaosState.Prepare;
        CurChaos = 0;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.BattleChaoEnterState, m_Actor.EntityIndex, (int)CurState, CurChaos);
    }
}
