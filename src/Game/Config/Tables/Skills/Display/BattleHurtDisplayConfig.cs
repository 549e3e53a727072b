using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Effect and sound of a hit, by what the victim is casting and by the hit. 0 stands for any.</summary>
public sealed class BattleHurtDisplayConfig
{
    [RefersTo(typeof(SkillConfig))] public int BeAttackerSkillId;
    [RefersTo(typeof(BattleEffectConfig))] public int attackerEffectlId;
    public HitEffect? hitEffect;
    [RefersTo(typeof(AudioConfig))] public int hitSound;

    /// <summary>Effect on the victim.</summary>
    public sealed class HitEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? res;
        public int lifeTime; // ms
        [RefersTo(typeof(AttachPoint))] public string? bindDot; // empty = chest, "orign" = the model's root
    }
}

public sealed class BattleHurtDisplaysConfig : ListTable<BattleHurtDisplayConfig>
{
    private readonly HashSet<int> _skills = [];

    protected override bool IsAlwaysFullyLoaded => true;

    public override void SetDbHeaders() => DbHeaders = ["BeAttackerSkillId", "attackerEffectlId"];

    /// <summary>The display of exactly this pair.</summary>
    public BattleHurtDisplayConfig? GetDataWithSkillId(int hurterSkillId, int attackBattleEffectId) => Find(hurterSkillId, attackBattleEffectId);

    /// <summary>The display that fits best. A skill with displays of its own never takes those that serve any skill, except the common one.</summary>
    public BattleHurtDisplayConfig? GetData(int hurterSkillId, int attackBattleEffectId)
    {
        int skill = _skills.Contains(hurterSkillId) ? hurterSkillId : 0;
        return Find(skill, attackBattleEffectId) ?? Find(skill, 0) ?? Find(0, 0);
    }

    public override void Dispose()
    {
        base.Dispose();
        _skills.Clear();
    }

    protected override void AddRow(BattleHurtDisplayConfig row)
    {
        base.AddRow(row);
        _skills.Add(row.BeAttackerSkillId);
    }
}
