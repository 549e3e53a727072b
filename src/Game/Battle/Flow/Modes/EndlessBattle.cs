namespace Frameward.Game.Battle.Flow.Modes;

public partial class EndlessBattle : BaseBattle
{
    public int curGreedValue, maxGreedValue;

    public void DealsWithBuffs(BattleHero hero) { } // UNBUILT
    public void ResetTime() { } // UNBUILT
    public void SetClockPhaseTimeStatus(bool isPause) { } // UNBUILT
    public void ResetClockPhaseTime() { } // UNBUILT
    public int GetCurGreedWindingId(bool Ishalve) => 0; // UNBUILT
}
