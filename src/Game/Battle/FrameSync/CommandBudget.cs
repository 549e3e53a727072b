using Frameward.Game.Battle.Session;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>What commands can still give to the units of a battle. Each step adds a little.</summary>
/// <remarks>
/// A bound for each step alone would not do: buffs and scripts stay, and go on to cost time.
/// The server draws on a supply of its own: no player can use it up.
/// </remarks>
internal sealed class CommandBudget
{
    public const int BuffCost = 1;

    /// <summary>A script can do much more.</summary>
    public const int ScriptCost = 5;

    private int _playerBudget = PeerLimits.MaxPlayerCommandBudget, _serverBudget = PeerLimits.MaxServerBuffs;

    public void Refill()
    {
        _playerBudget = Math.Min(_playerBudget + PeerLimits.PlayerBudgetPerStep, PeerLimits.MaxPlayerCommandBudget);
        _serverBudget = Math.Min(_serverBudget + PeerLimits.ServerBudgetPerStep, PeerLimits.MaxServerBuffs);
    }

    /// <summary>False when the players have not enough left, which is logged.</summary>
    public bool TrySpend(int amount) => TrySpend(ref _playerBudget, amount, "The players'");

    /// <summary>False when the server has not enough left, which is logged.</summary>
    public bool TrySpendForServer(int amount) => TrySpend(ref _serverBudget, amount, "The server's");

    private static bool TrySpend(ref int remaining, int amount, string senderText)
    {
        if (amount > remaining)
        {
            GameLog.LogError(senderText + " commands give more buffs and scripts than any fight needs, so some are left out");
            return false;
        }
        remaining -= amount;
        return true;
    }
}
