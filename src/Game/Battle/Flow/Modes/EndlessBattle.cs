using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>An endless battle: consecutive phases with a time limit, and a reward that grows with the players' greed until they take it or lose.</summary>
/// <remarks>Scripts calculate the greed. It is set by a <see cref="CustomMsgFrame"/>, as is the choice to continue or leave.</remarks>
public class EndlessBattle : BaseBattle
{
    internal const string NextStepsViewName = "ConfirmNextStepsView";

    public int curGreedValue, maxGreedValue;

    /// <summary>Whether the reward is increased by one level, and whether its items drop twice.</summary>
    public bool isGainBuff, isDoubleReward;

    /// <summary>The time limit of a phase in ms. Values below 1 mean no limit.</summary>
    private int _mBattleStartPhaseTimeInit;

    /// <summary>The elapsed time of the current phase in ms.</summary>
    private int _mBattleStartPhaseTime;

    private int m_BattlePhaseTime;
    private bool isAddPhaseTime;
    private bool m_IsEndlessFinish;

    /// <summary>A player has already made the current choice for all players.</summary>
    private bool _isChoiceMade;

    /// <summary>The time limit was exceeded. Prevents the reward from being shown again for spectators and in replays, which send no finish request.</summary>
    private bool _isTimedOut;

    /// <summary>The effect of a buff that is applied between two phases.</summary>
    private enum IntervalBuffEffect
    {
        ClearCooldowns = 1,
        Heal = 2,
        MoreTime = 3,
        DoubleReward = 4,
        BetterReward = 5,
    }

    /// <summary>The phase time in ms that scripts display.</summary>
    public int BPhaseTime { get; set; }

    /// <summary>Whether the displayed clock and the phase time limit are paused.</summary>
    public bool PauseBPhaseTime { get; set; }

    /// <summary>The end of the battle was requested, so no more monsters are spawned.</summary>
    public bool IsEndlessFinish => m_IsEndlessFinish;

    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public void SetEndlessFinish() => m_IsEndlessFinish = true;

    /// <summary>Returns the time limit of a phase in whole seconds.</summary>
    public int GetPhaseTime() => _mBattleStartPhaseTimeInit / 1000;

    public int GetBattlePhaseTime() => BPhaseTime - m_BattlePhaseTime;
    public int GetBattleStartPhaseTime() => _mBattleStartPhaseTime;
    public void ResetTime() => _mBattleStartPhaseTime = 0;
    public void ResetClockPhaseTime() => BPhaseTime = 0;
    public void SetClockPhaseTimeStatus(bool isPause) => PauseBPhaseTime = isPause;
    public bool GetClockPhaseTimeStatus() => PauseBPhaseTime;

    /// <summary>The number of the latest choice between continuing and leaving.</summary>
    internal int ChoiceNumber { get; private set; }

    /// <summary>Pauses the clocks until a player has chosen to continue or leave.</summary>
    internal void RequestChoice()
    {
        ChoiceNumber++;
        (PauseBPhaseTime, _isChoiceMade) = (true, false);
    }

    /// <summary>
    /// Accepts the first choice that arrives and closes the choice view of all players. Returns false if the choice is too late. If the level has never
    /// requested a choice, scripts can send any number of them.
    /// </summary>
    /// <param name="choiceNumber">The number of the choice, or null for the latest one, as in old records.</param>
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

    /// <summary>Returns the reward level for the current greed, or for half of it. Returns 0 if no level has been reached.</summary>
    public int GetCurGreedWindingId(bool Ishalve) =>
        DataManager.GetContainer<GreedWindingsConfig>().GetData(Ishalve ? curGreedValue / 2 : curGreedValue)?.id ?? 0;

    /// <summary>Increases the time limit of all phases. Works only once per battle.</summary>
    public void AddPhaseTime(int time)
    {
        if (isAddPhaseTime)
            return;
        isAddPhaseTime = true;
        _mBattleStartPhaseTimeInit += time;
    }

    /// <summary>Applies those buffs of a hero that take effect between two phases.</summary>
    public void DealsWithBuffs(BattleHero hero)
    {
        foreach (var interval in GlobalConfig.greedIntervalTime1s ?? [])
            if (hero.BuffController.IsExitIdBuff(interval.buffId))
                ApplyIntervalEffect(hero, (IntervalBuffEffect)interval.type, interval.value);
    }

    /// <param name="rateHp">The HP to add, in thousandths of the unit's maximum HP.</param>
    /// <param name="fixHp">A fixed amount of HP that is added to this.</param>
    public static void AddHp(int rateHp, int fixHp, BattleUnit unit)
    {
        if (unit.UnitData.Attr is not { } attr)
            return;
        long amount = (long)fixHp + (new FFactor(rateHp, 1000) * attr.GetMaxHp()).integer;
        attr.ChangeHp(amount, unit.GetEntityId(), new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
    }

    /// <summary>Shows a speech bubble above the NPCs that comment on the players' greed. The type selects the text.</summary>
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
