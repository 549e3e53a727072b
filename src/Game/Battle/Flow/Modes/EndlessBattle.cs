namespace Frameward.Game.Battle.Flow.Modes;

public partial class EndlessBattle : BaseBattle
{
    public int curGreedValue, maxGreedValue;

    /// <summary>The greed reward is that of the next step, and its items drop twice.</summary>
    public bool isGainBuff, isDoubleReward;

    public void DealsWithBuffs(BattleHero hero) { } // UNBUILT
    public void ResetTime() { } // UNBUILT
    public void SetClockPhaseTimeStatus(bool isPause) { } // UNBUILT
    public void ResetClockPhaseTime() { } // UNBUILT
    public int GetCurGreedWindingId(bool Ishalve) => 0; // UNBUILT
    public void SetEndlessFinish() { } // UNBUILT
    public bool IsEndlessFinish => false; // UNBUILT
    public void RefreshNpcBubbleTxt(int type) { } // UNBUILT
    public int GetBattlePhaseTime() => 0; // UNBUILT
    public bool GetClockPhaseTimeStatus() => false; // UNBUILT
    public int GetBattleStartPhaseTime() => 0; // UNBUILT
    public int GetPhaseTime() => 0; // UNBUILT
}
