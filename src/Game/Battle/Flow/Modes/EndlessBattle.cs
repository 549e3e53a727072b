using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Phase after phase against a clock, for a reward that grows with the player's greed until it is taken or lost.</summary>
/// <remarks>The scripts count the greed; it comes in, like the choice between going on and leaving, by <see cref="CustomMsgFrame"/>.</remarks>
public class EndlessBattle : BaseBattle
{
    internal const string NextStepsViewName = "ConfirmNextStepsView";

    public int curGreedValue, maxGreedValue;

    /// <summary>The greed reward is that of the next step, and its items drop twice.</summary>
    public bool isGainBuff, isDoubleReward;

    /// <summary>The time that a phase may take, in ms; no limit below 1.</summary>
    private int _mBattleStartPhaseTimeInit;

    /// <summary>How much of that is used up.</summary>
    private int _mBattleStartPhaseTime;

    private int m_BattlePhaseTime;
    private bool isAddPhaseTime;
    private bool m_IsEndlessFinish;

    /// <summary>A player has already answered the last question for all.</summary>
    private bool _isChoiceMade;

    /// <summary>Watchers and replays send no request for the end, and must still see the reward only once.</summary>
    private bool _isTimedOut;

    /// <summary>What a buff does for its bearer between two phases.</summary>
    private enum IntervalBuffEffect
    {
        ClearCooldowns = 1,
        Heal = 2,
        MoreTime = 3,
        DoubleReward = 4,
        BetterReward = 5,
    }

    /// <summary>The phase clock that the scripts show, in ms.</summary>
    public int BPhaseTime { get; set; }

    /// <summary>Both clocks stand still.</summary>
    public bool PauseBPhaseTime { get; set; }

    /// <summary>The end was asked for: no more monsters come.</summary>
    public bool IsEndlessFinish => m_IsEndlessFinish;

    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public void SetEndlessFinish() => m_IsEndlessFinish = true;

    /// <summary>The limit of a phase, in whole seconds.</summary>
    public int GetPhaseTime() => _mBattleStartPhaseTimeInit / 1000;

    public int GetBattlePhaseTime() => BPhaseTime - m_BattlePhaseTime;
    public int GetBattleStartPhaseTime() => _mBattleStartPhaseTime;
    public void ResetTime() => _mBattleStartPhaseTime = 0;
    public void ResetClockPhaseTime() => BPhaseTime = 0;
    public void SetClockPhaseTimeStatus(bool isPause) => PauseBPhaseTime = isPause;
    public bool GetClockPhaseTimeStatus() => PauseBPhaseTime;

    /// <summary>How often the players have been asked whether to go deeper.</summary>
    internal int ChoiceNumber { get; private set; }

    /// <summary>The clocks stand until a player has chosen to go deeper or to leave.</summary>
    internal void RequestChoice()
    {
        ChoiceNumber++;
        (PauseBPhaseTime, _isChoiceMade) = (true, false);
    }

    /// <summary>
    /// The first choice that arrives holds for all, and closes their panels. False for one that comes too late; scripts that never let the level ask may
    /// send any.
    /// </summary>
    /// <param name="choiceNumber">What it answers; null, from old records and other scripts, for the last question.</param>
    internal bool TryAcceptChoice(int? choiceNumber)
    {
        if (_isChoiceMade || choiceNumber != null && choiceNumber != ChoiceNumber)
            return false;
        _isChoiceMade = ChoiceNumber > 0;
        GameLuaBridge.HideView(NextStepsViewName);
        return true;
    }

    public int GetCurGreedValue() => curGreedValue;
    public void SetCurGreedValue(int value) => curGreedValue = value;
    public void SetMaxGreedValue(int value) => maxGreedValue = value;
    public bool GetGainBuff() => isGainBuff;
    public void SetGainBuff(bool value) => isGainBuff = value;
    public bool GetDoubleReward() => isDoubleReward;
    public void SetDoubleReward(bool value) => isDoubleReward = value;

