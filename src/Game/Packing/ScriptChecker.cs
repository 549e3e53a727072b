using System.Reflection;
using System.Text.RegularExpressions;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Packing;

/// <summary>Takes in what the scripts hold for the rest of the content, such as texts, and looks for what they name that is not there. It runs none.</summary>
internal sealed class ScriptChecker
{
    public const string BattleScripts = LuaLoader.Folder + "pandora/";

    private const string Title = LuaLoader.Folder + "App/Offer.lua";
    private const string Language = LuaLoader.Folder + "Language/", Dialogues = Language + "Dialogues.lua", Tips = Language + "GuideTips.lua";

    /// <summary>Those that the program brings along.</summary>
    private static readonly string[] _modules = ["cjson", "cjson.safe", "pb"];

    // Interpreted: compiled ones would be compiled anew at every start, which takes longer than all that they read.
    private static readonly Regex
        _words = new(@"\w+"),
        _keys = new(@"(?:^|[{,])\s*(?:\[[""']?)?(\w+)(?:[""']?\])?\s*="), // the keys of a table: a word, a number or a text
        _fields = new(@"\b(\w+)\s*=\s*[""']?([^""',}]+)"),
        _actions = new(@"(?:\b(?:ends|lights)\s*=\s*[""']|\{)(\w+)[""'}]"),
        _functions = new(@"^function \w+[:.](\w+)"), // the head of a function that belongs to a table
        _ownCalls = new(@"\bself:(\w+)"),
        _parts = new(@"[""'](\w+)(?:[""']\s*\.\.|%)|\.\.\s*[""'](\w+)[""']"), // the beginning or the end of a text that is put together
        _longComment = new(@"--\[(=*)\[.*?\]\1\]", RegexOptions.Singleline),
        _required = new(@"(?:\brequire\s*\(?\s*|,\s*(?=""Views\.))[""']([\w.]+)[""']"), // what is required, now or by the list of the views
        _uses = new(@"(?<![\w.:])([A-Z]\w+)([.:])(\w+)(?:[.:](\w+))?"), // Class.Member, or Class.Instance and what is asked of that
        _calls = new(@"\bPandoraSystem\.(\w+)(?:\(([^()]*))?"),
        _numbers = new(@"^local ([\w, ]+) = ([\d, ]+)$");

    /// <summary>What a line of the title needs besides its name, by the word before it.</summary>
    private static readonly IReadOnlyDictionary<string, Type> _looks =
        new Dictionary<string, Type> { ["job"] = typeof(JobConfig), ["face"] = typeof(Sprite), ["figure"] = typeof(Template), ["weapon"] = typeof(Template) };

    private readonly Dictionary<string, Type> _classes = LuaClasses.ByOwnName.ToDictionary(type => type.Name);
    private readonly HashSet<string> _listed = []; // kinds of members that the index has by now
    private readonly ContentIndex _content;
    private readonly Func<string, string> _read;
    private readonly List<(string File, string[] Lines)> _scripts;
    private List<(string First, string Last)>? _made; // texts that scripts put together, by their beginning or end

    public ScriptChecker(ContentIndex content, IEnumerable<string> files, Func<string, string> read)
    {
        (_content, _read) = (content, read);
        _scripts = [.. files.Where(file => file.StartsWith(LuaLoader.Folder) && file.EndsWith(".lua")).Select(file => (file, WithoutComments(read(file))))];
        foreach (var (file, lines) in _scripts)
            if (file == LuaLoader.Folder + "CsharpBridge.lua")
                content.Add(ContentIndex.BridgeFunction, lines.SelectMany(line => _words.Matches(line)).Select(word => word.Value));
            else if (file == LuaLoader.Folder + "App/Keys.lua")
                content.Add(ContentIndex.PlayerAction, lines.SelectMany(line => _keys.Matches(line)).Select(key => key.Groups[1].Value));
            else if (file.StartsWith(Language))
                content.Add(KindOf(file), lines.SelectMany(line => _keys.Matches(line)).Select(key => key.Groups[1].Value));
    }

    /// <summary>Whether a text stands in any script, as an argument, in a tip or as a constant, or one may put it together.</summary>
    public bool Says(string text) =>
        _scripts.Exists(script => Array.Exists(script.Lines, line => line.Contains($"\"{text}\"") || line.Contains($"'{text}'")))
        || (_made ??= [.. from script in _scripts from line in script.Lines from Match part in _parts.Matches(line) select (part.Groups[1].Value, part.Groups[2].Value)])
            .Exists(part => part.First != "" ? text.StartsWith(part.First) : text.EndsWith(part.Last));

    /// <summary>Whether a script below a folder uses a function or a number, so that it may do what nothing else does. To make a function is not to use it.</summary>
    public bool Uses(string word, string folder = LuaLoader.Folder)
    {
        var uses = new Regex($@"\b{word}\b");
        return _scripts.Exists(script => script.File.StartsWith(folder) && Array.Exists(script.Lines, line => line.Contains(word) && uses.IsMatch(_functions.Replace(line, ""))));
    }

