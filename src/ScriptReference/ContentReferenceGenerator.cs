using System.Reflection;
using System.Text;
using Frameward.Game.Battle.Ai;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.ScriptReference;

/// <summary>Generates the documentation page that lists the field names and enum values that content files can use.</summary>
public static class ContentReferenceGenerator
{
    private const string PageHeader = """
        # Names in content files

        This page lists the fields, names and numbers that content files can use. The pages about [levels](levels.md), [heroes and bosses](units.md), [skills](skills.md) and [files](files.md) explain how to use them.

        - Levels: [phases](#phases), [spawn points](#spawn-points), [regions](#regions)
        - Units: [monsters](#monsters), [skills](#skills), [timeline elements](#timeline-elements), [buffs](#buffs), [pets](#pets), [attributes](#attributes), [behaviour trees](#behaviour-trees)
        - [Colours](#colours) and [keys](#keys)

        The page is generated from the code and its comments. Do not edit it. To update it, run:

        ```
        dotnet run --project src/ScriptReference docs/names.md
        ```

        ## Phases

        `intParams` contains the integer parameters, and `stringParams` contains the string parameters.

        - Parameters in brackets are optional.
        - `...` allows more values, but only `AddEntity` uses them.
        - `spawn`, `region` and `entity` are the `Globalid` of an entity in the scene. `phase` and `behaviour` are a `GlobalId`.
        - `fraction` and `speed` are in thousandths.
        - Parameters that start with `is` are 1 for yes and 0 for no.

        """;

    public static string Generate()
    {
        var page = new StringBuilder(PageHeader);
        AddConditionOrActionTable<LevelBehaviorEnterConditionType>(page, "enterCondition", "true when");
        AddConditionOrActionTable<LevelScenePhaseConditionType>(page, "conditions", "true when");
        AddConditionOrActionTable<LevelSceneActionType>(page, "actionList", "effect");
        AddFields<LevelSceneMonsterDatabase>(page, "## Spawn points\n\nThe fields of a scene entity with the `Type` 1. Times are in ms.");
        AddFields<LevelSceneMonsterWaveDatabase>(page, "### `Waves`");
        AddFields<LevelSceneMonsterWaveSwapOp>(page, "### `swapOp`");
        AddFields<SceneRegionConfig>(page, "## Regions\n\nThe fields of a row in `SceneRegionsConfig`. Times are in ms.");
        AddFields<MonsterConfig>(page, "## Monsters\n\nThe most common fields of a row in `MonstersConfig`. Times are in ms.");
        AddFields<SkillConfig>(page, "## Skills\n\nThe most common fields of a row in `SkillsConfig` or `Skill1sConfig` to `Skill6sConfig`. Times are in ms.");
        AddTimelineElements(page);
        AddFields<BuffConfig>(page, "## Buffs\n\nThe most common fields of a row in `BuffsConfig`. Times are in ms.");
        page.Append($"\nThe values of `buffType`: {string.Join(", ", GetEnumFields(typeof(BUFF_TYPE)).Select(FormatEnumValue))}. ")
            .Append("The [glossary](glossary.md#buffs-and-scripts) explains unusual names.\n");
        AddFields<PetConfig>(page, "## Pets\n\nThe fields of a row in `PetsConfig`.");
        page.Append("\n## Attributes\n\nEquipment, buffs and levels refer to an attribute by its `mainType` and `subType`.\n");
        AddTable(page, ["`mainType`", "`subType`"], GetEnumFields(typeof(BATTLE_ATTR_TYPE)).Select(kind => (string[])
            [$"{Convert.ToInt64(kind.GetRawConstantValue())}",
                string.Join(", ", GetEnumFields(kind.GetCustomAttribute<RefersToAttribute>()!.TargetType)
                    .Select(one => FormatEnumValue(one) + (GetNoEffectReason(one) is { } why ? $" ({why})" : "")))]));
        AddBehaviorTreeFunctions(page);
        page.Append($"\n## Colours\n\n{string.Join(", ", Palette.Names)}\n\n## Keys\n\n{string.Join(", ", GetEnumFields(typeof(Key)).Skip(1).Select(key => key.Name))}\n");
        return page.ToString();
    }

    private static void AddFields<T>(StringBuilder page, string heading)
    {
        page.Append($"\n{heading}\n");
        AddTable(page, ["field", "meaning"], typeof(T).GetFields().Where(field => XmlComments.GetSummary(field) != "")
            .Select(field => (string[])[$"`{field.Name}`", GetFieldDescription(field)]));
    }

