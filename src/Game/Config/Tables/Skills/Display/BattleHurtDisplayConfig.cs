using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>
/// The effect and sound of a hit, selected by the type of hit and the skill that the target is using. Rows with skill id 0 or hit id 0 are used if no other row
/// matches.
/// </summary>
public sealed class BattleHurtDisplayConfig
{
    [RefersTo(typeof(SkillConfig))] public int BeAttackerSkillId;
    [RefersTo(typeof(BattleEffectConfig))] public int attackerEffectlId;
    public HitEffect? hitEffect;
    [RefersTo(typeof(AudioConfig))] public int hitSound;

    /// <summary>An effect on the target.</summary>
    public sealed class HitEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? res;
        public int lifeTime; // in ms
        [RefersTo(typeof(AttachPoint))] public string? bindDot; // empty = chest, "orign" = root of the model
    }
}

public sealed class BattleHurtDisplaysConfig : MultiKeyTable<BattleHurtDisplayConfig>
{
    private readonly HashSet<int> _skillIdsWithOwnRows = [];

    protected override bool IsAlwaysFullyLoaded => true;

    public override void SetDbHeaders() => DbHeaders = ["BeAttackerSkillId", "attackerEffectlId"];

    /// <summary>Returns the row that matches both the skill and the hit, or null if there is none.</summary>
    public BattleHurtDisplayConfig? GetDataWithSkillId(int hurterSkillId, int attackBattleEffectId) => Find(hurterSkillId, attackBattleEffectId);

    /// <summary>Returns the row that best matches the hit and the target's current skill.</summary>
    public BattleHurtDisplayConfig? GetData(int hurterSkillId, int attackBattleEffectId)
    {
        // Skills without their own rows use the rows with skill id 0.
        int skill = _skillIdsWithOwnRows.Contains(hurterSkillId) ? hurterSkillId : 0;
        return Find(skill, attackBattleEffectId) ?? Find(skill, 0) ?? Find(0, 0);
    }

    public override void Dispose()
    {
        base.Dispose();
        _skillIdsWithOwnRows.Clear();
    }

    protected override void AddRow(BattleHurtDisplayConfig row)
    {
        base.AddRow(row);
        _skillIdsWithOwnRows.Add(row.BeAttackerSkillId);
    }
}
