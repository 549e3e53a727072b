namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    /// <summary>Shows over the hero that its player has lost the connection.</summary>
    public void OfflineStatus(bool isOnline) => SetHudVisible(HUD_TYPE.Reconnect, !isOnline);
}
