namespace Frameward.Game.Config.Tables.Levels;

public partial class GreedBubbleConfig
{
    public partial class GreedBubble
    {
    }
}

public partial class GreedBubblesConfig : ConfigContainer
{
}
