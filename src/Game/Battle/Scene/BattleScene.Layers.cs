using System.Runtime.InteropServices;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Scene;

// Manages the two scene layers that some rooms have. Heroes and monsters in different layers cannot see or attack each other.
public partial class BattleScene
{
    /// <summary>The id of a character class (job). Two heroes of this class are always assigned to different layers.</summary>
    private const int JobIdOfHeroesInSeparateLayers = 8021;

    /// <summary>The entity ids of the heroes in each layer, and of the summons that followed them there.</summary>
    private readonly OrderedMap<LayerSceneTag, List<int>> sceneLayerActiveEntityIds = new() { { LayerSceneTag.Layer1, [] }, { LayerSceneTag.Layer2, [] } };

    private bool isActiveSenceLayerVisible;

    /// <summary>Whether the scene layers are active.</summary>
    public bool SenceLayerVisibleActive => isActiveSenceLayerVisible;

    private bool HasSceneLayers => !string.IsNullOrEmpty(Room.SceneData.SceneVisibleType) && !string.IsNullOrEmpty(Room.SceneData.SubSceneVisibleType);

    /// <summary>Assigns each hero to a scene layer and adds the buffs of that layer.</summary>
    public void AssignHeroToScene(List<BattleHero> heroes)
    {
        AssignRandomLayers(heroes);
        AssignSceneActiveBuff();
    }

    public void AssignSceneActiveBuff()
    {
        if (!isActiveSenceLayerVisible)
            return;
        AddSceneActiveBuffToHeros(LayerSceneTag.Layer1);
        AddSceneActiveBuffToHeros(LayerSceneTag.Layer2);
    }

    public void AddSceneActiveBuffToHeros(LayerSceneTag sceneTag)
    {
        if (sceneLayerActiveEntityIds.TryGetValue(sceneTag, out var entityIds))
            // Iterate over a copy, because the scripts of the added buffs can change the list.
            foreach (int id in entityIds.ToArray())
                AddSceneActiveBuffToHero(sceneTag, id);
    }

    public void AddSceneActiveBuffToHero(LayerSceneTag sceneLayer, int heroEntityId)
    {
        if (GetUnit<BattleActor>(heroEntityId) is not { } actor || GetLayerBuffIds(sceneLayer) is not { } buffs)
            return;
        foreach (int buffId in buffs)
            BuffControl.TryAddBuff(buffId, 0, 0, actor, actor, false, null);
    }

    public void RemoveActorSceneActiveBuff(int heroEntityId)
    {
        if (GetUnit<BattleActor>(heroEntityId) is { } actor)
            actor.BuffController.RemoveBuffWithIds(CollectionsMarshal.AsSpan(GetLayerBuffIds(actor.GetSceneTag())));
    }

    public void ClearSceneVisibleBuffs()
    {
        foreach (var (_, entityIds) in sceneLayerActiveEntityIds)
            foreach (int id in entityIds.ToArray())
                RemoveActorSceneActiveBuff(id);
        sceneLayerActiveEntityIds.Clear();
    }

    /// <summary>Moves an actor to another layer, and replaces the buffs of the old layer with those of the new one.</summary>
    public void ChangeHeroSceneLayer(int heroEntityId, LayerSceneTag newLayer)
    {
        if (GetUnit<BattleActor>(heroEntityId) is not { } actor)
            return;
        RemoveActorSceneActiveBuff(heroEntityId);
        if (sceneLayerActiveEntityIds.TryGetValue(actor.GetSceneTag(), out var entityIds))
            entityIds.Remove(heroEntityId);
        GetOrAddLayerEntityIds(newLayer).Add(heroEntityId);
        AddSceneActiveBuffToHero(newLayer, heroEntityId);
        actor.BattleUnitSceneTagData.tag = newLayer;
    }

    /// <summary>Moves an actor, and optionally its summons, to another layer, and updates their visibility.</summary>
    public void ApplyHeroToSceneLayer(BattleActor actor, LayerSceneTag newLayer, bool isCarrySummon)
    {
        if (!isActiveSenceLayerVisible)
            return;
        ChangeHeroSceneLayer(actor.EntityIndex, newLayer);
        for (int i = 0; isCarrySummon && i < m_Monsters.Count; i++)
        {
            var monster = m_Monsters[i];
            if (monster.MasterId != actor.EntityIndex || monster == actor)
                continue;
            ChangeHeroSceneLayer(monster.EntityIndex, newLayer);
            monster.CheckVisibleInScene();
        }
        if (actor == ViewedHero)
            ApplyLayerVisibility(newLayer);
        else
            actor.CheckVisibleInScene();
    }

    public void SetSceneVisibleState(bool isActive)
    {
        if (!isActive)
        {
            isActiveSenceLayerVisible = false;
            ClearSceneVisibleBuffs();
            ApplyLayerVisibility(LayerSceneTag.Layer0);
        }
        else if (!isActiveSenceLayerVisible && HasSceneLayers)
        {
            isActiveSenceLayerVisible = true;
            sceneLayerActiveEntityIds.Clear();
            sceneLayerActiveEntityIds.Add(LayerSceneTag.Layer1, []);
            sceneLayerActiveEntityIds.Add(LayerSceneTag.Layer2, []);
        }
    }

    /// <summary>Enables or disables the scene layers, but does not update the visibility of units.</summary>
    public void ActiveSceneVisible(bool active)
    {
        if (HasSceneLayers)
            isActiveSenceLayerVisible = active;
    }

