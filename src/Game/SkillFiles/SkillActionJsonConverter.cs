namespace Frameward.Game.SkillFiles;

public partial class SkillActionJsonConverter : JsonConverterTemplate<ISkillActionElement>
{
}
