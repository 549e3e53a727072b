using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Takes in what the scripts hold for the rest of the content, such as texts, and looks for what they name that is not there. It runs none.</summary>
internal sealed class ScriptChecker
{
    public const string BattleScripts = LuaLoader.Folder + "pandora/";

    private const string Title = LuaLoader.Folder + "App/Offer.lua", Keys = LuaLoader.Folder + "App/Keys.lua",
        Main = LuaLoader.Folder + "Main.lua", Bridge = LuaLoader.Folder + "CsharpBridge.lua";

    private const string Outlives = "outlives the battle, and the next one parts from those of other players";

    /// <summary>Those that the program brings along.</summary>
    private static readonly string[] _modules = ["cjson", "cjson.safe", "pb"];

    /// <summary>What the mathematics of two machines may round differently.</summary>
    private static readonly string[] _inexact = ["exp", "log", "log10", "pow", "sin", "cos", "tan", "asin", "acos", "atan", "atan2", "sinh", "cosh", "tanh"];

    /// <summary>What a line of the title needs besides its name, by the word before it.</summary>
    private static readonly IReadOnlyDictionary<string, Type> _looks =
        new Dictionary<string, Type> { ["job"] = typeof(JobConfig), ["face"] = typeof(Sprite), ["figure"] = typeof(Template), ["weapon"] = typeof(Template) };

    private readonly ContentIndex _content;
    private readonly Script[] _scripts;
    private readonly CodeReview _code;
    private readonly ScriptCallChecker _calls;
    private readonly Dictionary<string, Script> _modulesByName;
    private readonly HashSet<string> _made, _used = [], _required, _beginnings, _ends;

    public ScriptChecker(ContentIndex content, CodeReview code)
    {
        var scripts = code.Scripts;
        (_content, _scripts, _code, _calls) = (content, scripts, code, new ScriptCallChecker(content, code, WhyUnheard));
        _modulesByName = scripts.ToDictionary(script => script.Module);
        // Some stand in lists and are required from there.
        _required =
        [
            .. scripts.SelectMany(script => script.Code.Modules.Select(module => module.Name).Concat(script.Code.Texts.Keys)).Select(name => name.Replace('.', '/')),
        ];
        _made = [.. scripts.SelectMany(script => script.Code.Writes).Select(write => write.Name)];
        foreach (var script in scripts)
            _used.UnionWith(script.Code.Words);
        _beginnings = [.. scripts.SelectMany(script => script.Code.Beginnings).Where(IsName)];
        _ends = [.. scripts.SelectMany(script => script.Code.Ends).Where(IsName)];
        foreach (var script in scripts)
        {
            var names = script.Code.Writes.Select(write => write.Name);
            if (script.File == Bridge)
            {
                // It lists in one text what it hands on alike.
                string[] listed = [.. script.Code.Texts.Keys.SelectMany(text => text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))];
                _used.UnionWith(listed);
                content.Add(ContentIndex.BridgeFunction, names.Concat(script.Code.Words).Concat(listed));
            }
            else if (script.File == Keys)
                content.Add(ContentIndex.PlayerAction, names);
            else if (script.File == Main)
                content.Add(ScriptCallChecker.View, script.Code.Texts.Keys);
            else if (TextChecker.KindOf(script.File) is { } kind)
                content.Add(kind, names);
        }

