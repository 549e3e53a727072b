using Newtonsoft.Json.Linq;

namespace Frameward.Game.SkillFiles;

public partial class SkillActionJsonConverter : JsonConverterTemplate<ISkillActionElement>
{
    protected override ISkillActionElement? Create(Type objectType, JObject json) => null;
}