    /// <param name="battleScripts">Those that the tables name.</param>
    public IEnumerable<SourceMistake> Check(IReadOnlyCollection<string?> battleScripts)
    {
        foreach (var (file, lines) in _scripts)
        {
            var constants = new Dictionary<string, string>();
            for (int i = 0; i < lines.Length; i++)
                foreach (string text in file switch
                {
                    Title => CheckTitle(lines[i]),
                    Dialogues => CheckSpeakers(lines[i]),
                    Tips => CheckTip(lines[i]),
                    _ => CheckCode(lines[i], lines, constants),
                })
                    yield return new SourceMistake(file, i + 1, "", text, IsWarning: true);
            string name = Path.GetFileNameWithoutExtension(file);
            if (file.StartsWith(BattleScripts) && battleScripts.Contains(name) && !lines.Any(line => line.StartsWith(name + " =")))
                yield return new SourceMistake(file, 1, "", $"the script must make a global table {name}, named like its file", IsWarning: true);
        }
        foreach (var mistake in CheckFunctions(battleScripts).Concat(CheckGlobals()))
            yield return mistake;
    }

    /// <summary>A function of a battle script that nobody calls is a hook or a listener whose name is misspelt, there or where it is named.</summary>
    private IEnumerable<SourceMistake> CheckFunctions(IReadOnlyCollection<string?> battleScripts)
    {
        var scripts = _scripts.FindAll(script => script.File.StartsWith(BattleScripts));
        HashSet<string> made = [.. scripts.SelectMany(script => script.Lines).Select(line => _functions.Match(line).Groups[1].Value)];
        foreach (var (file, lines) in scripts)
            for (int i = 0; i < lines.Length; i++)
                foreach (Match call in _ownCalls.Matches(lines[i]))
                    if (!made.Contains(call.Groups[1].Value) && !IsMade(call.Groups[1].Value))
                        yield return new SourceMistake(file, i + 1, "", $"there is no function {call.Groups[1].Value}{Hints.Nearest(call.Groups[1].Value, made)}", IsWarning: true);
        HashSet<string> called = [.. PandoraScript.Hooks, .. scripts.SelectMany(script => script.Lines).SelectMany(line => _words.Matches(_functions.Replace(line, ""))).Select(word => word.Value)];
        foreach (var (file, lines) in scripts.Where(script => battleScripts.Contains(Path.GetFileNameWithoutExtension(script.File)))) // others lend theirs
            for (int i = 0; i < lines.Length; i++)
                if (_functions.Match(lines[i]) is { Success: true } function && !IsCalled(function.Groups[1].Value))
                    yield return new SourceMistake(file, i + 1, "", $"nobody calls {function.Groups[1].Value}{Hints.Nearest(function.Groups[1].Value, called)}", IsWarning: true);

        bool IsCalled(string name) => called.Contains(name) || name.StartsWith("__") || Says(name) || Uses(name); // views may ask a battle script
    }

    /// <summary>A global that nobody makes is nil: mostly a local whose name is misspelt, or was left behind when lines were copied.</summary>
    private IEnumerable<SourceMistake> CheckGlobals()
    {
        var reads = _scripts.Where(script => script.File.StartsWith(BattleScripts)).SelectMany(script => LuaGlobals.ReadBy(_read(script.File)).Select(read => (Script: script, read.Line, read.Name))).ToList();
        if (reads.Count == 0)
            return [];
        HashSet<string> missing = [.. reads.Select(read => read.Name).Distinct().Except(LuaGlobals.Given()).Where(name => !IsMade(name))];
        return
            from read in reads
            where missing.Contains(read.Name)
            let words = read.Script.Lines.SelectMany(line => _words.Matches(line)).Select(word => word.Value).Where(word => word != read.Name)
            select new SourceMistake(read.Script.File, read.Line, "", $"there is no global {read.Name}{Hints.Nearest(read.Name, words)}", IsWarning: true);
    }

    /// <summary>Whether any script makes something of that name: a function, a field or a global, alone or with others.</summary>
    private bool IsMade(string name)
    {
        var makes = new Regex($@"\bfunction\s+([\w.]+[.:])?{name}\s*\(|(?<!\blocal\s[\w\s,]*)\b{name}\s*(,[\w\s,.]*)?=(?!=)");
        return _scripts.Exists(script => Array.Exists(script.Lines, line => line.Contains(name) && makes.IsMatch(line))) || Says(name);
    }

    /// <summary>Whether a script has something of its own that bears the name of a class. A local that only shortens the way to the class is none.</summary>
    private static bool IsOwn(string name, string[] lines)
    {
        var makes = new Regex($@"\blocal\s[\w\s,]*\b{name}\b(?!\s*=\s*{name}\b)");
        return Array.Exists(lines, line => line.Contains(name) && makes.IsMatch(line));
    }

    private static string KindOf(string file) => file switch
    {
        Dialogues => ContentIndex.Dialogue,
        Tips => ContentIndex.Tip,
        _ => ContentIndex.Text,
    };

    private static string[] WithoutComments(string script)
    {
        if (script.Contains("--["))
            script = _longComment.Replace(script, static comment => new string('\n', comment.Value.Count(static letter => letter == '\n')));
        return [.. script.Split('\n').Select(static line => line.IndexOf("--", StringComparison.Ordinal) is >= 0 and var comment ? line[..comment] : line)];
    }

