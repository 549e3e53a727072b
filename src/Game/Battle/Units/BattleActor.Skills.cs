namespace Frameward.Game.Battle.Units;

// The skills of the actor and the last stand that some of them give.
partial class BattleActor
{
    protected OrderedMap<int, BattleSkill> m_SkillList { get; } = new();

    /// <summary>Skills cast since the last checksum record, which empties the list.</summary>
    public List<int> FreeSkills { get; } = [];

    public List<PassiveSkill> PassiveSkills { get; } = [];

    public bool IsGuiXi { get; private set; }
    public BattleSkill? CurGuiXiSkill { get; private set; }
    public bool CanFreeGuiXiEnable { get; set; }

    /// <summary>Set while a hit takes HP: only then can the last stand begin.</summary>
    public bool CanCheckGuiXiAttack { get; set; }

    public virtual bool CanGuiXi() => false;
    public virtual BattleSkill? GetGuiXiSkill() => null;

    public virtual void SetIsGuiXi(bool isGuiXi, BattleSkill? skill)
    {
        IsGuiXi = isGuiXi;
        CurGuiXiSkill = isGuiXi ? skill : null;
    }

    public BattleSkill? GetSkill(int skillId) => m_SkillList.TryGetValue(skillId, out var skill) ? skill : null;

    public virtual void ApplyLevelSkill()
    {
    }

    private void DisposeSkills()
    {
        foreach (var (_, skill) in m_SkillList) skill.Dispose();
        m_SkillList.Clear();
        PassiveSkills.Clear();
    }
}
