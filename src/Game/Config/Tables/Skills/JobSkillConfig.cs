namespace Frameward.Game.Config.Tables.Skills;

public partial class JobSkillConfig
{
    public partial class SkillLeanLv
    {
    }
    public partial class SkillLeanMaxLv
    {
    }
}

public partial class JobSkillsConfig : ConfigContainer
{
}
