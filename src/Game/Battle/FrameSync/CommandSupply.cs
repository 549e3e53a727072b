using Frameward.Game.Battle.Session;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>What commands can still give to the units of a battle. Each step adds a little.</summary>
/// <remarks>
/// A bound for each step alone would not do: buffs and scripts stay, and go on to cost time.
/// Each player draws on a supply of its own, and so does the server: none can use up what is another's.
/// </remarks>
internal sealed class CommandSupply
{
    public const int Buff = 1;

    /// <summary>A script can do much more.</summary>
    public const int Script = 5;

    private readonly int[] _ofPlayers = [.. Enumerable.Repeat(PeerBounds.MostSupply, PeerBounds.MostPlayers)];
    private int _ofServer = PeerBounds.MostServerBuffs;

    public void Step()
    {
        foreach (ref int left in _ofPlayers.AsSpan())
            left = Math.Min(left + PeerBounds.SupplyOfStep, PeerBounds.MostSupply);
        _ofServer = Math.Min(_ofServer + PeerBounds.ServerSupplyOfStep, PeerBounds.MostServerBuffs);
    }

    /// <summary>False when the player has not enough left, which is logged.</summary>
    public bool TryTake(int seat, int amount) => TryTake(ref _ofPlayers[(uint)seat % PeerBounds.MostPlayers], amount, "A player's");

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
