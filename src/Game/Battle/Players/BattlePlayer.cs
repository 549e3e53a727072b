namespace Frameward.Game.Battle.Players;

/// <summary>One seat of a battle: a player and, once it is created, its hero.</summary>
public partial class BattlePlayer
{
    public PlayerData? Data;
    public BattleHero? Hero;

    /// <summary>The local player.</summary>
    public bool IsMain;

    public void Dispose()
    {
        Data = null;
        Hero = null;
        IsMain = false;
    }
}
