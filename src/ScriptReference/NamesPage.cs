using System.Reflection;
using System.Text;
using Frameward.Game.Battle.Ai;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;

namespace Frameward.ScriptReference;

/// <summary>Writes all that content files can name and that stands in none of them, as a page for designers.</summary>
public static class NamesPage
{
    private const string Head = """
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
        var page = new StringBuilder(Head);
        AddSteps<LevelBehaviorEnterConditionType>(page, "enterCondition", "holds when");
        AddSteps<LevelScenePhaseConditionType>(page, "conditions", "holds when");
        AddSteps<LevelSceneActionType>(page, "actionList", "does");
        AddFields<LevelSceneMonsterDatabase>(page, "## Spawn points\n\nThe fields of an entity of the `Type` 1 in the scene. Times are in ms.");
        AddFields<LevelSceneMonsterWaveDatabase>(page, "### `Waves`");
        AddFields<LevelSceneMonsterWaveSwapOp>(page, "### `swapOp`");
        AddFields<SceneRegionConfig>(page, "## Regions\n\nThe fields of a row of `SceneRegionsConfig`. Times are in ms.");
        AddFields<PetConfig>(page, "## Pets\n\nThe fields of a row of `PetsConfig`.");
        AddFields<BuffConfig>(page, "## Buffs\n\nThe fields of a row of `BuffsConfig` that every buff has to do with. Times are in ms.");
        page.Append("\n## Attributes\n\nBy the two numbers with which equipment, buffs and levels name them.\n");
        AddTable(page, ["`mainType`", "`subType`"], ValuesOf(typeof(BATTLE_ATTR_TYPE)).Select(kind => (string[])
            [$"{Convert.ToInt64(kind.GetRawConstantValue())}", string.Join(", ", ValuesOf(kind.GetCustomAttribute<NamesAttribute>()!.Kind).Select(one => Numbered(one) + (WhyInVain(one) is { } why ? $" ({why})" : "")))]));
        AddCalls(page);
        page.Append($"\n## Colours\n\n{string.Join(", ", Palette.Names)}\n\n## Keys\n\n{string.Join(", ", ValuesOf(typeof(Key)).Skip(1).Select(key => key.Name))}\n");
        return page.ToString();
    }

    private static void AddFields<T>(StringBuilder page, string head)
    {
        page.Append($"\n{head}\n");
        AddTable(page, ["field", "what it says"], typeof(T).GetFields().Where(field => Comments.Summary(field) != "").Select(field => (string[])[$"`{field.Name}`", MeaningOf(field)]));
    }

    private static void AddSteps<T>(StringBuilder page, string list, string meaning) where T : Enum
    {
        page.Append($"\n### `{list}`\n");
        AddTable(page, ["name", "takes", meaning], ValuesOf(typeof(T)).Select(step => (string[])[$"`{step.Name}`", TakenBy(step), Comments.Meaning(step)]));
    }

    private static string TakenBy(FieldInfo step) => step.GetCustomAttribute<TakesAttribute>() is { } takes
        ? $"{(takes.Ints == "" ? "" : $"`{takes.Ints}`")} {(takes.Texts == "" ? "" : $"texts `{takes.Texts}`")}".Trim() : "";

    private static string MeaningOf(FieldInfo field)
    {
        string meaning = Comments.Summary(field);
        if (field.GetCustomAttribute<UnitAttribute>() is { } unit and not MillisecondsAttribute)
            meaning += " " + Comments.Sentence(unit.Hint);
        return field.GetCustomAttributes<NamesAttribute>().Select(names => names.Kind).Append(field.FieldType).FirstOrDefault(kind => kind.IsEnum) is { } kind
            ? string.Join("<br>", ValuesOf(kind).Select(WithMeaning).Prepend(meaning)) : meaning;
    }

    private static string WithMeaning(FieldInfo value) => Comments.Meaning(value) is [_, ..] meaning ? $"{Numbered(value)}: {meaning}" : Numbered(value);

    private static string? WhyInVain(FieldInfo value) => value.GetCustomAttribute<InVainAttribute>()?.Why;

    private static void AddCalls(StringBuilder page)
    {
        page.Append("\n## Behaviour trees\n\nTimes are in ms, distances in ten-thousandths. What lasts wants a `wait` behind it.\n");
        var calls = typeof(MainAgent).GetMethods().Where(call => call.Name.StartsWith("Condition_") || call.Name.StartsWith("Action_")).OrderBy(call => call.Name, StringComparer.Ordinal).ToList();
        AddTable(page, ["call", "gives", "what it is"], calls.Select(call => (string[])[$"`{call.Name}({string.Join(", ", call.GetParameters().Select(Written))})`",
            call.IsDefined(typeof(TakesTimeAttribute)) ? "lasts" : call.ReturnType == typeof(void) ? "" : WordFor(call.ReturnType), Comments.Summary(call)]));
        var kinds = calls.SelectMany(call => call.GetParameters().Select(one => one.ParameterType).Append(call.ReturnType)).Where(type => type.IsEnum).Distinct().OrderBy(type => type.Name, StringComparer.Ordinal);
        AddTable(page, ["kind", "values"], kinds.Select(kind => (string[])[kind.Name, string.Join(", ", ValuesOf(kind).Where(value => WhyInVain(value) == null).Select(value => value.Name))]));
    }

    private static string Written(ParameterInfo parameter) => parameter.ParameterType.IsEnum ? $"{parameter.Name}: {parameter.ParameterType.Name}" : parameter.Name!;

    private static string WordFor(Type type) => type.IsEnum ? type.Name : type == typeof(bool) ? "true or false" : "number";

    private static FieldInfo[] ValuesOf(Type kind) => [.. kind.GetFields(BindingFlags.Public | BindingFlags.Static).Where(value => value.Name != "Max")];

    private static string Numbered(FieldInfo value) => $"{Convert.ToInt64(value.GetRawConstantValue())} {value.Name}";

    private static void AddTable(StringBuilder page, string[] heads, IEnumerable<string[]> rows)
    {
        page.Append($"\n| {string.Join(" | ", heads)} |\n|{string.Concat(heads.Select(_ => "---|"))}\n");
        foreach (string[] row in rows)
            page.Append($"| {string.Join(" | ", row)} |\n");
    }
}
