namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionEff : SkillAction<SkillActionEffData>
{
}

public partial class SkillActionEffData : ISkillActionData
{
    // UNBUILT
    public SkillActionEffData(SkillActionEffectItem item)
    {
    }
}

public enum SA_EFFECT_ATTACH_TYPE
{
    Global = 0,
    Obj = 1,
    Camera = 2,
    UIGlobal = 3,
}
