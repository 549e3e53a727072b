using System.Reflection;
using System.Text;
using Frameward.Game.Battle.Ai;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;

namespace Frameward.ScriptReference;

/// <summary>Generates the documentation page with all names that content files can use, such as actions, attributes and colours.</summary>
public static class ContentNamesPage
{
    private const string PageHeader = """
        # Names in content files

        What levels, regions, pets, attributes, trees, colours and scripts of keys can name. [Making content](content.md) and [Content files](files.md) tell how these work. The page is made of the code and its comments: do not edit it, but write it anew.

        ```
        dotnet run --project src/ScriptReference docs/names.md
        ```

        ## Phases

        Numbers stand in `intParams`, texts in `stringParams`. Those in brackets can be left out. `...` lets more follow, but only `AddEntity` uses them. `spawn`, `region` and `entity` are a `Globalid` of the scene, `phase` and `behaviour` a `GlobalId`. `share` and `speed` are in thousandths; what begins with `is` takes 1 for yes and 0 for no.

        """;

    public static string Write()
    {
        var page = new StringBuilder(PageHeader);
        AddPhaseEntries<LevelBehaviorEnterConditionType>(page, "enterCondition", "holds when");
        AddPhaseEntries<LevelScenePhaseConditionType>(page, "conditions", "holds when");
        AddPhaseEntries<LevelSceneActionType>(page, "actionList", "does");
        AddFields<LevelSceneMonsterDatabase>(page, "## Spawn points\n\nThe fields of an entity of the `Type` 1 in the scene. Times are in ms.");
        AddFields<LevelSceneMonsterWaveDatabase>(page, "### `Waves`");
        AddFields<LevelSceneMonsterWaveSwapOp>(page, "### `swapOp`");
        AddFields<SceneRegionConfig>(page, "## Regions\n\nThe fields of a row of `SceneRegionsConfig`. Times are in ms.");
        AddFields<PetConfig>(page, "## Pets\n\nThe fields of a row of `PetsConfig`.");
        AddFields<BuffConfig>(page, "## Buffs\n\nThe fields of a row of `BuffsConfig` that every buff has to do with. Times are in ms.");
        page.Append("\n## Attributes\n\nBy the two numbers with which equipment, buffs and levels name them.\n");
        AddTable(page, ["`mainType`", "`subType`"], GetEnumValues(typeof(BATTLE_ATTR_TYPE)).Select(kind => (string[])
            [$"{Convert.ToInt64(kind.GetRawConstantValue())}",
                string.Join(", ", GetEnumValues(kind.GetCustomAttribute<RefersToAttribute>()!.TargetType)
                    .Select(one => FormatNumberedValue(one) + (FindUnusedReason(one) is { } why ? $" ({why})" : "")))]));
        AddTreeCalls(page);
        page.Append($"\n## Colours\n\n{string.Join(", ", Palette.Names)}\n\n## Keys\n\n{string.Join(", ", GetEnumValues(typeof(Key)).Skip(1).Select(key => key.Name))}\n");
        return page.ToString();
    }

    private static void AddFields<T>(StringBuilder page, string head)
    {
        page.Append($"\n{head}\n");
        AddTable(page, ["field", "what it says"], typeof(T).GetFields().Where(field => XmlComments.GetSummary(field) != "")
            .Select(field => (string[])[$"`{field.Name}`", GetFieldMeaning(field)]));
    }

    private static void AddPhaseEntries<T>(StringBuilder page, string list, string meaning) where T : Enum
    {
        page.Append($"\n### `{list}`\n");
        AddTable(page, ["name", "takes", meaning], GetEnumValues(typeof(T))
            .Select(entry => (string[])[$"`{entry.Name}`", FormatEntryParameters(entry), XmlComments.GetMeaning(entry)]));
    }

    private static string FormatEntryParameters(FieldInfo entry) => entry.GetCustomAttribute<ParameterNamesAttribute>() is { } parameterNames
        ? $"{(parameterNames.IntNames == "" ? "" : $"`{parameterNames.IntNames}`")} {(parameterNames.StringNames == "" ? "" : $"texts `{parameterNames.StringNames}`")}".Trim() : "";

    private static string GetFieldMeaning(FieldInfo field)
    {
        string meaning = XmlComments.GetSummary(field);
        if (field.GetCustomAttribute<MeasurementUnitAttribute>() is { } unit and not MillisecondsAttribute)
            meaning += " " + XmlComments.ToSentence(unit.Hint);
        return field.GetCustomAttributes<RefersToAttribute>().Select(names => names.TargetType).Append(field.FieldType)
            .FirstOrDefault(kind => kind.IsEnum) is { } kind
            ? string.Join("<br>", GetEnumValues(kind).Select(FormatValueWithMeaning).Prepend(meaning)) : meaning;
    }

    private static string FormatValueWithMeaning(FieldInfo value) =>
        XmlComments.GetMeaning(value) is [_, ..] meaning ? $"{FormatNumberedValue(value)}: {meaning}" : FormatNumberedValue(value);

    private static string? FindUnusedReason(FieldInfo value) => value.GetCustomAttribute<NoEffectAttribute>()?.Reason;

    private static void AddTreeCalls(StringBuilder page)
    {
        page.Append("\n## Behaviour trees\n\nTimes are in ms, distances in ten-thousandths. What lasts wants a `wait` behind it.\n");
        var calls = typeof(MainAgent).GetMethods().Where(call => call.Name.StartsWith("Condition_") || call.Name.StartsWith("Action_"))
            .OrderBy(call => call.Name, StringComparer.Ordinal).ToList();
        AddTable(page, ["call", "gives", "what it is"],
            calls.Select(call => (string[])[$"`{call.Name}({string.Join(", ", call.GetParameters().Select(FormatParameter))})`",
            call.IsDefined(typeof(TakesTimeAttribute)) ? "lasts" : call.ReturnType == typeof(void) ? ""
                : GetReturnTypeName(call.ReturnType), XmlComments.GetSummary(call)]));
        var kinds = calls.SelectMany(call => call.GetParameters().Select(one => one.ParameterType).Append(call.ReturnType)).Where(type => type.IsEnum)
            .Distinct().OrderBy(type => type.Name, StringComparer.Ordinal);
        AddTable(page, ["kind", "values"], kinds.Select(kind =>
            (string[])[kind.Name, string.Join(", ", GetEnumValues(kind).Where(value => FindUnusedReason(value) == null).Select(value => value.Name))]));
    }

    private static string FormatParameter(ParameterInfo parameter) =>
        parameter.ParameterType.IsEnum ? $"{parameter.Name}: {parameter.ParameterType.Name}" : parameter.Name!;

    private static string GetReturnTypeName(Type type) => type.IsEnum ? type.Name : type == typeof(bool) ? "true or false" : "number";

    private static FieldInfo[] GetEnumValues(Type kind) => [.. kind.GetFields(BindingFlags.Public | BindingFlags.Static).Where(value => value.Name != "Max")];

    private static string FormatNumberedValue(FieldInfo value) => $"{Convert.ToInt64(value.GetRawConstantValue())} {value.Name}";

    private static void AddTable(StringBuilder page, string[] columnNames, IEnumerable<string[]> rows)
    {
        page.Append($"\n| {string.Join(" | ", columnNames)} |\n|{string.Concat(columnNames.Select(_ => "---|"))}\n");
        foreach (string[] row in rows)
            page.Append($"| {string.Join(" | ", row)} |\n");
    }
}
