namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle : BaseBattle
{
    public void OnPlayerLeave3v3(BattlePlayer player) { }

    public IReadOnlyList<HeldItem>? GetMainActiorSkillCostItems() => null; // UNBUILT

    /// <summary>No hero gains or loses HP.</summary>
    public bool m_IsLockHeroHP;

    public BattleHero? GetOwnSideInBattle() => null; // UNBUILT
    public bool GetSelfInBattle() => false; // UNBUILT
    public List<BattlePlayerUiInfo> GetOtherHeroUIInfo() => []; // UNBUILT

    public partial class PlayerBattleResult
    {
    }
}
