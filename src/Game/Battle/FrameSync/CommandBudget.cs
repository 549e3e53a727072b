using Frameward.Game.Battle.Session;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>Limits the rate at which commands can add buffs and scripts to units.</summary>
/// <remarks>
/// Players and the server have separate budgets, so that players cannot block commands from the server. The budget of the players is only used in battles with
/// several human players, because it protects them from forged commands of each other.
/// </remarks>
internal sealed class CommandBudget
{
    /// <summary>The budget cost of adding a buff. If a player's command adds a buff that runs scripts, it costs ScriptCost instead.</summary>
    public const int BuffCost = 1;

    /// <summary>The budget cost of adding a script. Scripts cost more than buffs, because they can do much more.</summary>
    public const int ScriptCost = 5;

    private int _sharedPlayerBudget = BattleLimits.MaxSharedPlayerBudget, _serverBudget = BattleLimits.MaxBuffsPerServerCommand;

    public void Refill()
    {
        _sharedPlayerBudget = Math.Min(_sharedPlayerBudget + BattleLimits.SharedPlayerBudgetRefillPerStep, BattleLimits.MaxSharedPlayerBudget);
        _serverBudget = Math.Min(_serverBudget + BattleLimits.ServerCommandBudgetRefillPerStep, BattleLimits.MaxBuffsPerServerCommand);
    }

    /// <summary>Spends part of the command budget that all players share. If not enough is left, logs an error and returns false.</summary>
    public bool TrySpendSharedPlayerBudget(int amount) => TrySpend(ref _sharedPlayerBudget, amount, "The players'");

    /// <summary>Spends part of the server's budget. If not enough is left, logs an error and returns false.</summary>
    public bool TrySpendServerBudget(int amount) => TrySpend(ref _serverBudget, amount, "The server's");

    private static bool TrySpend(ref int remaining, int amount, string senderText)
    {
        if (amount > remaining)
        {
            GameLog.LogError(senderText + " commands add too many buffs and scripts, so some of them are ignored");
            return false;
        }
        remaining -= amount;
        return true;
    }
}
