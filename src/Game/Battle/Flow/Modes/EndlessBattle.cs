using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A battle that consists of consecutive phases, each with a time limit.</summary>
/// <remarks>The reward depends on the greed value, a score calculated by scripts.</remarks>
public class EndlessBattle : BaseBattle
{
    internal const string ConfirmNextStepsViewName = "ConfirmNextStepsView";

    /// <summary>The current greed value, and the upper limit of the current reward tier. maxGreedValue is never read.</summary>
    public int curGreedValue, maxGreedValue;

    /// <summary>Whether the reward is upgraded by one tier, and whether some reward items are dropped twice.</summary>
    public bool isGainBuff, isDoubleReward;

    /// <summary>The time limit of a phase in ms. 0 or less means no limit.</summary>
    private int _mBattleStartPhaseTimeInit;

    /// <summary>The elapsed time of the current phase in ms.</summary>
    private int _mBattleStartPhaseTime;

    private int m_BattlePhaseTime;
    private bool isAddPhaseTime;

    /// <summary>Whether the choice to continue or leave has been made. One player's choice applies to all players.</summary>
    private bool _isPromptAnswered;

    /// <summary>The effects that certain buffs have at the start of each phase, including the first.</summary>
    private enum PhaseChangeEffect
    {
        ClearCooldowns = 1,
        Heal = 2,
        MoreTime = 3,
        DoubleReward = 4,
        BetterReward = 5,
    }

    /// <summary>The time elapsed in the current phase, in ms. Scripts can read it, but it does not affect the time limit.</summary>
    public int BPhaseTime { get; set; }

    /// <summary>Whether BPhaseTime and the phase time limit are paused.</summary>
    public bool PauseBPhaseTime { get; set; }

    /// <inheritdoc/>
    protected override bool IsBetweenRounds => base.IsBetweenRounds || GetBattleScene()?.Room.SceneData.currentPhase is { IsCleared: true };

    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>Called when the players leave with the reward. The battle is won, even if it continues for a few seconds.</summary>
    public void SetEndlessFinish() => DecideOutcome(BATTLE_FINISHTYPE.Win);

    /// <summary>Returns the time limit of a phase in whole seconds.</summary>
    public int GetPhaseTime() => _mBattleStartPhaseTimeInit / 1000;

    public int GetBattlePhaseTime() => BPhaseTime - m_BattlePhaseTime;
    public int GetBattleStartPhaseTime() => _mBattleStartPhaseTime;
    public void ResetTime() => _mBattleStartPhaseTime = 0;
    public void ResetClockPhaseTime() => BPhaseTime = 0;
    public void SetClockPhaseTimeStatus(bool isPause) => PauseBPhaseTime = isPause;
    public bool GetClockPhaseTimeStatus() => PauseBPhaseTime;

    /// <summary>Identifies the current continue-or-leave prompt, so that late responses to earlier prompts can be ignored.</summary>
    internal int ContinueOrLeavePromptId { get; private set; }

    /// <summary>Pauses the clocks until a player has chosen to continue or leave.</summary>
    internal void PauseForContinueOrLeaveChoice()
    {
        ContinueOrLeavePromptId++;
        (PauseBPhaseTime, _isPromptAnswered) = (true, false);
    }

    /// <summary>Accepts the first response to the current continue-or-leave prompt and closes the prompt. Returns false for late responses.</summary>
    /// <remarks>Before the first prompt, every response is accepted.</remarks>
    /// <param name="promptId">The id of the prompt that the response belongs to, or null in old replays.</param>
    internal bool TryAcceptPromptResponse(int? promptId)
    {
        if (_isPromptAnswered || promptId != null && promptId != ContinueOrLeavePromptId)
            return false;
        _isPromptAnswered = ContinueOrLeavePromptId > 0;
        GameLuaBridge.HideView(ConfirmNextStepsViewName);
        return true;
    }

    public int GetCurGreedValue() => curGreedValue;
    public void SetCurGreedValue(int value) => curGreedValue = value;
    public void SetMaxGreedValue(int value) => maxGreedValue = value;
    public bool GetGainBuff() => isGainBuff;
    public void SetGainBuff(bool value) => isGainBuff = value;
    public bool GetDoubleReward() => isDoubleReward;
    public void SetDoubleReward(bool value) => isDoubleReward = value;