    private IEnumerable<string> CheckCode(string line, string[] script, Dictionary<string, string> constants)
    {
        if (line.Contains("require") || line.Contains("\"Views."))
            foreach (Match module in _required.Matches(line))
                if (!_modules.Contains(module.Groups[1].Value)
                    && _content.Miss(LuaLoader.Folder + module.Groups[1].Value.Replace('.', '/'), typeof(TextAsset)) is { } text)
                    yield return text;
        if (line.Split("View.define { layout = \"") is [_, var layout] && _content.Miss("UI/View/" + layout.Split('"')[0], typeof(Template)) is { } lost)
            yield return lost;
        if (line.StartsWith("local ") && _numbers.Match(line) is { Success: true } numbers)
            foreach (var (name, value) in numbers.Groups[1].Value.Split(',').Zip(numbers.Groups[2].Value.Split(',')))
                constants[name.Trim()] = value.Trim();
        foreach (Match use in _uses.Matches(line))
            if (_classes.TryGetValue(use.Groups[1].Value, out var type) && (MissMember(type, use.Groups[3].Value, use.Groups[4].Value) ?? MissDot(use)) is { } mistake && !IsOwn(type.Name, script))
                yield return mistake;
        if (line.Contains(nameof(PandoraSystem)))
            foreach (Match call in _calls.Matches(line))
                foreach (string text in CheckCall(call.Groups[1].Value, call.Groups[2].Value, constants))
                    yield return text;
    }

    /// <summary>What is wrong with a member of a class, or with one of the object that its Instance is; null when nothing is.</summary>
    private string? MissMember(Type type, string name, string next)
    {
        const BindingFlags statics = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;
        if (next != "" && name == "Instance" && type.GetProperty(name, statics) is { } instance)
            return Miss(next, $"{type.Name}.{name} member", () => instance.PropertyType.GetMembers());
        return Miss(name, $"{type.Name} {(type.IsEnum ? "value" : "member")}", () => type.GetMembers(statics));
    }

    /// <summary>A colon hands a function what stands before it, and that of a class expects something else there.</summary>
    private static string? MissDot(Match use) => use.Groups[2].Value == "." ? null : $"a dot belongs here: {use.Groups[1].Value}.{use.Groups[3].Value}";

    private string? Miss(string name, string kind, Func<MemberInfo[]> members)
    {
        if (_listed.Add(kind))
            _content.Add(kind, members().Select(member => member.Name));
        return _content.Miss(name, kind);
    }

    /// <summary>Whether the tables have the buffs and skills whose numbers a function of the battle is given.</summary>
    private IEnumerable<string> CheckCall(string function, string arguments, Dictionary<string, string> constants)
    {
        if (typeof(PandoraSystem).GetMember(function) is [MethodInfo method])
            foreach (var (parameter, argument) in method.GetParameters().Zip(arguments.Split(',')))
            {
                string value = constants.GetValueOrDefault(argument.Trim(), argument.Trim());
                var kind = parameter.Name switch { "buffId" => typeof(BuffConfig), "skillId" => typeof(SkillConfig), _ => null };
                if (kind != null && int.TryParse(value, out int id) && id > 0 && _content.Miss(value, kind) is { } text)
                    yield return text;
            }
    }

    /// <summary>Whoever speaks in a dialogue has a face, but for those who stand for a hero of the title.</summary>
    private IEnumerable<string> CheckSpeakers(string line) =>
        _fields.Matches(line).Where(field => field.Groups[1].Value == "who" && field.Groups[2].Value is not ("Hero" or "Teacher"))
            .Select(field => _content.Miss("UI/Face/" + field.Groups[2].Value, typeof(Sprite))).OfType<string>();

    /// <summary>What ends a tip, shines in it or stands in its text for a key is something that the player can do.</summary>
    private IEnumerable<string> CheckTip(string line) =>
        from action in _actions.Matches(line)
        let text = _content.Miss(action.Groups[1].Value, ContentIndex.PlayerAction)
        where text != null
        select text;

    /// <summary>A level or, with a job, a hero needs a file of the local server and two texts.</summary>
    private IEnumerable<string> CheckTitle(string line)
    {
        var fields = _fields.Matches(line).ToDictionary(field => field.Groups[1].Value, field => field.Groups[2].Value);
        if (!line.TrimStart().StartsWith('{') || !fields.TryGetValue("name", out string? name))
            return [];
        var (folder, text) = fields.ContainsKey("job") ? (BattleSetup.HeroFolder, "Hero_") : (BattleSetup.Folder, "Setup_");
        string?[] missing =
        [
            _content.Miss(folder + name, typeof(TextAsset)), _content.Miss(text + name, ContentIndex.Text), _content.Miss($"{text}{name}_About", ContentIndex.Text),
            .. _looks.Where(look => fields.ContainsKey(look.Key)).Select(look => _content.Miss(fields[look.Key], look.Value)),
        ];
        return missing.OfType<string>();
    }
}