    /// <summary>The step of the reward that the greed, or half of it, has reached; 0 for none.</summary>
    public int GetCurGreedWindingId(bool Ishalve) =>
        DataManager.GetContainer<GreedWindingsConfig>().GetData(Ishalve ? curGreedValue / 2 : curGreedValue)?.id ?? 0;

    /// <summary>Lengthens every phase, once in a battle.</summary>
    public void AddPhaseTime(int time)
    {
        if (isAddPhaseTime)
            return;
        isAddPhaseTime = true;
        _mBattleStartPhaseTimeInit += time;
    }

    /// <summary>Lets those buffs of a hero work that are meant for the time between two phases.</summary>
    public void DealsWithBuffs(BattleHero hero)
    {
        foreach (var interval in GlobalConfig.greedIntervalTime1s ?? [])
            if (hero.BuffController.IsExitIdBuff(interval.buffId))
                ApplyIntervalEffect(hero, (IntervalBuffEffect)interval.type, interval.value);
    }

    /// <param name="rateHp">In thousandths of the unit's maximum.</param>
    /// <param name="fixHp">On top of that.</param>
    public static void AddHp(int rateHp, int fixHp, BattleUnit unit)
    {
        if (unit.UnitData.Attr is not { } attr)
            return;
        long amount = (long)fixHp + (new FFactor(rateHp, 1000) * attr.GetMaxHp()).integer;
        attr.ChangeHp(amount, unit.GetEntityId(), new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
    }

    /// <summary>Lets the keepers of greed say something for an occasion.</summary>
    public void RefreshNpcBubbleTxt(int type)
    {
        foreach (var npc in GetBattleScene()?.GetAllNpc() ?? [])
            if (npc.NpcData.config is { functionType: (int)NPCFuncType.GreedCorridorGrimReaper } npcConfig
                && DataManager.GetContainer<GreedBubblesConfig>().GetLangue(type, npcConfig.id, 1) is [var text, ..])
                npc.RefreshNpcBubbleTxt(text);
    }

    public override void UpdateLogic(int delta)
    {
        base.UpdateLogic(delta);
        if (PauseBPhaseTime)
            return;
        BPhaseTime += delta;
        if (_mBattleStartPhaseTimeInit < 1)
            return;
        _mBattleStartPhaseTime += delta;
        if (_mBattleStartPhaseTime >= _mBattleStartPhaseTimeInit)
            FailIfMonstersRemain();
    }

    public override void Dispose()
    {
        (PauseBPhaseTime, BPhaseTime) = (false, 0);
        base.Dispose();
    }

    protected override void OnInit()
    {
        base.OnInit();
        if (GetLevelType() != BATTLE_LEVEL_TYPE.INSTANCE_76)
            return;
        isAddPhaseTime = isGainBuff = isDoubleReward = PauseBPhaseTime = false;
        m_BattlePhaseTime = BPhaseTime = _mBattleStartPhaseTime = 0;
        _mBattleStartPhaseTimeInit = GlobalConfig.greedIntervalTime * 1000;
    }

    private void ApplyIntervalEffect(BattleHero hero, IntervalBuffEffect effect, int value)
    {
        switch (effect)
        {
            case IntervalBuffEffect.ClearCooldowns:
                hero.ForceClearAllSkillCD();
                break;
            case IntervalBuffEffect.Heal:
                AddHp(value, 0, hero);
                break;
            case IntervalBuffEffect.MoreTime:
                AddPhaseTime(value);
                break;
            case IntervalBuffEffect.DoubleReward:
                isDoubleReward = true;
                break;
            case IntervalBuffEffect.BetterReward:
                isGainBuff = true;
                break;
        }
    }

    private void FailIfMonstersRemain()
    {
        if (_isTimedOut || ClientPlayer.IsSendFinishBattle || GetBattleScene() is not { } scene || !scene.HasMonster())
            return;
        _isTimedOut = true;
        scene.ShowGreedDrop(GetCurGreedWindingId(false));
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }
}
