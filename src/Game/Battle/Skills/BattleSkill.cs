namespace Frameward.Game.Battle.Skills;

public partial class BattleSkill : IDispose
{
    /// <summary>The share of max HP at which a last-stand skill keeps its actor.</summary>
    public FFactor GuiXiHpLine => FFactor.zero;

    /// <summary>The record of the skill at the id and level that are in effect.</summary>
    public SkillConfig? RealSkillConfig => null;

    public bool m_IsCoolDown => false;

    public void UpdateLogic(int delta)
    {
    }

    public bool CanBreak(SKILL_BREAK_CONDITION condition) => false;

    /// <summary>The skill's walk mode lets its caster move.</summary>
    public bool CanMoveInSkill() => false;

    public void Dispose()
    {
    }
}

public enum JoyUsePhase
{
    None = 0,
    Sing = 1,
    Charge = 2,
}
