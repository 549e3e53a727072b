namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A range of greed values, both ends included.</summary>
public sealed class GreedWindingConfig
{
    public int id;
    public int minGreed;
    public int maxGreed;
}

public partial class GreedWindingsConfig : ConfigContainer
{
}
