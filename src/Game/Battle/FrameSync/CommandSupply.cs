using Frameward.Game.Battle.Session;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>What commands can still give to the units of a battle. Each step adds a little.</summary>
/// <remarks>
/// A bound for each step alone would not do: buffs and scripts stay, and go on to cost time.
/// The server draws on a supply of its own: no player can use it up.
/// </remarks>
internal sealed class CommandSupply
{
    public const int Buff = 1;

    /// <summary>A script can do much more.</summary>
    public const int Script = 5;

    private int _ofPlayers = PeerBounds.MostSupply, _ofServer = PeerBounds.MostServerBuffs;

    public void Step()
    {
        _ofPlayers = Math.Min(_ofPlayers + PeerBounds.SupplyOfStep, PeerBounds.MostSupply);
        _ofServer = Math.Min(_ofServer + PeerBounds.ServerSupplyOfStep, PeerBounds.MostServerBuffs);
    }

    /// <summary>False when the players have not enough left, which is logged.</summary>
    public bool TryTake(int amount) => TryTake(ref _ofPlayers, amount, "The players'");

    /// <summary>False when the server has not enough left, which is logged.</summary>
    public bool TryTakeOfServer(int amount) => TryTake(ref _ofServer, amount, "The server's");

    private static bool TryTake(ref int left, int amount, string whose)
    {
        if (amount > left)
        {
            GameLog.LogError(whose + " commands give more buffs and scripts than any fight needs, so some are left out");
            return false;
        }
        left -= amount;
        return true;
    }
}
