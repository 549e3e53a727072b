namespace Frameward.Game.Battle.Skills;

public partial class SkillBag
{
}

public partial class SkillBaseData
{
}
