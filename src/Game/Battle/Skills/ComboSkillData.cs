namespace Frameward.Game.Battle.Skills;

public partial class ComboSkillData
{
}

public partial class SkillData
{
}
