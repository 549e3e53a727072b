using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Reports references in scripts that lead nowhere and calls that always fail. It does not run the scripts, and skips what depends on values at run time.</summary>
internal sealed class ScriptChecker
{
    public const string BattleScripts = LuaLoader.ScriptFolder + "pandora/";

    private const string Language = LuaLoader.ScriptFolder + "Language/", Bridge = LuaLoader.ScriptFolder + "CsharpBridge.lua";

    /// <summary>The modules that the program adds.</summary>
    private static readonly string[] _builtInModules = ["cjson", "cjson.safe", "pb"];

    /// <summary>The globals that the program sets after it has bound its classes, and the classes by which a script recognises the program.</summary>
    private static readonly string[] _laterGlobals = ["Frames", "GameMain", "VerifyServerEnv"];

    /// <summary>The globals whose functions return something else on each machine.</summary>
    private static readonly string[] _differing = ["os", "Clock", "Frames", "Preferences", "Input", "RandomSource"];

    /// <summary>The functions of "math" whose last digit can differ between machines.</summary>
    private static readonly string[] _inexact = ["exp", "log", "log10", "pow", "sin", "cos", "tan", "asin", "acos", "atan", "atan2", "sinh", "cosh", "tanh"];

    private readonly ContentIndex _content;
    private readonly Script[] _scripts;
    private readonly HashSet<string> _assigned, _strings;
    private readonly bool _setsGlobalsByName;

    public ScriptChecker(ContentIndex content, Script[] scripts)
    {
        (_content, _scripts) = (content, scripts);
        _assigned = [.. scripts.SelectMany(script => script.Code.Assigned)];
        _strings = [.. scripts.SelectMany(script => script.Code.Strings)];
        _setsGlobalsByName = Array.Exists(scripts, script => script.Code.Uses.Exists(use => use.Path is ["_G"] or ["setfenv"] or ["getfenv"]));
        foreach (var script in scripts)
        {
            var names = script.Code.Keys.Select(key => key.Name).Concat(script.Code.Assigned.Select(path => path[(path.LastIndexOf('.') + 1)..]));
            if (script.File == Bridge) // some of its functions are created from a list of names in a string
                content.Add(ContentIndex.BridgeFunction, names.Concat(script.Code.Strings.SelectMany(text => text.Split((char[]?)null))));
            else if (script.File.StartsWith(Language))
                content.Add(script.Name switch { "Dialogues" => ContentIndex.Dialogue, "GuideTips" => ContentIndex.Tip, _ => ContentIndex.Text }, names);
        }
    }

    /// <param name="battleScripts">The names of the battle scripts that tables refer to.</param>
    public IEnumerable<SourceMistake> Check(IReadOnlyCollection<string?> battleScripts)
    {
        using var game = new GameMembers(_assigned);
        var calls = new CallChecker(_content, game);
        foreach (var script in _scripts)
        {
            var code = script.Code;
            var findings = CheckKeys(code).Concat(CheckGlobals(script, game)).Concat(code.Uses.SelectMany(calls.Check)).Concat(code.Uses.SelectMany(use => CheckReference(code, use, game)));
            if (script.IsForBattles)
                findings = findings.Concat(CheckBattleScript(script, battleScripts.Contains(script.Name)));
            foreach (var (line, text) in findings.Distinct())
                yield return new SourceMistake(script.File, line, "", text, IsWarning: true);
        }
    }

    private static IEnumerable<(int Line, string Text)> CheckKeys(LuaCode code)
    {
        var lines = new Dictionary<(int, string), int>();
        foreach (var key in code.Keys)
            if (!lines.TryAdd((key.Table, key.Name), key.Line))
                yield return (key.Line, $"{key.Name} is already set in line {lines[(key.Table, key.Name)]}, and that value is lost");
    }

    /// <summary>Reports globals that are called or indexed although nothing sets them. A script that also reads such a global on its own may test whether it exists.</summary>
    private IEnumerable<(int Line, string Text)> CheckGlobals(Script script, GameMembers game)
    {
        if (_setsGlobalsByName || !script.IsForBattles && !GameMembers.HasAllClasses)
            return [];
        var tested = script.Code.Uses.Where(use => use is { IsGlobal: true, Path.Length: 1, Arguments: null }).Select(use => use.Path[0]).ToHashSet();
        return from use in script.Code.Uses
               let name = use.Path[0]
               where use.IsGlobal && !tested.Contains(name) && !_strings.Contains(name) && !_laterGlobals.Contains(name) && !game.HasGlobal(name)
               select (use.Line, $"there is no variable {name}");
    }

    /// <summary>Reports modules and texts that do not exist.</summary>
    private IEnumerable<(int Line, string Text)> CheckReference(LuaCode code, LuaCode.Use use, GameMembers game)
    {
        if (use.Arguments is not [{ Constant: string name, Line: var line }, ..])
            yield break;
        if (use is { Path: ["require"], IsGlobal: true } && !_builtInModules.Contains(name) && !game.HasGlobal(name) // Lua's own libraries are modules too
            && _content.Check(LuaLoader.ScriptFolder + name.Replace('.', '/'), typeof(TextAsset)) is { } missing)
            yield return (line, missing);
        // "get" returns a string without a text as it is. One like "Den_Head" can only be a key.
        if (use.Path is ["Text", "get"] && code.Strings.Contains("Ui.Text") && name.Contains('_') && name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_')
            && !Array.Exists(_scripts, script => script.Code.LinesOf(name).Any()) // a script can add texts of its own
            && _content.Check(name, ContentIndex.Text) is { } text)
            yield return (line, text);
    }

    private IEnumerable<(int Line, string Text)> CheckBattleScript(Script script, bool isNamed)
    {
        if (isNamed && !_assigned.Contains(script.Name) && !_setsGlobalsByName)
            yield return (1, $"the script must set a global table {script.Name}, named like its file");
        foreach (var use in script.Code.Uses.Where(use => use is { IsGlobal: true, Path.Length: > 1 }))
            if (_differing.Contains(use.Path[0]))
                yield return (use.Line, $"{string.Join('.', use.Path)} differs between machines, and so would the battle");
            else if (use.Path is ["math", "random" or "randomseed"])
                yield return (use.Line, $"{string.Join('.', use.Path)} differs between machines, and so would the battle: use {nameof(BattleRandom)}");
            else if (use.Path is ["math", var function] && _inexact.Contains(function))
                yield return (use.Line, $"math.{function} can round differently on another machine, and so would the battle");
        foreach (int line in script.Code.LinesOf("^"))
            yield return (line, "^ can round differently on another machine, and so would the battle: multiply instead");
    }
}
