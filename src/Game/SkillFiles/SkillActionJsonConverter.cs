using System.Reflection;
using Frameward.Game.Config.Database;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.SkillFiles;

/// <summary>Selects the class of an element by its "type", which can be a number or a name.</summary>
public sealed class SkillActionJsonConverter : JsonConverterTemplate<ISkillActionElement>
{
    // Created on first use, because an exception in a static initialiser would be wrapped in a TypeInitializationException.
    private static readonly Lazy<Dictionary<SkillActionElementType, Type>> _typesByElementType = new(CreateElementTypeMap);

    protected override ISkillActionElement Create(Type objectType, JObject json) =>
        _typesByElementType.Value.TryGetValue(ReadElementType(json), out var record) ? CreateElement(record) : new SkillActionElementItem();

    private static SkillActionElementType ReadElementType(JObject json)
    {
        string? text = json.GetValue("type", StringComparison.OrdinalIgnoreCase)?.ToString();
        return Enum.TryParse(text, true, out SkillActionElementType kind) ? kind
            : throw new JsonSerializationException($"There is no element of the type \"{text}\"");
    }

    /// <summary>Maps each element type to its class by creating an instance of every class.</summary>
    private static Dictionary<SkillActionElementType, Type> CreateElementTypeMap()
    {
        var variants = typeof(ISkillActionElement).GetCustomAttribute<KnownTypesAttribute>()!;
        var records = variants.Classes.Concat(variants.JsonOnlyClasses).ToDictionary(record => CreateElement(record).type);
        foreach (var kind in Enum.GetValues<SkillActionElementType>())
            if (!records.ContainsKey(kind))
                throw new NotSupportedException($"{nameof(ISkillActionElement)} lists no record for the element {kind}");
        return records;
    }

    private static ISkillActionElement CreateElement(Type record) => (ISkillActionElement)Activator.CreateInstance(record)!;
}