    /// <summary>
    /// The hero whose scene layer is shown and heard: the local player's hero while it is alive, otherwise the hero that the camera follows. For spectators, it
    /// is always the hero that the camera follows. Only use it for display purposes, because it differs between clients.
    /// </summary>
    public BattleHero? ViewedHero =>
        MainActor?.IsAlive() == true && !BattleManager.Instance.IsSpectating ? MainActor : BattleView.Followed as BattleHero ?? MainActor;

    /// <summary>Returns whether the unit is in a layer that the local player can see. Always true if the scene layers are not active.</summary>
    public bool IsInVisibleLayer(BattleUnit unit) =>
        !isActiveSenceLayerVisible || ViewedHero is not { } viewedHero || BattleHelper.IsInSameLayer(unit.GetSceneTag(), viewedHero.GetSceneTag());

    /// <summary>Returns whether living enemies remain, but none of them in a layer that the local player can see.</summary>
    public bool AreEnemiesOnlyInHiddenLayer() => !IsMonsterCleanRightNow()
        && !m_Monsters.Exists(monster => monster.IsAlive() && monster.IsEnemy(FirstPlayerCamp) && !monster.IsIgnoreMonsterClean && IsInVisibleLayer(monster));

    /// <summary>Shows the layer of <see cref="ViewedHero"/>. Does nothing if the scene layers are not active.</summary>
    internal void ShowLayerOfViewedHero()
    {
        if (isActiveSenceLayerVisible && ViewedHero is { } viewedHero)
            ApplyLayerVisibility(viewedHero.GetSceneTag());
    }

    public void ApplySceneDisplayLayer(LayerSceneTag tag) => m_SceneEntity.SetSceneVisible(tag);

    /// <summary>Returns whether the hero is in the same layer as <see cref="ViewedHero"/>. Always true if the scene layers are not active.</summary>
    public bool CheckHeroVisible(BattleHero hero) =>
        !isActiveSenceLayerVisible || ViewedHero is not { } viewedHero || hero.GetSceneTag() == viewedHero.GetSceneTag();

    /// <summary>
    /// Returns whether the monster is in a layer that the local player can see. Summons on the heroes' team count as being in the layer of the hero that owns
    /// them, and are hidden after this hero has left.
    /// </summary>
    public bool CheckMonsterVisible(BattleMonster monster) =>
        !isActiveSenceLayerVisible || ViewedHero == null
        || (monster.Camp == UNIT_CAMP.Hero && monster.HasMaster() ? FindOwnerHero(monster) is { } owner && CheckHeroVisible(owner) : IsInVisibleLayer(monster));

    /// <summary>Returns the scene layer of a monster with the given buffs. Some buff types assign the monster to a specific layer.</summary>
    public LayerSceneTag GetMonsterSceneTag(int[]? buffIds)
    {
        if (BattleHelper.IsContainBuffType(buffIds, m_SceneEntity.SceneVisibleBuffTypes))
            return LayerSceneTag.Layer1;
        return BattleHelper.IsContainBuffType(buffIds, m_SceneEntity.SubSceneVisibleBuffTypes) ? LayerSceneTag.Layer2 : LayerSceneTag.Layer0;
    }

    /// <summary>Assigns each hero to a random scene layer, preferring empty layers.</summary>
    private void AssignRandomLayers(List<BattleHero> heroes)
    {
        bool isFirstLayerUsed = false, isSecondLayerUsed = false;
        bool? isSeparatedJobInSecondLayer = null;
        foreach (var hero in heroes)
        {
            bool isSecondLayer;
            if (hero.UnitData.JobConfigData?.id != JobIdOfHeroesInSeparateLayers)
                isSecondLayer = isFirstLayerUsed == isSecondLayerUsed ? FlipCoin() : isFirstLayerUsed;
            else if (isSeparatedJobInSecondLayer is { } isSecondTaken)
                isSecondLayer = !isSecondTaken;
            else
                isSeparatedJobInSecondLayer = isSecondLayer = FlipCoin();

            isFirstLayerUsed |= !isSecondLayer;
            isSecondLayerUsed |= isSecondLayer;
            hero.BattleUnitSceneTagData.tag = isSecondLayer ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1;
            GetOrAddLayerEntityIds(hero.GetSceneTag()).Add(hero.EntityIndex);
        }

        static bool FlipCoin() => BattleRandom.Random(100) > 49;
    }

    private List<int> GetOrAddLayerEntityIds(LayerSceneTag layer)
    {
        if (!sceneLayerActiveEntityIds.TryGetValue(layer, out var entityIds))
            sceneLayerActiveEntityIds[layer] = entityIds = [];
        return entityIds;
    }

    private List<int>? GetLayerBuffIds(LayerSceneTag layer) => layer switch
    {
        LayerSceneTag.Layer1 => Room.SceneData.SceneVisibleAddBuffs,
        LayerSceneTag.Layer2 => Room.SceneData.SubSceneVisibleAddBuffs,
        _ => null,
    };

    private void ApplyLayerVisibility(LayerSceneTag layer)
    {
        ApplySceneDisplayLayer(layer);
        foreach (var hero in m_Heros)
            hero.CheckVisibleInScene();
        foreach (var monster in m_Monsters)
            monster.CheckVisibleInScene();
        foreach (var region in m_Regions)
            region.ApplyLayerVisibility();
    }
}
