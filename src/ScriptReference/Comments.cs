/*
 * Looks up the documentation of reflected types, members and parameters in the XML file that lies
 * beside their assembly, and flattens it to one line of plain text. Each lookup builds the
 * compiler's ID for the member, finds its entry in a table that is loaded once per assembly, and
 * turns the wanted element into text. Whatever is missing along the way ends as an empty string,
 * which callers can test for.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Frameward.Game.Config;

namespace Frameward.ScriptReference;

/// <summary>The comments in the code, which the compiler leaves beside each assembly.</summary>
internal static partial class Comments
{
    /// <summary>
    /// Keyed by assembly, then by member ID such as "T:Namespace.Type".
    /// </summary>
    private static readonly Dictionary<Assembly, Dictionary<string, XElement>> _files = [];

    /// <summary>What a type or member is, in one line; empty without a comment.</summary>
    public static string Summary(MemberInfo member) => Text(Find(member)?.Element("summary"));

    public static string Remarks(MemberInfo member) => Text(Find(member)?.Element("remarks"));

    public static string Of(MemberInfo member, ParameterInfo parameter) =>
        Text(Find(member)?.Elements("param").FirstOrDefault(param => param.Attribute("name")?.Value == parameter.Name));

    /// <summary>What a value of an enumeration is, or that nothing comes of it.</summary>
    public static string Meaning(FieldInfo value) => value.GetCustomAttribute<InVainAttribute>() is { } vain ? Sentence(vain.Why) : Summary(value);

    /// <summary>The text with a capital and a full stop; empty for none.</summary>
    public static string Sentence(string text) => text == "" ? "" : $"{char.ToUpperInvariant(text[0])}{text[1..]}.";

    private static XElement? Find(MemberInfo member)
    {
        var assembly = member.Module.Assembly;
        if (!_files.TryGetValue(assembly, out var entries))
        {
            string file = Path.ChangeExtension(assembly.Location, ".xml");
            // An assembly without an XML file gets an empty table, so the disk is not checked
            // again for it.
            entries = _files[assembly] = !File.Exists(file) ? []
                : XDocument.Load(file).Descendants("member").ToDictionary(entry => entry.Attribute("name")!.Value);
        }
        return entries.GetValueOrDefault(IdOf(member));
    }

    private static string Text(XElement? element)
    {
        if (element == null)
            return "";
        // References become names in backticks: a `see` shows the last part of its target, other
        // elements their `name` attribute or else their content.
        var parts = element.Nodes().Select(node => node switch
        {
            XElement { Name.LocalName: "see" } see => $"`{LastName(see.Attribute("cref")?.Value ?? see.Value)}`",
            XElement inner => $"`{inner.Attribute("name")?.Value ?? inner.Value}`",
            _ => node is XText text ? text.Value : "",
        });
        // Line breaks and indentation shrink to single spaces. Only the whole word "null" becomes
        // Lua's "nil"; "nullable" stays.
        return Null().Replace(Spaces().Replace(string.Concat(parts), " ").Trim(), "nil");
    }

    /// <summary>
    /// Cuts the parameter list first, as its types contain dots too: "M:A.B.Run(System.Int32)"
    /// gives "Run".
    /// </summary>
    private static string LastName(string id) => id.Split('(')[0].Split('.', ':')[^1];

    // As the compiler names them: "M:Namespace.Type.Member(System.Int32)"
    private static string IdOf(MemberInfo member) => member switch
    {
        Type type => "T:" + NameOf(type),
        MethodBase method => $"M:{NameOf(method.DeclaringType!)}.{method.Name.Replace('.', '#')}{ParametersOf(method)}",
        EventInfo => $"E:{NameOf(member.DeclaringType!)}.{member.Name}",
        PropertyInfo => $"P:{NameOf(member.DeclaringType!)}.{member.Name}",
        _ => $"F:{NameOf(member.DeclaringType!)}.{member.Name}",
    };

    /// <summary>
    /// Without parameters the ID has no brackets at all.
    /// </summary>
    private static string ParametersOf(MethodBase method) =>
        method.GetParameters() is [_, ..] all ? $"({string.Join(",", all.Select(parameter => NameOf(parameter.ParameterType)))})" : "";

    private static string NameOf(Type type)
    {
        if (type.IsByRef)
            return NameOf(type.GetElementType()!) + "@";
        if (type.IsArray)
            return NameOf(type.GetElementType()!) + "[]";
        if (!type.IsConstructedGenericType)
            return type.FullName?.Replace('+', '.') ?? type.Name;
        // The definition's name ends in a backtick and a count, which gives way to the arguments
        // in braces: List<int> becomes "System.Collections.Generic.List{System.Int32}".
        string name = NameOf(type.GetGenericTypeDefinition());
        return $"{name[..name.IndexOf('`')]}{{{string.Join(",", type.GenericTypeArguments.Select(NameOf))}}}";
    }

    [GeneratedRegex(@"\s+")]
    private static partial Regex Spaces();

    [GeneratedRegex(@"\bnull\b")]
    private static partial Regex Null();
}
