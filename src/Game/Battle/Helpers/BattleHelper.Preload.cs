namespace Frameward.Game.Battle.Helpers;

// What a battle loads before it starts.
public partial class BattleHelper
{
    /// <summary>The skill action files that were read, by name.</summary>
    public static readonly Dictionary<string, SkillActionDataBase> m_SkillActionDataMap = [];
    // UNBUILT
    public static SkillActionData? GetSkillActionData(string? name) => default;
    public static void CollectResByEffectId(int[]? effectIds, Dictionary<PRELOAD_RES_TYPE, List<string>> resDic) { }
    public static void CollectResByBuff(int buffId, Dictionary<PRELOAD_RES_TYPE, List<string>> resDic) { }
    public static void CollectResByPandora(int pandoraId, Dictionary<PRELOAD_RES_TYPE, List<string>> resDic) { }
    public static void CollectResBySkillConfig(SkillConfig? config, Dictionary<PRELOAD_RES_TYPE, List<string>> resDic) { }
    public static void CollectResBySa(SkillActionData? action, Dictionary<PRELOAD_RES_TYPE, List<string>> resDic, BattleActor? actor, SkillConfig? config) { }
}
