namespace Frameward.Game.Battle.Players;

/// <summary>The pets of a player and their bonuses for the hero.</summary>
public sealed class PetCombineData
{
    /// <summary>Attribute ids from the levels, equipment and awakenings of the pets.</summary>
    public readonly List<int> equipAttrList = [];

    // Random effects of awakenings and equipment suits
    public readonly List<int> wordEntiyList = [];
    public readonly List<int> suitRandList = [];

    public readonly List<BattlePetInfo> petList = [];

    /// <summary>The pet that follows the hero, or null.</summary>
    public BattlePetInfo? battleShowPet;

    public void AddAttributes(params ReadOnlySpan<int> ids)
    {
        foreach (int id in ids)
            if (id != 0)
                equipAttrList.Add(id);
    }
}
