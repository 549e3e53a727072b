namespace Frameward.Game.Battle.Players;

/// <summary>A player's pets and the bonuses that they give the hero.</summary>
public sealed class PetCombineData
{
    /// <summary>Ids of the attribute bonuses from pet levels, pet equipment and the awakening levels of that equipment.</summary>
    public readonly List<int> equipAttrList = [];

    /// <summary>Ids of bonus effects from the awakening levels of pet equipment.</summary>
    public readonly List<int> wordEntiyList = [];

    /// <summary>Ids of bonus effects from pet equipment sets.</summary>
    public readonly List<int> suitRandList = [];

    public readonly List<BattlePetInfo> petList = [];

    /// <summary>The pet that follows the hero, or null.</summary>
    public BattlePetInfo? battleShowPet;

    public void AddAttributeIds(params ReadOnlySpan<int> ids)
    {
        foreach (int id in ids)
            if (id != 0)
                equipAttrList.Add(id);
    }
}
