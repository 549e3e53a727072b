namespace Frameward.Game.Battle.Skills;

public partial class ComboSkillData
{
    public int SoltId;
    public List<SkillData>? Skills;
}

public partial class SkillData
{
    public int ConfigId;
}
