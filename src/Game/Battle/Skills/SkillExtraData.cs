namespace Frameward.Game.Battle.Skills;

public partial class SkillExtraData
{
    public SkillExtraData(BattleActor actor)
    {
    }

    public void Dispose()
    {
    }
}

public partial class SkillExtraValue
{
}

public enum SKILL_EXTRA_TYPE
{
    FinalDamage = 1,
    AttackRange = 2,
    SummonOnceMax = 3,
    SkillCDFix = 4,
    SkillCDPercentage = 5,
    SkillIncreaseRate = 6,
}
