using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Looks through the texts, dialogues and tips for what players would see as it is written, or not at all.</summary>
internal sealed class TextChecker(ContentIndex content, Script[] scripts, Func<string, string, string?> whyUnheard)
{
    private const string Language = LuaLoader.Folder + "Language/";

    /// <summary>What a line of a dialogue and a tip may say.</summary>
    private static readonly string[] _fields = ["who", "text", "ends", "lights", "event", "isAside"];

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

    public IEnumerable<Finding> Check(Script script)
    {
        var seen = new Dictionary<string, int>();
        if (KindOf(script.File) != ContentIndex.Text)
            foreach (var lines in script.Code.Writes.GroupBy(write => write.Table))
                if (lines.Any(field => _fields.Contains(field.Name)) && !lines.Any(field => field.Name == "text") && IsRead("text"))
                    yield return new(lines.First().Line, "it says nothing: a text is missing");
        foreach (var (line, _, name, value, table, _) in script.Code.Writes)
        {
            if (!seen.TryAdd($"{table}/{name}", line))
                yield return new(line, $"{name} stands twice: what line {seen[$"{table}/{name}"]} says is lost");
            if (KindOf(script.File) != ContentIndex.Text && name is [not (>= '0' and <= '9'), ..] && !IsRead(name) && Hints.Nearest(name, _fields.Where(IsRead)) is { Length: > 0 } meant)
                yield return new(line, $"nobody reads {name}{meant}");
            if (name == "ends" && value.Number > Units.MostSeconds)
                yield return new(line, $"seconds belong here: {value.Number} are {value.Number / 60:0} minutes");
            if (value.Text is not { } text)
                continue;
            for (int at = text.IndexOf('{'); at >= 0; at = text.IndexOf('{', at + 1))
            {
                string key = string.Concat(text.Skip(at + 1).TakeWhile(char.IsAsciiLetterOrDigit));
                if (key == "" || text.ElementAtOrDefault(at + key.Length + 1) != '}')
                    yield return new(line, "{ is shown as it is written: the key of an action stands in braces, such as {attack}");
                else if ((char.IsAsciiDigit(key[0]) ? WhyUnfilled(name, key) : content.Miss(key, ContentIndex.PlayerAction)) is { } missing && !IsFilled(key))
                    yield return new(line, missing);
            }
            if (text.Contains('<') && TextMarks.FindUnread(text) is { } mark)
                yield return new(line, $"{mark} is shown as it is written: it ends no mark, or its name or value is misspelt");
            if (CheckValues(name, text) is { } fault)
                yield return new(line, fault);
            // Whoever speaks has a face, but for those who stand for a hero of the title. What ends a tip or shines in it is something that the player can do.
            string? lost = KindOf(script.File) switch
            {
                ContentIndex.Dialogue when name == "who" && text is not ("Hero" or "Teacher") => content.Miss("UI/Face/" + text, typeof(Sprite)),
                ContentIndex.Tip when name is "ends" or "lights" => content.Miss(text, ContentIndex.PlayerAction),
                ContentIndex.Tip when name == "event" => whyUnheard(text, SendsAttribute.Levels),
                _ => null,
            };
            if (lost != null)
                yield return new(line, lost);
        }
    }

    /// <summary>Why the program puts no value in the place of a number in braces. Scripts may fill their texts in a way of their own.</summary>
    private static string? WhyUnfilled(string name, string number) => Enum.TryParse(name, out ProgramText text) && Enum.IsDefined(text) && int.TryParse(number, out int place) && place >= (int)text
        ? $"{{{number}}} is shown as it is written: the program gives only {string.Join(", ", Enumerable.Range(0, (int)text).Select(one => $"{{{one}}}"))}" : null;

    /// <summary>Whether a script may put something of its own in the place of a word in braces.</summary>
    private bool IsFilled(string word) => Array.Exists(scripts, script => KindOf(script.File) == null && (script.Makes(word) || script.Code.Texts.ContainsKey($"{{{word}}}")));

    private bool IsRead(string field) => Array.Exists(scripts, script => script.Code.Words.Contains(field));

    private string? CheckValues(string name, string text)
    {
        if (!text.Contains("%s"))
            return null;
        int wanted = 0;
        for (int at = text.IndexOf('%'); at >= 0; at = text.IndexOf('%', at + 1))
        {
            while (text.ElementAtOrDefault(at + 1) is '.' or (>= '0' and <= '9'))
                at++;
            char kind = text.ElementAtOrDefault(++at);
            if (kind is not ('%' or 's' or 'd' or 'f'))
                return "%s stands for a value here, so write %% for a per cent sign";
            wanted += kind == '%' ? 0 : 1;
        }
        return _given.TryGetValue(name, out int given) && given < wanted ? $"{wanted} values are wanted, but scripts give {given}" : null;
    }
}
