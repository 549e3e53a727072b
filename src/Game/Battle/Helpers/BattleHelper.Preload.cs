using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using PreloadLists = System.Collections.Generic.Dictionary<Frameward.Game.Config.Kinds.PRELOAD_RES_TYPE, System.Collections.Generic.List<string>>;

namespace Frameward.Game.Battle.Helpers;

// Collects the names of the resources that must be preloaded before a battle.
public partial class BattleHelper
{
    public static void CollectResBySkillConfig(SkillConfig? config, PreloadLists resDic) => CollectResByEffectId(config?.preloadEffectResIds, resDic);

    /// <summary>Adds the resources of the given effects without checking for duplicates.</summary>
    public static void CollectResByEffectId(int[]? effectIds, PreloadLists resDic)
    {
        foreach (int id in effectIds ?? [])
        {
            if (DataManager.GetContainer<EffectsConfig>().GetData(id) is not { } effect)
                GameLog.LogWarning($"EffectConfig {id} not found!!!");
            else if (!string.IsNullOrEmpty(effect.resId))
                GetOrAddResourceList(resDic, PRELOAD_RES_TYPE.Effect).Add(effect.resId);
        }
    }

    /// <summary>Adds the visual effects of a buff. Skill-specific variants of the buff are ignored.</summary>
    public static void CollectResByBuff(int buffId, PreloadLists resDic)
    {
        if (DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0) is { } buff)
            AddPreloadEffects(resDic, buff.bornEffect?.resId, buff.loopEffect?.resId, buff.endEffect?.resId, buff.heartEffect?.resId,
                buff.affectEffect?.resId);
    }

    /// <summary>Adds the visual effects that a pandora (a battle script) uses.</summary>
    public static void CollectResByPandora(int pandoraId, PreloadLists resDic)
    {
        foreach (var entry in DataManager.GetContainer<BattlePandorasConfig>().GetData(pandoraId)?.resNames ?? [])
            if (entry.resType == (int)BattlePandoraResType.Effect)
                AddPreloadEffects(resDic, entry.res);
    }

    /// <summary>
    /// Collects the resources of a skill timeline and its follow-up timelines, except the follow-up timelines for missed grabs. Does nothing if the timeline
    /// has already been processed in this battle.
    /// </summary>
    /// <param name="actor">The actor that plays the timeline. Used to skip effects that are shown only to other players.</param>
    public static void CollectResBySa(SkillActionData? action, PreloadLists resDic, BattleActor? actor, SkillConfig? config)
    {
        if (action == null || BattleMain.Instance.Battle is not { } battle || battle.IsCollectSkillAction(action.baseData.name))
            return;
        battle.SetSkillCollected(action.baseData.name);

        var list = new PreloadCollector(resDic, actor, config);
        for (int frame = 0; frame < action.framesData.Length; frame++)
        {
            foreach (var box in action.framesData[frame].attackDatas)
                CollectHitResources(box.hurtId, resDic);
            foreach (int index in action.framesData[frame].actions)
                if (action.actionData[index].GetData() is var data && frame == Math.Max(data.startFrame, 0))
                    data.CollectPreloads(list);
        }
    }

    internal static void AddPreloadResource(PreloadLists resDic, PRELOAD_RES_TYPE kind, string? name, string folder = "")
    {
        var names = GetOrAddResourceList(resDic, kind);
        if (!string.IsNullOrEmpty(name) && !names.Contains(folder + name))
            names.Add(folder + name);
    }

    private static void CollectHitResources(int effectId, PreloadLists resDic)
    {
        if (DataManager.GetContainer<BattleEffectsConfig>().GetData(effectId) is not { } effect)
            return;
        AddPreloadEffects(resDic, effect.hitEffect?.res);
        foreach (int buffId in effect.buffIds ?? [])
            CollectResByBuff(buffId, resDic);
    }

    private static void AddPreloadEffects(PreloadLists resDic, params ReadOnlySpan<string?> names)
    {
        foreach (string? name in names)
            AddPreloadResource(resDic, PRELOAD_RES_TYPE.Effect, name);
    }

    private static List<string> GetOrAddResourceList(PreloadLists resDic, PRELOAD_RES_TYPE kind) =>
        resDic.TryGetValue(kind, out var names) ? names : resDic[kind] = [];
}
