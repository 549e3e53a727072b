namespace Frameward.Game.Config.Tables.Levels;

/// <summary>What an NPC says when the farming phase begins or ends.</summary>
public sealed class GreedBubbleConfig
{
    public int id;
    public GreedBubble[]? greedBubbles;
    public int greedUse; // 2 = it begins, 3 = it ends
    public int npcId;
    public int disappearTime;

    /// <summary>A text and its weight in the draw.</summary>
    public sealed class GreedBubble
    {
        public string? language; // language key
        public int weight;
    }
}

public partial class GreedBubblesConfig : ConfigContainer
{
}
