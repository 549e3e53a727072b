namespace Frameward.Game.Battle.Flow.Modes;

public partial class EndlessBattle : BaseBattle
{
    /// <summary>Looks after the buffs that a hero carries from floor to floor.</summary>
    public void DealsWithBuffs(BattleHero hero) { } // UNBUILT
}