    private static void AddTimelineElements(StringBuilder page)
    {
        page.Append("\n## Timeline elements\n\nThe elements of a skill's timeline in `Config/SkillAction`. ")
            .Append("Each element is active from `startFrame` to `endFrame`. A second has 30 frames, and other times are in ms.\n");
        var variants = typeof(ISkillActionElement).GetCustomAttribute<KnownTypesAttribute>()!;
        AddTable(page, ["`type`", "use"], variants.Classes.Concat(variants.JsonOnlyClasses)
            .Select(type => (Element: (ISkillActionElement)Activator.CreateInstance(type)!, Use: XmlComments.GetSummary(type)))
            .Where(entry => entry.Element.type != default).OrderBy(entry => entry.Element.type.ToString(), StringComparer.Ordinal)
            .Select(entry => (string[])[$"`{entry.Element.type}`", entry.Use]));
        page.Append("\nThe most common fields of the most important elements:\n");
        AddFields<SkillActionAnimationItem>(page, "### `Animation`");
        AddFields<SkillActionEffectItem>(page, "### `Effect`");
        AddFields<AttackActionBoxItem>(page, "### `AttackBox`\n\nThe field `attackBoxes` contains a box for each frame that hits, with these fields:");
        AddFields<SkillActionPropModifyItem>(page, "### `PropModify`");
        AddFields<SkillActionTrajectoryItem>(page, "### `Trajectory`");
        AddFields<SkillActionBuffItem>(page, "### `Buff`");
    }

    private static void AddConditionOrActionTable<T>(StringBuilder page, string list, string meaning) where T : Enum
    {
        page.Append($"\n### `{list}`\n");
        AddTable(page, ["name", "parameters", meaning], GetEnumFields(typeof(T))
            .Select(entry => (string[])[$"`{entry.Name}`", FormatParameterNames(entry), XmlComments.GetDescription(entry)]));
    }

    private static string FormatParameterNames(FieldInfo entry) => entry.GetCustomAttribute<ParameterNamesAttribute>() is { } parameterNames
        ? $"{(parameterNames.IntParameterNames == "" ? "" : $"`{parameterNames.IntParameterNames}`")} {(parameterNames.StringParameterNames == "" ? "" : $"strings `{parameterNames.StringParameterNames}`")}".Trim() : "";

    private static string GetFieldDescription(FieldInfo field)
    {
        string meaning = XmlComments.GetSummary(field);
        if (field.GetCustomAttribute<MeasurementUnitAttribute>() is { } unit and not MillisecondsAttribute)
            meaning += " " + XmlComments.FormatAsSentence(unit.Description);
        return field.GetCustomAttributes<RefersToAttribute>().Select(names => names.TargetType).Append(field.FieldType)
            .FirstOrDefault(kind => kind.IsEnum) is { } kind
            ? string.Join("<br>", GetEnumFields(kind).Select(FormatValueWithDescription).Prepend(meaning)) : meaning;
    }

    private static string FormatValueWithDescription(FieldInfo value) =>
        XmlComments.GetDescription(value) is [_, ..] meaning ? $"{FormatEnumValue(value)}: {meaning}" : FormatEnumValue(value);

    private static string? GetNoEffectReason(FieldInfo value) => value.GetCustomAttribute<NoEffectAttribute>()?.Reason;

    private static void AddBehaviorTreeFunctions(StringBuilder page)
    {
        page.Append("\n## Behaviour trees\n\nTimes are in ms, and distances are in ten-thousandths of a metre. Without a target, distances are -1. Actions that take time must be followed by a `wait`.\n");
        var calls = typeof(MainAgent).GetMethods().Where(call => call.Name.StartsWith("Condition_") || call.Name.StartsWith("Action_"))
            .OrderBy(call => call.Name, StringComparer.Ordinal).ToList();
        AddTable(page, ["call", "returns", "description"],
            calls.Select(call => (string[])[$"`{call.Name}({string.Join(", ", call.GetParameters().Select(FormatParameter))})`",
            call.IsDefined(typeof(LongRunningAttribute)) ? "takes time" : call.ReturnType == typeof(void) ? ""
                : FormatReturnType(call.ReturnType), XmlComments.GetSummary(call)]));
        var kinds = calls.SelectMany(call => call.GetParameters().Select(one => one.ParameterType).Append(call.ReturnType)).Where(type => type.IsEnum)
            .Distinct().OrderBy(type => type.Name, StringComparer.Ordinal);
        AddTable(page, ["type", "values"], kinds.Select(kind =>
            (string[])[kind.Name, string.Join(", ", GetEnumFields(kind).Where(value => GetNoEffectReason(value) == null).Select(value => value.Name))]));
    }

    private static string FormatParameter(ParameterInfo parameter) =>
        parameter.ParameterType.IsEnum ? $"{parameter.Name}: {parameter.ParameterType.Name}" : parameter.Name!;

    private static string FormatReturnType(Type type) => type.IsEnum ? type.Name : type == typeof(bool) ? "true or false" : "number";

    private static FieldInfo[] GetEnumFields(Type kind) =>
        [.. kind.GetFields(BindingFlags.Public | BindingFlags.Static).Where(value => !value.Name.Equals("Max", StringComparison.OrdinalIgnoreCase))];

    private static string FormatEnumValue(FieldInfo value) => $"{Convert.ToInt64(value.GetRawConstantValue())} {value.Name}";

    private static void AddTable(StringBuilder page, string[] columnNames, IEnumerable<string[]> rows)
    {
        page.Append($"\n| {string.Join(" | ", columnNames)} |\n|{string.Concat(columnNames.Select(_ => "---|"))}\n");
        foreach (string[] row in rows)
            page.Append($"| {string.Join(" | ", row)} |\n");
    }
}
