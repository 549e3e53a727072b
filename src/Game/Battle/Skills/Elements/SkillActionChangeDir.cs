namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionChangeDir : SkillAction<SkillActionChangeDirData>
{
}

public partial class SkillActionChangeDirData : ISkillActionData
{
    // UNBUILT
    public SkillActionChangeDirData(SkillActionChangeDirItem item)
    {
    }
}

public enum SkillActionFaceDirection
{
    Left = -1,
    Right = 1,
    Different = 2,
    LookTagPos = 3,
}
