using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;
using PreloadLists = System.Collections.Generic.Dictionary<Frameward.Game.Config.Kinds.PRELOAD_RES_TYPE, System.Collections.Generic.List<string>>;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>Collects the assets used by timeline elements, so that they can be loaded before the battle.</summary>
/// <param name="actor">The actor that plays the timeline, or null if it is not known yet.</param>
/// <param name="skill">The skill that the timeline belongs to, or null.</param>
internal readonly struct PreloadCollector(PreloadLists lists, BattleActor? actor, SkillConfig? skill)
{
    public BattleActor? Actor => actor;

    /// <summary>Whether another player controls the actor. Effects that only that player can see are not loaded.</summary>
    public bool IsRemoteHero => actor is { Type: ENTITY_TYPE.Hero } && !actor.IsMainActor();

    /// <summary>Whether to preload the full-screen effects of this skill. Players can disable them for awakening skills.</summary>
    public bool AreFullScreenEffectsShown => actor is not { Type: ENTITY_TYPE.Hero } || skill is not { isSkillWake2: true }
        || (IsRemoteHero ? BattleQualitySetting.IsShowFrined2Awake2dAnimation : BattleQualitySetting.IsShowSelf2Awake2dAnimation);

    public void Add(PRELOAD_RES_TYPE kind, string? name, string folder = "") => BattleHelper.AddPreloadResource(lists, kind, name, folder);

    public void AddEffect(string? name) => Add(PRELOAD_RES_TYPE.Effect, name);

    /// <summary>Adds the visual effects of a buff.</summary>
    public void AddBuff(int buffId) => BattleHelper.CollectResByBuff(buffId, lists);

    public void AddTimeline(string? name) => BattleHelper.CollectResBySa(BattleHelper.GetSkillActionData(name), lists, null, null);
}
