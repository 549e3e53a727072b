using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Reports broken references and invalid calls without running the scripts. Skips values that are only known at run time.</summary>
internal sealed class ScriptChecker
{
    public const string BattleScriptFolder = LuaLoader.ScriptFolder + "pandora/";

    private const string LanguageFolder = LuaLoader.ScriptFolder + "Language/", BridgeFile = LuaLoader.ScriptFolder + "CsharpBridge.lua";

    /// <summary>The modules that the program provides.</summary>
    private static readonly string[] _builtInModules = ["cjson", "cjson.safe", "pb"];

    /// <summary>Globals that only exist while the game or a verification server is running. The checker does not report them as missing.</summary>
    private static readonly string[] _runtimeGlobals = ["Frames", "GameMain", "VerifyServerEnv"];

    /// <summary>The globals whose functions return different values on different machines.</summary>
    private static readonly string[] _nondeterministicGlobals = ["os", "Clock", "Frames", "Preferences", "Input", "NonDeterministicRandom"];

    /// <summary>Functions of the Lua math library whose results can differ slightly between platforms.</summary>
    private static readonly string[] _platformDependentMathFunctions =
        ["exp", "log", "log10", "pow", "sin", "cos", "tan", "asin", "acos", "atan", "atan2", "sinh", "cosh", "tanh"];

    private readonly ContentIndex _content;
    private readonly Script[] _scripts;
    private readonly HashSet<string> _assignedNames;
    private readonly bool _hasDynamicGlobals;

    public ScriptChecker(ContentIndex content, Script[] scripts)
    {
        (_content, _scripts) = (content, scripts);
        _assignedNames = [.. scripts.SelectMany(script => script.Code.AssignedNames)];
        _hasDynamicGlobals = Array.Exists(scripts,
            script => script.Code.Usages.Exists(usage => usage.Path is ["_G"] or ["setfenv"] or ["getfenv"] or ["module"]));
        foreach (var script in scripts)
        {
            var names = script.Code.TableKeys.Select(key => key.Name).Concat(script.Code.AssignedNames.Select(path => path[(path.LastIndexOf('.') + 1)..]));
            if (script.RelativePath == BridgeFile) // this script creates some functions from a list of names in a string
                content.AddNames(ContentIndex.BridgeFunctionCategory, names.Concat(script.Code.StringLiterals.SelectMany(text => text.Split((char[]?)null))));
            else if (script.RelativePath.StartsWith(LanguageFolder))
                content.AddNames(script.Name switch
                {
                    "Dialogues" => ContentIndex.DialogueCategory,
                    "GuideTips" => ContentIndex.TipCategory,
                    _ => ContentIndex.TextCategory
                }, names);
        }
    }

    /// <param name="battleScripts">The names of the battle scripts that tables refer to.</param>
    public IEnumerable<ContentIssue> Check(IReadOnlyCollection<string?> battleScripts)
    {
        using var gameMembers = new LuaMemberLookup(_assignedNames);
        var calls = new MemberUsageChecker(_content, gameMembers);
        foreach (var script in _scripts)
        {
            var code = script.Code;
            var warnings = CheckDuplicateKeys(code).Concat(CheckGlobals(script, gameMembers)).Concat(code.Usages.SelectMany(calls.CheckUsage))
                .Concat(code.Usages.SelectMany(usage => CheckModuleOrLocalizationKey(code, usage, gameMembers)));
            if (script.IsBattleScript)
                warnings = warnings.Concat(CheckBattleScript(script, battleScripts.Contains(script.Name)));
            foreach (var (line, text) in warnings.Distinct())
                yield return new ContentIssue(script.RelativePath, line, "", text, IsWarning: true);
        }
    }

    private static IEnumerable<(int Line, string Text)> CheckDuplicateKeys(LuaCodeAnalysis code)
    {
        var lines = new Dictionary<(int, string), int>();
        foreach (var key in code.TableKeys)
            if (!lines.TryAdd((key.TableTokenIndex, key.Name), key.Line))
                yield return (key.Line, $"{key.Name} is already set in line {lines[(key.TableTokenIndex, key.Name)]}, and that value is lost");
    }

    /// <summary>Reports undefined global variables, except those that the script appears to test for nil, as in "if name then".</summary>
    private IEnumerable<(int Line, string Text)> CheckGlobals(Script script, LuaMemberLookup gameMembers)
    {
        if (_hasDynamicGlobals || !script.IsBattleScript && !LuaMemberLookup.HasClientClasses)
            return [];
        var testedNames = script.Code.Usages.Where(usage => usage is { IsGlobal: true, Path.Length: 1, Arguments: null }).Select(usage => usage.Path[0])
            .ToHashSet();
        return from usage in script.Code.Usages
               let name = usage.Path[0]
               where usage.IsGlobal && !testedNames.Contains(name) && !_runtimeGlobals.Contains(name) && !gameMembers.HasGlobal(name)
               select (usage.Line, $"there is no variable {name}");
    }

    /// <summary>Reports missing modules in calls to "require" and missing localization keys in calls to "Text.get".</summary>
    private IEnumerable<(int Line, string Text)> CheckModuleOrLocalizationKey(LuaCodeAnalysis code, LuaCodeAnalysis.VariableUsage usage,
        LuaMemberLookup gameMembers)
    {
        if (usage.Arguments is not [{ Constant: string name, Line: var line }, ..])
            yield break;
        // Lua's standard libraries are global tables, but "require" also accepts their names.
        if (usage is { Path: ["require"], IsGlobal: true } && !_builtInModules.Contains(name) && !gameMembers.HasGlobal(name)
            && _content.FindReferenceError(LuaLoader.ScriptFolder + name.Replace('.', '/'), typeof(TextAsset)) is { } missing)
            yield return (line, missing);
        if (usage.Path is ["Text", "get"] && code.StringLiterals.Contains("Ui.Text") && ContentIndex.LooksLikeLocalizationKey(name)
            && !Array.Exists(_scripts, script => script.Code.GetLineNumbersOfToken(name).Any()) // scripts can add their own texts
            && _content.FindReferenceError(name, ContentIndex.TextCategory) is { } text)
            yield return (line, text);
    }

    private IEnumerable<(int Line, string Text)> CheckBattleScript(Script script, bool isUsedInBattles)
    {
        if (isUsedInBattles && !_assignedNames.Contains(script.Name) && !_hasDynamicGlobals)
            yield return (1, $"the script must set a global table {script.Name}, named like its file");
        foreach (var usage in script.Code.Usages.Where(usage => usage is { IsGlobal: true, Path.Length: > 1 }))
            if (_nondeterministicGlobals.Contains(usage.Path[0]))
                yield return (usage.Line,
                    $"{string.Join('.', usage.Path)} returns different values on different machines, which would desynchronise the battle");
            else if (usage.Path is ["math", "random" or "randomseed"])
                yield return (usage.Line,
                    $"{string.Join('.', usage.Path)} returns different values on different machines, which would desynchronise the battle: use {nameof(BattleRandom)}");
            else if (usage.Path is ["math", var function] && _platformDependentMathFunctions.Contains(function))
                yield return (usage.Line, $"math.{function} can be rounded differently on another machine, which would desynchronise the battle");
        foreach (int line in script.Code.GetLineNumbersOfToken("^"))
            yield return (line, "^ can be rounded differently on another machine, which would desynchronise the battle: multiply instead");
    }
}
