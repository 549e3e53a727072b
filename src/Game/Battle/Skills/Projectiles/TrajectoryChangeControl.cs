using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>Changes the appearance and the hit effect of the next projectiles of certain skills. Battle scripts request these changes.</summary>
public sealed class TrajectoryChangeControl(BattleUnit owner) : UnitControl(owner)
{
    private TrajectoryChangeConfig? _changeConfig;

    /// <summary>The number of projectiles that will still be changed. A negative number means no limit.</summary>
    public int changeRestCount { get; private set; }

    /// <summary>Starts a change and replaces the previous one.</summary>
    public void AddTrajectoryChange(int configId)
    {
        if (DataManager.GetContainer<TrajectoryChangesConfig>().GetData(configId) is not { } change)
        {
            GameLog.LogErrorFormat("TrajectoryChangeConfig {0} not found!", configId);
            return;
        }
        _changeConfig = change;
        SetRemainingCount(change.count);
    }

    /// <summary>
    /// Returns the change for a projectile of the given skill and reduces the remaining count. Returns null if the projectile is not changed.
    /// </summary>
    public TrajectoryChangeData? GetTrajectoryChangeData(int skillId, int srcEffectId)
    {
        if (changeRestCount == 0 || _changeConfig is not { } change)
            return null;
        if (DataManager.GetContainer<SkillsConfig>().GetData(skillId) is not { } skill)
        {
            GameLog.LogErrorFormat("skill {0} config not found!", skillId);
            return null;
        }
        if (BattleHelper.GetArrayIndex(change.skills, skill.initialId) < 0)
            return null;
        SetRemainingCount(changeRestCount - 1);
        return new TrajectoryChangeData(change.prefabName, FindReplacementEffectId(change, srcEffectId), change.effectRes);
    }

    public override void Reset()
    {
        _changeConfig = null;
        changeRestCount = 0;
    }

    public override void Dispose()
    {
        Reset();
        base.Dispose();
    }

    private static int FindReplacementEffectId(TrajectoryChangeConfig change, int effectId)
    {
        foreach (var pair in change.effectIds ?? [])
            if (pair.sourceEffectId == effectId)
                return pair.targetEffectId;
        return 0;
    }

    private void SetRemainingCount(int count)
    {
        changeRestCount = count;
        if (m_Owner.IsMainActor())
            GameLuaBridge.RefreshTrajectoryChange(count);
    }
}

/// <summary>The visual effect of a projectile, the battle effect of its hits, and the visual effect of its hits.</summary>
public readonly record struct TrajectoryChangeData(string? prefabName, int effectId, string? effectRes);
