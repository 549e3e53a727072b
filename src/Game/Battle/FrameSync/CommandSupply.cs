namespace Frameward.Game.Battle.FrameSync;

/// <summary>What the commands of a battle can still give to its units. Each step adds a little.</summary>
/// <remarks>A bound for each step alone would not do: buffs and scripts stay, and go on to cost time.</remarks>
internal sealed class CommandSupply
{
    public const int Buff = 1;

    /// <summary>A script can do much more.</summary>
    public const int Script = 5;

    private int _left = PeerBounds.MostSupply;

    public void Step() => _left = Math.Min(_left + PeerBounds.SupplyOfStep, PeerBounds.MostSupply);

    /// <summary>False when there is not enough left, which is logged.</summary>
    public bool TryTake(int amount)
    {
        if (amount > _left)
        {
            GameLog.LogError("Commands give more buffs and scripts than any fight needs, so some are left out");
            return false;
        }
        _left -= amount;
        return true;
    }
}
