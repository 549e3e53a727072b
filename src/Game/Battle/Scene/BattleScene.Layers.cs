namespace Frameward.Game.Battle.Scene;

// Rooms with two looks: each hero and monster lives in one of them and meets nobody of the other.
public partial class BattleScene
{
    private bool isActiveSenceLayerVisible;

    /// <summary>The room runs with its layers.</summary>
    public bool SenceLayerVisibleActive => isActiveSenceLayerVisible;

    /// <summary>Splits the heroes over the layers and gives them the buffs of theirs.</summary>
    public void AssignHeroToScene(List<BattleHero> heroes)
    {
    }

    public void ClearSceneVisibleBuffs()
    {
    }
}