    /// <summary>Returns the reward level for the current greed value, or 0 if the value is too low for a reward.</summary>
    /// <param name="Ishalve">Whether to use only half of the greed value.</param>
    public int GetCurGreedWindingId(bool Ishalve) =>
        DataManager.GetContainer<GreedWindingsConfig>().GetData(Ishalve ? curGreedValue / 2 : curGreedValue)?.id ?? 0;

    /// <summary>Extends the time limit of each phase by the given time in ms. Works only once per battle.</summary>
    public void AddPhaseTime(int time)
    {
        if (isAddPhaseTime)
            return;
        isAddPhaseTime = true;
        _mBattleStartPhaseTimeInit += time;
    }

    /// <summary>
    /// Applies the hero's buffs that take effect at the start of a phase. Called when the hero spawns and when the players continue to the next phase.
    /// </summary>
    public void DealsWithBuffs(BattleHero hero)
    {
        foreach (var interval in GlobalConfig.greedIntervalTime1s ?? [])
            if (hero.BuffController.IsExitIdBuff(interval.buffId))
                ApplyPhaseChangeEffect(hero, (PhaseChangeEffect)interval.type, interval.value);
    }

    /// <summary>Heals a unit.</summary>
    /// <param name="rateHp">The HP to restore, in thousandths of the unit's maximum HP.</param>
    /// <param name="fixHp">The flat amount of HP to restore.</param>
    public static void AddHp(int rateHp, int fixHp, BattleUnit unit)
    {
        if (unit.UnitData.Attr is not { } attr)
            return;
        long amount = (long)fixHp + (new FFactor(rateHp, 1000) * attr.GetMaxHp()).integer;
        attr.ChangeHp(amount, unit.GetEntityId(), new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
    }

    /// <summary>Returns whether the players have already chosen the given buff as a gift. Dead heroes get the buff when they are revived.</summary>
    public bool IsGiftChosen(int buffId) => GetBattleLevel()?.HeroLevelBuffList.Contains(buffId) == true;

    /// <summary>Gives a gift to all living heroes, and to other heroes when they are revived.</summary>
    internal void GrantGift(int buffId, BattleScene scene)
    {
        if (!IsGiftChosen(buffId))
            GetBattleLevel()?.HeroLevelBuffList.Add(buffId);
        foreach (var hero in scene.GetAllHeros().FindAll(static hero => hero.IsAlive()))
            BuffControl.TryAddBuff(buffId, 0, 0, hero, hero, false, null);
    }

    /// <summary>Returns whether players can choose the given buff as a gift when they continue to the next phase.</summary>
    internal static bool IsGift(int buffId) => GlobalConfig.greedIntervalTime1s?.Any(interval => interval.buffId == buffId) == true;

    /// <summary>Makes the NPCs comment on the players' decision. <c>type</c> is 2 if the players continue, or 3 if they leave.</summary>
    public void RefreshNpcBubbleTxt(int type)
    {
        foreach (var npc in GetBattleScene()?.GetAllNpc() ?? [])
            if (npc.NpcData.config is { functionType: (int)NPCFuncType.GreedCorridorGrimReaper } npcConfig
                && DataManager.GetContainer<GreedBubblesConfig>().GetLangue(type, npcConfig.id, 1) is [var text, ..])
                npc.RefreshNpcBubbleTxt(text);
    }

    /// <summary>Returns null, because endless battles have a time limit for each phase, but none for the whole level.</summary>
    public override int? GetRemainingTimeMs() => null;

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

    private void ApplyPhaseChangeEffect(BattleHero hero, PhaseChangeEffect effect, int value)
    {
        switch (effect)
        {
            case PhaseChangeEffect.ClearCooldowns:
                hero.ForceClearAllSkillCD();
                break;
            case PhaseChangeEffect.Heal:
                AddHp(value, 0, hero);
                break;
            case PhaseChangeEffect.MoreTime:
                AddPhaseTime(value);
                break;
            case PhaseChangeEffect.DoubleReward:
                isDoubleReward = true;
                break;
            case PhaseChangeEffect.BetterReward:
                isGainBuff = true;
                break;
        }
    }

    /// <summary>Ends the battle in defeat, with half the greed reward.</summary>
    internal override void LoseBattle() => BattleManager.Instance.SendFailure();

    // Monsters without HP do not count, even if they are still falling or their bodies are still in the room.
    private void FailIfMonstersRemain()
    {
        if (m_IsBattleTimeOver || Outcome != null || GetBattleScene() is not { } scene || scene.AreAllEnemiesDefeated())
            return;
        m_IsBattleTimeOver = true;
        scene.ShowGreedDrop(GetCurGreedWindingId(false));
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }
}
