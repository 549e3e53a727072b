using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>Temporarily replaces the visual effects and hit effects of projectiles fired by certain skills. Controlled by battle scripts.</summary>
public sealed class TrajectoryChangeControl(BattleUnit owner) : UnitControl(owner)
{
    private TrajectoryChangeConfig? _projectileOverride;

    /// <summary>How many more projectiles will have their model and hit effects replaced. A negative number means no limit.</summary>
    public int changeRestCount { get; private set; }

    /// <summary>
    /// Starts replacing the models and hit effects of projectiles. The config row defines which skills are affected and how many projectiles are changed.
    /// </summary>
    public void AddTrajectoryChange(int configId)
    {
        if (DataManager.GetContainer<TrajectoryChangesConfig>().GetData(configId) is not { } change)
        {
            GameLog.LogErrorFormat("TrajectoryChangeConfig {0} not found!", configId);
            return;
        }
        _projectileOverride = change;
        SetRemainingReplacementCount(change.count);
    }

    /// <summary>
    /// Returns the replacement model and hit effects for a new projectile, or null if it is not replaced. Each replacement reduces
    /// <see cref="changeRestCount"/> by one.
    /// </summary>
    public TrajectoryChangeData? GetTrajectoryChangeData(int skillId, int srcEffectId)
    {
        if (changeRestCount == 0 || _projectileOverride is not { } change)
            return null;
        if (DataManager.GetContainer<SkillsConfig>().GetData(skillId) is not { } skill)
        {
            GameLog.LogErrorFormat("skill {0} config not found!", skillId);
            return null;
        }
        if (BattleHelper.GetArrayIndex(change.skills, skill.initialId) < 0)
            return null;
        SetRemainingReplacementCount(changeRestCount - 1);
        return new TrajectoryChangeData(change.prefabName, FindReplacementEffectId(change, srcEffectId), change.effectRes);
    }

    public override void Reset()
    {
        _projectileOverride = null;
        changeRestCount = 0;
    }

    public override void Dispose()
    {
        Reset();
        base.Dispose();
    }

    /// <summary>
    /// Returns the id of the battle effect that replaces the given one. If there is no replacement, returns 0, and the projectile deals no damage.
    /// </summary>
    private static int FindReplacementEffectId(TrajectoryChangeConfig change, int effectId)
    {
        foreach (var pair in change.effectIds ?? [])
            if (pair.sourceEffectId == effectId)
                return pair.targetEffectId;
        return 0;
    }

    private void SetRemainingReplacementCount(int count)
    {
        changeRestCount = count;
        if (m_Owner.IsMainActor())
            GameLuaBridge.RefreshTrajectoryChange(count);
    }
}

/// <summary>
/// Overrides for a projectile: the prefab shown in flight, the id of the battle effect applied on a hit, and the visual effect shown on a hit. An empty value
/// (null or 0) removes the original instead of keeping it.
/// </summary>
public readonly record struct TrajectoryChangeData(string? prefabName, int effectId, string? effectRes);
