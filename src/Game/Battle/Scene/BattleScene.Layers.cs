using System.Runtime.InteropServices;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Game.Battle.Scene;

// Rooms with two looks: each hero and monster lives in one of them and meets nobody of the other.
public partial class BattleScene
{
    /// <summary>Two heroes of this job never share a layer.</summary>
    private const int SeparatedJobId = 8021;

    /// <summary>The heroes of each layer, and the monsters that they have taken along.</summary>
    private readonly OrderedMap<LayerSceneTag, List<int>> sceneLayerActiveEntityIds = new() { { LayerSceneTag.Layer1, [] }, { LayerSceneTag.Layer2, [] } };

    private bool isActiveSenceLayerVisible;

    /// <summary>The room runs with its layers.</summary>
    public bool SenceLayerVisibleActive => isActiveSenceLayerVisible;

    private bool HasLayers => !string.IsNullOrEmpty(Room.SceneData.SceneVisibleType) && !string.IsNullOrEmpty(Room.SceneData.SubSceneVisibleType);

    /// <summary>Splits the heroes over the layers and gives them the buffs of theirs.</summary>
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
        // A copy: a buff's script may move its bearer to the other layer.
        if (sceneLayerActiveEntityIds.TryGetValue(sceneTag, out var entityIds))
            foreach (int id in entityIds.ToArray())
                AddSceneActiveBuffToHero(sceneTag, id);
    }

    public void AddSceneActiveBuffToHero(LayerSceneTag sceneLayer, int heroEntityId)
    {
        if (GetUnit<BattleActor>(heroEntityId) is not { } actor || GetLayerBuffs(sceneLayer) is not { } buffs)
            return;
        foreach (int buffId in buffs)
            BuffControl.TryAddBuff(buffId, 0, 0, actor, actor, false, null);
    }

    public void RemoveActorSceneActiveBuff(int heroEntityId)
    {
        if (GetUnit<BattleActor>(heroEntityId) is { } actor)
            actor.BuffController.RemoveBuffWithIds(CollectionsMarshal.AsSpan(GetLayerBuffs(actor.GetSceneTag())));
    }

    public void ClearSceneVisibleBuffs()
    {
        foreach (var (_, entityIds) in sceneLayerActiveEntityIds)
            foreach (int id in entityIds.ToArray())
                if (GetUnit<BattleHero>(id) != null)
                    RemoveActorSceneActiveBuff(id);
        sceneLayerActiveEntityIds.Clear();
    }

    /// <summary>Exchanges an actor's layer and the buffs that go with it.</summary>
    public void ChangeHeroSceneLayer(int heroEntityId, LayerSceneTag newLayer)
    {
        if (GetUnit<BattleActor>(heroEntityId) is not { } actor)
            return;
        RemoveActorSceneActiveBuff(heroEntityId);
        if (sceneLayerActiveEntityIds.TryGetValue(actor.GetSceneTag(), out var entityIds))
            entityIds.Remove(heroEntityId);
        GetOrAddLayerMembers(newLayer).Add(heroEntityId);
        AddSceneActiveBuffToHero(newLayer, heroEntityId);
        actor.BattleUnitSceneTagData.tag = newLayer;
    }

    /// <summary>Moves an actor to a layer, with its monsters if asked, and shows what the player sees then.</summary>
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
        if (actor == MainActor)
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
        else if (!isActiveSenceLayerVisible && HasLayers)
        {
            isActiveSenceLayerVisible = true;
            sceneLayerActiveEntityIds.Clear();
            sceneLayerActiveEntityIds.Add(LayerSceneTag.Layer1, []);
            sceneLayerActiveEntityIds.Add(LayerSceneTag.Layer2, []);
        }
    }

    /// <summary>Switches the layers and leaves members, buffs and looks as they are.</summary>
    public void ActiveSceneVisible(bool active)
    {
        if (HasLayers)
            isActiveSenceLayerVisible = active;
    }

    /// <summary>Whether this client's player sees what happens at a unit: only what is in the layer of his own hero.</summary>
    public bool IsInSight(BattleUnit unit) =>
        !isActiveSenceLayerVisible || MainActor is not { } mainActor || BattleHelper.IsInSameLayer(unit.GetSceneTag(), mainActor.GetSceneTag());

    public void ApplySceneDisplayLayer(LayerSceneTag tag) => m_SceneEntity.SetSceneVisible(tag);

    /// <summary>The own player sees the heroes of its layer.</summary>
    public bool CheckHeroVisible(BattleHero hero) => !isActiveSenceLayerVisible || MainActor == null || hero.GetSceneTag() == MainActor.GetSceneTag();

    /// <summary>Whether this client's player sees a monster; one of the heroes' camp is seen where its master is.</summary>
    public bool CheckMonsterVisible(BattleMonster monster)
    {
        if (!isActiveSenceLayerVisible || MainActor is not { } mainActor)
            return true;
        if (monster.Camp == UNIT_CAMP.Hero)
            return GetUnit<BattleHero>(monster.MasterId)?.GetSceneTag() == mainActor.GetSceneTag();
        return monster.GetSceneTag() == LayerSceneTag.Layer0 || monster.GetSceneTag() == mainActor.GetSceneTag();
    }

    /// <summary>The layer into which one of a monster's buffs puts it.</summary>
    public LayerSceneTag GetMonsterSceneTag(int[]? buffIds)
    {
        if (BattleHelper.IsContainBuffType(buffIds, m_SceneEntity.SceneVisibleBuffTypes))
            return LayerSceneTag.Layer1;
        return BattleHelper.IsContainBuffType(buffIds, m_SceneEntity.SubSceneVisibleBuffTypes) ? LayerSceneTag.Layer2 : LayerSceneTag.Layer0;
    }

    /// <summary>A hero takes the layer that is still empty, or that the first of the separated job has not taken; else the lot decides.</summary>
    private void AssignRandomLayers(List<BattleHero> heroes)
    {
        bool isFirstLayerUsed = false, isSecondLayerUsed = false;
        bool? isSeparatedJobInSecondLayer = null;
        foreach (var hero in heroes)
        {
            bool isSecondLayer;
            if (hero.UnitData.JobConfigData?.id != SeparatedJobId)
                isSecondLayer = isFirstLayerUsed == isSecondLayerUsed ? Draw() : isFirstLayerUsed;
            else if (isSeparatedJobInSecondLayer is { } isSecondTaken)
                isSecondLayer = !isSecondTaken;
            else
                isSeparatedJobInSecondLayer = isSecondLayer = Draw();

            isFirstLayerUsed |= !isSecondLayer;
            isSecondLayerUsed |= isSecondLayer;
            hero.BattleUnitSceneTagData.tag = isSecondLayer ? LayerSceneTag.Layer2 : LayerSceneTag.Layer1;
            GetOrAddLayerMembers(hero.GetSceneTag()).Add(hero.EntityIndex);
        }

        static bool Draw() => BattleRandom.Random(100) > 49;
    }

    private List<int> GetOrAddLayerMembers(LayerSceneTag layer)
    {
        if (!sceneLayerActiveEntityIds.TryGetValue(layer, out var entityIds))
            sceneLayerActiveEntityIds[layer] = entityIds = [];
        return entityIds;
    }

    private List<int>? GetLayerBuffs(LayerSceneTag layer) => layer switch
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
    }
}
