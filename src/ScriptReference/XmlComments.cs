using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Frameward.Game.Config;

namespace Frameward.ScriptReference;

/// <summary>Reads the XML documentation files that the compiler creates for each assembly.</summary>
internal static partial class XmlComments
{
    private static readonly Dictionary<Assembly, Dictionary<string, XElement>> _entriesByAssembly = [];

    /// <summary>Returns the summary of a type or member as a single line, or an empty string.</summary>
    public static string GetSummary(MemberInfo member) => GetText(FindMemberElement(member)?.Element("summary"));

    public static string GetRemarks(MemberInfo member) => GetText(FindMemberElement(member)?.Element("remarks"));

    public static string GetParameterComment(MemberInfo member, ParameterInfo parameter) =>
        GetText(FindMemberElement(member)?.Elements("param").FirstOrDefault(param => param.Attribute("name")?.Value == parameter.Name));

    /// <summary>Returns the summary of an enumeration value, or the reason from its <see cref="NoEffectAttribute"/> if it has one.</summary>
    public static string GetDescription(FieldInfo value) =>
        value.GetCustomAttribute<NoEffectAttribute>() is { } unusedNote ? FormatAsSentence(unusedNote.Reason)
        : GetSummary(value);

    /// <summary>Capitalizes the first letter and adds a full stop. Returns an empty string unchanged.</summary>
    public static string FormatAsSentence(string text) => text == "" ? "" : $"{char.ToUpperInvariant(text[0])}{text[1..]}.";

    private static XElement? FindMemberElement(MemberInfo member)
    {
        var assembly = member.Module.Assembly;
        if (!_entriesByAssembly.TryGetValue(assembly, out var entries))
        {
            string file = Path.ChangeExtension(assembly.Location, ".xml");
            entries = _entriesByAssembly[assembly] = !File.Exists(file) ? []
                : XDocument.Load(file).Descendants("member").ToDictionary(entry => entry.Attribute("name")!.Value);
        }
        return entries.GetValueOrDefault(GetMemberId(member));
    }

    private static string GetText(XElement? element)
    {
        if (element == null)
            return "";
        var parts = element.Nodes().Select(node => node switch
        {
            XElement { Name.LocalName: "see" } see => $"`{GetShortName(see.Attribute("cref")?.Value ?? see.Value)}`",
            XElement inner => $"`{inner.Attribute("name")?.Value ?? inner.Value}`",
            _ => node is XText text ? text.Value : "",
        });
        return NullPattern().Replace(WhitespacePattern().Replace(string.Concat(parts), " ").Trim(), "nil");
    }

    private static string GetShortName(string id) => id.Split('(')[0].Split('.', ':')[^1];

    // Returns the id of a member in the documentation file, such as "M:Namespace.Type.Member(System.Int32)".
    private static string GetMemberId(MemberInfo member) => member switch
    {
        Type type => "T:" + GetTypeId(type),
        // The file describes the members of a generic class only once, for its definition.
        { DeclaringType: { IsConstructedGenericType: true } declaringType } =>
            GetMemberId(declaringType.GetGenericTypeDefinition().GetMemberWithSameMetadataDefinitionAs(member)),
        MethodBase method => $"M:{GetTypeId(method.DeclaringType!)}.{method.Name.Replace('.', '#')}{FormatParameters(method)}",
        EventInfo => $"E:{GetTypeId(member.DeclaringType!)}.{member.Name}",
        PropertyInfo => $"P:{GetTypeId(member.DeclaringType!)}.{member.Name}",
        _ => $"F:{GetTypeId(member.DeclaringType!)}.{member.Name}",
    };

    private static string FormatParameters(MethodBase method) =>
        method.GetParameters() is [_, ..] all ? $"({string.Join(",", all.Select(parameter => GetTypeId(parameter.ParameterType)))})" : "";

    private static string GetTypeId(Type type)
    {
        if (type.IsByRef)
            return GetTypeId(type.GetElementType()!) + "@";
        if (type.IsArray)
            return GetTypeId(type.GetElementType()!) + "[]";
        if (type.IsGenericTypeParameter)
            return $"`{type.GenericParameterPosition}";
        if (!type.IsConstructedGenericType)
            return type.FullName?.Replace('+', '.') ?? type.Name;
        string name = GetTypeId(type.GetGenericTypeDefinition());
        return $"{name[..name.IndexOf('`')]}{{{string.Join(",", type.GenericTypeArguments.Select(GetTypeId))}}}";
    }

    [GeneratedRegex(@"\s+")]
    private static partial Regex WhitespacePattern();

    [GeneratedRegex(@"\bnull\b")]
    private static partial Regex NullPattern();
}
