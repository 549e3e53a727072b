namespace Frameward.Game.Battle.Players;

/// <summary>A player's pets, and what they add to its hero.</summary>
public sealed class PetCombineData
{
    /// <summary>Attributes of the pets' levels, equipment and awakenings.</summary>
    public readonly List<int> equipAttrList = [];

    // Random effects of awakenings and of suits
    public readonly List<int> wordEntiyList = [];
    public readonly List<int> suitRandList = [];

    public readonly List<BattlePetInfo> petList = [];

    /// <summary>The one that walks with the hero; null when none is shown.</summary>
    public BattlePetInfo? battleShowPet;

    public void AddAttributes(params ReadOnlySpan<int> ids)
    {
        foreach (int id in ids)
            if (id != 0)
                equipAttrList.Add(id);
    }
}
