using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using PreloadLists = System.Collections.Generic.Dictionary<Frameward.Game.Config.Kinds.PRELOAD_RES_TYPE, System.Collections.Generic.List<string>>;

namespace Frameward.Game.Battle.Flow.Modes;

// Preloads the resources of the battle to avoid loading them during the fight.
public partial class BaseBattle
{
    private readonly List<string> m_CollectedJsonList = [];

    /// <summary>Returns whether the resources of a skill action have already been collected for preloading.</summary>
    public bool IsCollectSkillAction(string name) => m_CollectedJsonList.Contains(name);

    public void SetSkillCollected(string name) => m_CollectedJsonList.Add(name);

    /// <summary>Preloads the resources of all heroes, starting with the hero of the local player.</summary>
    protected virtual IEnumerator<Wait> PreLoadResources(float startProgress, float endProgress) =>
        // Process the local player's hero first. If another hero with the same skill came first, the effects that only the local player sees would not be
        // preloaded.
        PreLoadResources(PlayerManager.GetAllPlayers().OrderBy(player => !player.IsMain), startProgress, endProgress);

    /// <summary>Loads only one hero or resource at a time, so that the loading screen stays responsive.</summary>
    protected IEnumerator<Wait> PreLoadResources(IEnumerable<BattlePlayer> players, float startProgress, float endProgress)
    {
        var kinds = Enum.GetValues<PRELOAD_RES_TYPE>();
        var resDic = kinds.ToDictionary(kind => kind, _ => new List<string>());
        foreach (var hero in players.Select(player => player.Hero).OfType<BattleHero>())
        {
            hero.CollectResList(resDic);
            AgentBlackboard.Instance.GetTree(hero.BehaviorTreeName);
            yield return Wait.NextFrameIfOverBudget;
        }
        foreach (var wait in CollectLevelMonstersEffect(resDic))
            yield return wait;
        DataManager.GetContainer<TrajectoryChangesConfig>().CollectRes(resDic);
        CollectCommonEffect(resDic[PRELOAD_RES_TYPE.Effect]);
        PandoraScript.Preload();

        int totalCount = kinds.Sum(kind => resDic[kind].Count), progress = 0;
        foreach (var kind in kinds)
            foreach (string path in resDic[kind])
            {
                Preload(kind, path);
                SetLoadProgress(startProgress + (endProgress - startProgress) * ((float)++progress / totalCount));
                yield return Wait.NextFrameIfOverBudget;
            }
    }

    private IEnumerable<Wait> CollectLevelMonstersEffect(PreloadLists resDic)
    {
        foreach (var config in (GetLevelData()?.GetAllMonsters() ?? []).Select(monster => monster.config).Distinct().ToArray())
        {
            CollectMonsterEffect(config, resDic);
            AgentBlackboard.Instance.GetTree(BattleMonster.GetBehaviorTreeName(config));
            yield return Wait.NextFrameIfOverBudget;
        }
    }

    private static void CollectMonsterEffect(MonsterConfig config, PreloadLists resDic)
    {
        var effects = resDic[PRELOAD_RES_TYPE.Effect];
        foreach (int id in config.preloadEffectResIds ?? [])
            if (DataManager.GetContainer<EffectsConfig>().GetData(id)?.resId is { Length: > 0 } path && !effects.Contains(path))
                effects.Add(path);
        if (config.birthEffect?.effect is { Length: > 0 } birth)
            effects.Add(birth);
        CollectMonsterSkillRes(config.attackSkillID, resDic);
        foreach (int skillId in config.skillIDs ?? [])
            CollectMonsterSkillRes(skillId, resDic);
    }

    private static void CollectMonsterSkillRes(int skillId, PreloadLists resDic)
    {
        if (skillId == 0 || DataManager.GetContainer<SkillsConfig>().GetData(skillId) is not { } config)
            return;
        BattleHelper.CollectResBySkillConfig(config, resDic);
        var stages = SkillsConfig.GetChargeStages(config) ?? [];
        string?[] actions = [SkillsConfig.GetSkillAction(config), config.singSkillAction, config.chargingSA, .. stages.Select(stage => stage.sa)];
        foreach (string? name in actions)
            BattleHelper.CollectResBySa(BattleHelper.GetSkillActionData(name), resDic, null, null);
        BattleHelper.CollectResByPandora(config.pandoraId, resDic);
    }

    private static void CollectCommonEffect(List<string> effects)
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        string[] qualityEffects = [.. global.qualityLists ?? [], .. global.itemqualityLists ?? []];
        foreach (string path in (global.commonPreloadEffs ?? []).Concat(qualityEffects.Where(effect => !string.IsNullOrEmpty(effect))))
            if (!effects.Contains(path))
                effects.Add(path);
    }

    private static void Preload(PRELOAD_RES_TYPE kind, string path)
    {
        switch (kind)
        {
            case PRELOAD_RES_TYPE.Effect:
                BattleView.Effects.SpawnPreEffects(path, 2);
                break;
            case PRELOAD_RES_TYPE.Model:
                ResourcesManager.Instance.LoadGameObject(path);
                break;
            case PRELOAD_RES_TYPE.Ani:
                ResourcesManager.Instance.LoadAnimClipFullPath(path);
                break;
            case PRELOAD_RES_TYPE.Audio when BattleManager.Instance.IsAudioOpen:
                ResourcesManager.Instance.LoadAudioClip(path);
                break;
            case PRELOAD_RES_TYPE.Sprite:
                ResourcesManager.Instance.LoadSpriteFullPath(path);
                break;
        }
    }
}
