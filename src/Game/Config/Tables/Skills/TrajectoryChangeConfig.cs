using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Replaces the models and effects of projectiles.</summary>
public sealed class TrajectoryChangeConfig
{
    public int id;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? prefabName;
    public EffectId[]? effectIds;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effectRes;
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int[]? skills; // initialId of the affected skills
    public int count; // number of projectiles that are changed

    /// <summary>Replaces one battle effect by another.</summary>
    public sealed class EffectId
    {
        [RefersTo(typeof(BattleEffectConfig))] public int sourceEffectId;
        [RefersTo(typeof(BattleEffectConfig))] public int targetEffectId;
    }
}

public sealed class TrajectoryChangesConfig : KeyedTable<TrajectoryChangeConfig>
{
    /// <summary>Adds the effects and models in all rows to the resources that a battle preloads.</summary>
    public void CollectRes(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic)
    {
        var effects = resDic[PRELOAD_RES_TYPE.Effect];
        foreach (var row in m_Datas.Values)
        {
            if (row.effectRes != null)
                effects.Add(row.effectRes);
            if (row.prefabName != null)
                effects.Add(row.prefabName);
        }
    }
}
