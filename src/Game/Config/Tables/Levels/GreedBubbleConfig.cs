namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The lines that an NPC says after the players decide to continue or leave an endless level.</summary>
public sealed class GreedBubbleConfig
{
    public int id;
    public GreedBubble[]? greedBubbles;
    public int greedUse; // 2 = after the decision to continue, 3 = after the decision to leave
    [RefersTo(typeof(NPCConfig))] public int npcId;
    public int disappearTime;

    /// <summary>A text and its random weight.</summary>
    public sealed class GreedBubble
    {
        [RefersTo(typeof(LanguageConfig))] public string? language;
        [RandomWeight] public int weight;
    }
}

/// <summary>The speech bubble lines of the NPCs in endless levels.</summary>
public sealed class GreedBubblesConfig : MultiKeyTable<GreedBubbleConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["greedUse", "npcId"];

    /// <summary>Returns the lines that an NPC says when the players decide to continue (greedUse 2) or to leave (greedUse 3).</summary>
    public GreedBubbleConfig? GetTypeData(int greedUse, int npcId) =>
        m_Datas.FindLast(row => row.greedUse == greedUse && row.npcId == npcId) ?? Find(greedUse, npcId);

    /// <summary>
    /// Returns the localization keys of <paramref name="randomNum"/> distinct lines of dialogue, chosen by weighted random selection, or null if the NPC has
    /// fewer lines.
    /// </summary>
    public List<string>? GetLangue(int greedUse, int npcId, int randomNum)
    {
        if (GetTypeData(greedUse, npcId) is not { } row)
            return null;
        var texts = new List<WeightedItem<string>>();
        foreach (var bubble in row.greedBubbles ?? [])
            texts.Add(new WeightedItem<string>(bubble.language ?? "", bubble.weight));
        return texts.Count < randomNum ? null : WeightedRandom.SelectRandom(texts, randomNum);
    }
}
