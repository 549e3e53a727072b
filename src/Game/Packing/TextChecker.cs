using System.Text.RegularExpressions;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Packing;

/// <summary>Looks through the texts, dialogues and tips for what players would see as it is written, or not at all.</summary>
internal sealed class TextChecker(ContentIndex content, Script[] scripts)
{
    private const string Language = LuaLoader.Folder + "Language/";

    /// <summary>What a line of a dialogue and a tip may say.</summary>
    private static readonly string[] _fields = ["who", "text", "ends", "lights", "event", "isAside"];

    // Interpreted: compiled ones would be compiled anew at every start, which takes longer than all that they read.
    private static readonly Regex _keys = new(@"\{(\d+|[A-Za-z]\w*)\}"), _values = new(@"%(%|[\d.]*[sdf])");

    /// <summary>With how many values scripts ask for a text, at least.</summary>
    private readonly Dictionary<string, int> _given = scripts.SelectMany(script => script.Code.Calls)
        .Where(call => call is { Function: ScriptCallChecker.GetText, IsOpen: false, Arguments: [{ Text: not null }, _, ..] })
        .GroupBy(call => call.Arguments[0].Text!).ToDictionary(calls => calls.Key, calls => calls.Min(call => call.Arguments.Length - 1));

    /// <summary>What the names in a file of a language are; null for any other.</summary>
    public static string? KindOf(string file) => !file.StartsWith(Language) ? null : file[Language.Length..] switch
    {
        "Dialogues.lua" => ContentIndex.Dialogue,
        "GuideTips.lua" => ContentIndex.Tip,
        _ => ContentIndex.Text,
    };

    public IEnumerable<(int Line, string Text)> Check(Script script)
    {
        var seen = new Dictionary<(int Table, string Name), int>();
        foreach (var (line, _, name, value, table, _) in script.Code.Writes)
        {
            if (!seen.TryAdd((table, name), line))
                yield return (line, $"{name} stands twice: what line {seen[(table, name)]} says is lost");
            if (KindOf(script.File) != ContentIndex.Text && !char.IsAsciiDigit(name[0]) && !IsRead(name) && Hints.Nearest(name, _fields.Where(IsRead)) is { Length: > 0 } meant)
                yield return (line, $"nobody reads {name}{meant}");
            if (value.Text is not { } text)
                continue;
            foreach (Match key in _keys.Matches(text))
                if (!char.IsAsciiDigit(key.Value[1]) && content.Miss(key.Groups[1].Value, ContentIndex.PlayerAction) is { } missing)
                    yield return (line, missing);
            if (_keys.Replace(text, "").Contains('{'))
                yield return (line, "{ is shown as it is written: the key of an action stands in braces, such as {attack}");
            if (TextMarks.FindUnread(text) is { } mark)
                yield return (line, $"{mark} is shown as it is written: it ends no mark, or its name or value is misspelt");
            if (CheckValues(name, text) is { } fault)
                yield return (line, fault);
            // Whoever speaks has a face, but for those who stand for a hero of the title. What ends a tip or shines in it is something that the player can do.
            string? lost = KindOf(script.File) switch
            {
                ContentIndex.Dialogue when name == "who" && text is not ("Hero" or "Teacher") => content.Miss("UI/Face/" + text, typeof(Sprite)),
                ContentIndex.Tip when name is "ends" or "lights" => content.Miss(text, ContentIndex.PlayerAction),
                _ => null,
            };
            if (lost != null)
                yield return (line, lost);
        }
    }

    private bool IsRead(string field) => Array.Exists(scripts, script => script.Code.Words.Contains(field));

    private string? CheckValues(string name, string text)
    {
        if (!text.Contains("%s"))
            return null;
        if (_values.Replace(text, "").Contains('%'))
            return "%s stands for a value here, so write %% for a per cent sign";
        int wanted = _values.Matches(text).Count(value => value.Value != "%%");
        return _given.TryGetValue(name, out int given) && given < wanted ? $"{wanted} values are wanted, but scripts give {given}" : null;
    }
}
