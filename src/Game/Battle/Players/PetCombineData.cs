namespace Frameward.Game.Battle.Players;

/// <summary>A player's pets.</summary>
public partial class PetCombineData
{
    /// <summary>The one that walks with the hero; null when none is shown.</summary>
    public BattlePetInfo? battleShowPet;
}
