namespace Frameward.Game.Battle.Skills.Timeline;

public partial class SkillActionData
{
    /// <summary>The encoding of the skill action files, set by the load-mode file.</summary>
    public static SkillActionSerializeType SerializeType;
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
