namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionPropModify : SkillAction<SkillActionPropModifyData>
{
}

public partial class SkillActionPropModifyData : ISkillActionData
{
    // UNBUILT
    public SkillActionPropModifyData(SkillActionPropModifyItem item)
    {
    }
}

public enum SA_PROP_TYPE
{
    JumpSpeed = 0,
    SprintSpeed = 1,
    JumpDistance = 2,
    SprintDistance = 3,
    ZDistance = 4,
    LocatePos = 5,
    SkillSummonLocatePos = 6,
    TagPos = 7,
}
