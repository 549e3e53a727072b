namespace Frameward.Game.Config.Tables.Levels;

/// <summary>What an NPC says when the farming phase begins or ends.</summary>
public sealed class GreedBubbleConfig
{
    public int id;
    public GreedBubble[]? greedBubbles;
    public int greedUse; // 2 = it begins, 3 = it ends
    [RefersTo(typeof(NPCConfig))] public int npcId;
    public int disappearTime;

    /// <summary>A text and its weight in the draw.</summary>
    public sealed class GreedBubble
    {
        [RefersTo(typeof(LanguageConfig))] public string? language;
        [Weight] public int weight;
    }
}

/// <summary>What NPCs say about greed.</summary>
public sealed class GreedBubblesConfig : ListTable<GreedBubbleConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["greedUse", "npcId"];

    /// <summary>The last row for an occasion and an NPC.</summary>
    public GreedBubbleConfig? GetTypeData(int greedUse, int npcId) =>
        m_Datas.FindLast(row => row.greedUse == greedUse && row.npcId == npcId) ?? Find(greedUse, npcId);

    /// <summary>
    /// Different texts drawn by weight, or null when the NPC has none. The draw is for show only and leaves the battle's random numbers alone.
    /// </summary>
    public List<string>? GetLangue(int greedUse, int npcId, int randomNum)
    {
        if (GetTypeData(greedUse, npcId) is not { } row)
            return null;
        var texts = new List<WeightedItem<string>>();
        foreach (var bubble in row.greedBubbles ?? [])
            texts.Add(new WeightedItem<string>(bubble.language ?? "", bubble.weight));
        return WeightedRandom.SelectRandom(texts, randomNum);
    }
}
