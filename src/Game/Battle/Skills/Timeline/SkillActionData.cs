namespace Frameward.Game.Battle.Skills.Timeline;

public partial class SkillActionData
{
}

public partial class SkillActionBaseData
{
}

public partial class SkillActionFrameData
{
}

public partial class LayerSetData
{
}
