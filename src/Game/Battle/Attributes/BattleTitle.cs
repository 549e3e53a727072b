namespace Frameward.Game.Battle.Attributes;

/// <summary>The title that an actor wears.</summary>
public partial class BattleTitle : IDispose
{
    public void Dispose()
    {
    }
}