        static bool IsName(string text) => text.Length > 1 && text.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
    }

    /// <summary>Whether a text stands in any script, as an argument, in a tip or as a constant, or one may put it together.</summary>
    public bool Says(string text) =>
        Array.Exists(_scripts, script => script.Code.Texts.ContainsKey(text)) || _beginnings.Any(part => text.StartsWith(part, StringComparison.Ordinal))
        || _ends.Any(part => text.EndsWith(part, StringComparison.Ordinal));

    /// <summary>Why an event is not what somebody waits for in vain; null when it is heard, or nobody may need it now.</summary>
    private string? WhyUnheard(string sent, string by)
    {
        var awaited = _content.NamesOf(by);
        return !awaited.Contains(sent) && Hints.Nearest(sent, awaited.Where(name => !Says(name) && !_content.NamesOf(ContentIndex.EventSender).Contains(name))) is { Length: > 0 } meant
            ? $"there is no {by} {sent}{meant}" : null;
    }

    /// <summary>Whether a script below a folder uses a function or a number, so that it may do what nothing else does. To make a function is not to use it.</summary>
    public bool Uses(string word, string folder = LuaLoader.Folder) => Array.Exists(_scripts, script => script.File.StartsWith(folder) && script.Code.Words.Contains(word));

    /// <summary>Whether a view may have a button for a slot: it casts skills, and knows the number.</summary>
    public bool Casts(int slot) => Array.Exists(_scripts, script => script.Code.Words.Contains(nameof(BattleManager.FreeSkill)) && script.Code.Words.Contains($"{slot}"));

    /// <param name="battleScripts">Those that the tables name.</param>
    public IEnumerable<SourceMistake> Check(IReadOnlyCollection<string?> battleScripts)
    {
        var globals = new HashSet<string>(LuaGlobals.Given());
        globals.UnionWith(_scripts.SelectMany(script => script.Code.Writes).Where(write => write.Owner == LuaCode.Environment).Select(write => write.Name));
        var texts = new TextChecker(_content, _scripts, WhyUnheard);
        foreach (var script in _scripts)
        {
            var found = TextChecker.KindOf(script.File) != null ? texts.Check(script)
                : _code.FaultsOf(script).Concat(CheckNames(script, globals)).Concat(_calls.Check(script)).Concat(script.File == Title ? CheckTitle(script.Code) : []);
            if (script.File == Keys)
                found = found.Concat(CheckKeys(script.Code));
            if (script.IsForBattles)
                found = found.Concat(CheckBattleScript(script, battleScripts.Contains(script.Name)));
            foreach (var (line, text) in found.Distinct())
                yield return new SourceMistake(script.File, line, "", text, IsWarning: true);
        }
    }

    private IEnumerable<Finding> CheckNames(Script script, HashSet<string> globals)
    {
        var code = script.Code;
        foreach (var module in code.Modules)
            if (WhatIsWrong(module.Name, module.IsUsed) is { } text)
                yield return new(module.Line, text);
        foreach (var write in code.Writes)
            if (write is { Name: "layout", Value.Text: { } layout } && _content.Miss("UI/View/" + layout, typeof(Template)) is { } lost)
                yield return new(write.Line, lost);
            else if (write.Owner == ".on" && !ListenerChecker.EventsOfViews.Contains(write.Name) && !_used.Contains(write.Name) && !Says(write.Name) && _content.Miss(write.Name, ContentIndex.BridgeFunction) != null
                && Hints.Nearest(write.Name, _used.Concat(ListenerChecker.EventsOfViews)) is { Length: > 0 } sent)
                yield return new(write.Line, $"nobody sends {write.Name}{sent}");
            else if (write is { Owner: "", Value.Constant: LuaCode.Function { HasSelf: true } } && ListenerChecker.EventsOfViews.Contains(write.Name) && !_used.Contains(write.Name) && !Says(write.Name)
                && code.Writes.Exists(other => other.Owner == ".on"))
                yield return new(write.Line, $"nobody calls {write.Name}: what hears the event is on:{write.Name}");
        foreach (var read in code.Members)
            if (!(read.Owner == "self" ? _made.Contains(read.Name) : !ScriptSignatures.IsModule(read.Owner) || Holds(read.Owner, read.Name)) && !Says(read.Name)
                && !(code.Optional.Contains(read.Name) && code.Members.Count(other => other.Name == read.Name) > 1)) // once may be misspelt
                yield return new(read.Line, $"there is no {(read.HasSelf ? "function" : "member")} {read.Name}{Hints.Nearest(read.Name, _made)}");
            else if (_code.Signatures.EnumOf($"{read.Owner}.{read.Name}") is { } kind && InVainAttribute.Of(kind, read.Name) is { } vain)
                yield return new(read.Line, vain);
        foreach (var (text, line) in code.Texts)
            if (text.StartsWith("Views.", StringComparison.Ordinal) && WhatIsWrong(text) is { } wrong)
                yield return new(line, wrong);
            else if (text.IndexOf('/') is > 0 and var slash && _content.IsFolder(text[..slash]) && text[^1] != '/' && !text.Contains('%')
                && !code.Beginnings.Contains(text) && _content.Miss(text, typeof(Asset)) is { } gone)
                yield return new(line, gone);
        if (!script.IsForBattles && code.HasResult && _modulesByName.ContainsKey("Main") && !_required.Contains(script.Module)
            && !_scripts.Any(other => other.Code.Beginnings.Any(part => part.EndsWith('.') && script.Module.StartsWith(part.Replace('.', '/')))))
            yield return new(1, $"no script requires it: views stand in the list of {Path.GetFileName(Main)}");
        foreach (var reads in code.Globals.Where(read => !globals.Contains(read.Name)).GroupBy(read => read.Name))
        {
            string hint = Array.Find(_scripts, other => other.Name == reads.Key && other.Code.HasResult) is { } module
                ? $": {module.File} has to be required"
                : reads.Key == "self" ? ": only a function that is declared with a colon has it" : Hints.Nearest(reads.Key, code.Locals.Concat(globals));
            if (script.IsForBattles || hint != "") // views have classes that only the game knows
                foreach (var read in reads)
                    yield return new(read.Line, $"there is no global {read.Name}{hint}");
        }
    }

    /// <summary>What stands in a list there is a key; what has a name is its cap.</summary>
    private IEnumerable<Finding> CheckKeys(LuaCode code)
    {
        foreach (var (text, line) in code.Texts)
            if (text.Length > 0 && char.IsAsciiLetterUpper(text[0]) && !code.Writes.Exists(write => write.Value.Text == text) && _content.Miss(text, typeof(Key)) is { } missing)
                yield return new(line, missing);
    }

    private string? WhatIsWrong(string module, bool isUsed = true) => _modules.Contains(module) ? null
        : _content.Miss(LuaLoader.Folder + module.Replace('.', '/'), typeof(TextAsset))
            ?? (isUsed && _modulesByName.GetValueOrDefault(module.Replace('.', '/')) is { Code.HasResult: false } silent ? $"{silent.File} gives nothing back: it lacks a return at its end" : null);

    /// <summary>Whether a module makes a member, or one that it requires: it may pass on what that has.</summary>
    private bool Holds(string module, string name) => !_modulesByName.TryGetValue(module, out var script) || script.Makes(name)
        || script.Code.Modules.Exists(other => _modulesByName.GetValueOrDefault(other.Name.Replace('.', '/'))?.Makes(name) == true);

    private IEnumerable<Finding> CheckBattleScript(Script script, bool isNamed)
    {
        var code = script.Code;
        HashSet<string> own = [.. code.Writes.Where(write => write.Owner == LuaCode.Environment).Select(write => write.Name)];
        if (isNamed && !own.Contains(script.Name))
            yield return new(code.Writes.Find(write => write.Owner == LuaCode.Environment)?.Line ?? 1, $"the script must make a global table {script.Name}, named like its file");
        else if (!isNamed && !Array.Exists(_scripts, other => other.Code.Modules.Exists(module => module.Name.EndsWith("." + script.Name))))
            yield return new(1, $"nothing opens it: no row of {nameof(BattlePandoraScriptsConfig)} names {script.Name}");
        foreach (var kept in code.Kept.Concat(code.Noted.Where(noted => !code.Cleared.Contains(noted.Name))))
            yield return new(kept.Line, $"{kept.Name} {Outlives}: make it a member of self");
        foreach (var write in code.Writes)
        {
            if (write.Owner == LuaCode.Environment && write.IsInFunction)
                yield return new(write.Line, $"{write.Name} {Outlives}: make it a local, or a member of self");
            if (write.Value.Constant is not LuaCode.Function function)
                continue;
            if (own.Contains(write.Owner) && function is { HasSelf: false, Parameters.Length: > 0 } && code.Members.Exists(read => read.Owner == "self" && read.Name == write.Name))
                yield return new(write.Line, $"a colon belongs here: {write.Owner}:{write.Name}");
            if (!own.Contains(write.Owner) && Array.Find(_scripts, other => other.IsForBattles && MakesGlobal(other, write.Owner)) is { } owner)
                yield return new(write.Line, $"{write.Owner} belongs to {owner.File}, which loses its own {write.Name}");
            else if (isNamed && !write.IsInFunction && own.Contains(write.Owner)
                && !PandoraScript.Hooks.Contains(write.Name) && !_used.Contains(write.Name) && !write.Name.StartsWith("__") && !Says(write.Name)
                && !code.Members.Exists(read => read.Owner == "self" && !_made.Contains(read.Name) && Hints.Nearest(read.Name, [write.Name]) != "") // the call is named
                && Hints.Nearest(write.Name, _used.Concat(PandoraScript.Hooks)) is { Length: > 0 } called)
                yield return new(write.Line, $"nobody calls {write.Name}{called}");
        }
        foreach (var read in code.Globals)
            if (read.Name is "os" or "Clock" or "Frames" or "Preferences" or "Input" or "Dice")
                yield return new(read.Line, $"{read.Name} differs from machine to machine, and so would the battle");
        foreach (var read in code.Members)
            if (read.Owner == "args" && !script.Makes(read.Name)) // else the function is given a table of its own
                yield return new(read.Line, $"args has no names: args[1] is the first of its values, and not args.{read.Name}");
            else if (read.Owner == "math" && read.Name is "random" or "randomseed")
                yield return new(read.Line, $"math.{read.Name} differs from machine to machine: the battle's own chance is {nameof(BattleRandom)}");
            else if (read.Owner == "math" && _inexact.Contains(read.Name))
                yield return new(read.Line, $"math.{read.Name} may differ in its last digit from machine to machine, and so would the battle");
        foreach (int line in code.Powers)
            yield return new(line, "^ may differ in its last digit from machine to machine, and so would the battle: multiply");

        static bool MakesGlobal(Script script, string name) => script.Code.Writes.Exists(write => write.Owner == LuaCode.Environment && write.Name == name);
    }

    /// <summary>A level or, with a job, a hero needs a file of the local server and two texts.</summary>
    private IEnumerable<Finding> CheckTitle(LuaCode code)
    {
        foreach (var table in code.Writes.GroupBy(write => write.Table))
        {
            if (table.FirstOrDefault(field => field.Name == "name") is not { Value.Text: { } name } title)
                continue;
            var (folder, text) = table.Any(field => field.Name == "job") ? (BattleSetup.HeroFolder, "Hero_") : (BattleSetup.Folder, "Setup_");
            string?[] missing =
                [_content.Miss(folder + name, typeof(TextAsset)), _content.Miss(text + name, ContentIndex.Text), _content.Miss($"{text}{name}_About", ContentIndex.Text)];
            foreach (string one in missing.OfType<string>())
                yield return new(title.Line, one);
            foreach (var field in table.Where(field => !_used.Contains(field.Name)))
                if (Hints.Nearest(field.Name, _used) is { Length: > 0 } meant)
                    yield return new(field.Line, $"nobody reads {field.Name}{meant}");
            foreach (var look in table)
                if (_looks.TryGetValue(look.Name, out var kind) && look.Value.Constant is { } value && _content.Miss($"{value}", kind) is { } lost)
                    yield return new(look.Line, lost);
        }
    }
}
