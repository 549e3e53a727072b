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

    public void ApplyHeroToSceneLayer(BattleHero hero, LayerSceneTag newLayer, bool isCarrySummon) { } // UNBUILT

    /// <summary>The own player sees the heroes of its layer.</summary>
    public bool CheckHeroVisible(BattleHero hero) => !isActiveSenceLayerVisible || MainActor == null || hero.GetSceneTag() == MainActor.GetSceneTag();

    public void ClearSceneVisibleBuffs()
    {
    }

    /// <summary>The layer into which one of a monster's buffs puts it.</summary>
    public LayerSceneTag GetMonsterSceneTag(int[]? buffIds)
    {
        if (BattleHelper.IsContainBuffType(buffIds, m_SceneEntity.SceneVisibleBuffTypes))
            return LayerSceneTag.Layer1;
        return BattleHelper.IsContainBuffType(buffIds, m_SceneEntity.SubSceneVisibleBuffTypes) ? LayerSceneTag.Layer2 : LayerSceneTag.Layer0;
    }

    /// <summary>Whether this client's player sees a monster; one of the heroes' camp is seen where its master is.</summary>
    public bool CheckMonsterVisible(BattleMonster monster)
    {
        if (!isActiveSenceLayerVisible || MainActor is not { } own)
            return true;
        if (monster.Camp == UNIT_CAMP.Hero)
            return GetUnit<BattleHero>(monster.MasterId)?.GetSceneTag() == own.GetSceneTag();
        return monster.GetSceneTag() == LayerSceneTag.Layer0 || monster.GetSceneTag() == own.GetSceneTag();
    }
}
