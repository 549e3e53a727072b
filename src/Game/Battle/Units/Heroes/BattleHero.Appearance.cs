namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    /// <summary>The battle dress was looked at when the opening black screen had ended.</summary>
    public bool IsCheckedBattleFashion { get; private set; }

    /// <summary>Shows over the hero that its player has lost the connection.</summary>
    public void OfflineStatus(bool isOnline) => SetHudVisible(HUD_TYPE.Reconnect, !isOnline);
}
