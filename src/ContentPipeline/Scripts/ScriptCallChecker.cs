/*
 * Compares what a script reads and calls with the signatures of the game's classes and of the
 * scripts' own functions, and yields a finding for each mismatch. Check goes through the member
 * reads first and then the calls. A call into the game goes to CheckCall with its overloads, and
 * one to a script function goes value by value to CheckValue. Names are looked up in the shared
 * ContentIndex, to which this class adds event handlers and class members under kinds of its own.
 * The findings are lazy and the review is entered per script, so read one script's findings to the
 * end before starting on the next.
 */
using System.Reflection;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.ContentPipeline;

/// <summary>Holds what scripts ask of the game's classes and of each other to the signatures. What a value means follows from its parameter's name.</summary>
internal sealed class ScriptCallChecker
{
    /// <summary>
    /// GetText is the whole path of the function as a call carries it: CheckValue holds owner plus
    /// ".get" against it, and TextChecker finds the calls that fill a text by it.
    /// </summary>
    public const string GetText = "Ui/Text.get", View = "view";

    private const string Handler = "view that hears of";

    private readonly HashSet<string> _listed = []; // kinds of members that the index has by now
    private readonly ContentIndex _content;
    private readonly Func<string, string, string?> _whyUnheard;
    private readonly CodeReview _code;
    private readonly ScriptSignatures _signatures;

    /// <param name="whyUnheard">What is wrong with the word of an event, and who should wait for it.</param>
    public ScriptCallChecker(ContentIndex content, CodeReview code, Func<string, string, string?> whyUnheard)
    {
        (_content, _whyUnheard, _code, _signatures) = (content, whyUnheard, code, code.Signatures);
        // Gathered from all scripts before one is checked, so that an event may be heard by a
        // script that comes later.
        content.Add(Handler, code.Scripts.SelectMany(script => script.Code.Writes).Where(write => write.Owner == ".on").Select(write => write.Name));
    }

    /// <summary>Whether it matters that a fraction is cut off: of many ms it does not.</summary>
    private static string? WhyCut(LuaCode.Known value, string function, string parameter) => value.Number is { } number && Math.Abs(number - Math.Truncate(number)) > Math.Abs(number) / 50
        ? $"{function} takes a whole number as {parameter}: {number} counts as {Math.Truncate(number)}" : null;

    public IEnumerable<Finding> Check(Script script)
    {
        // This runs when the first finding is asked for, not when Check is called.
        _code.Enter(script);
        foreach (var read in script.Code.Members)
            if (MissMember(read) is { } missing)
                yield return new(read.Line, missing);
        foreach (var call in script.Code.Calls)
        {
            var (owner, name) = ScriptSignatures.Split(call);
            if (owner == "")
                continue;
            // The first case that applies decides. A wrong sign is passed over when the call is
            // the last value of another that wants a function there, since that outer call is
            // reported below. Zip ends with the shorter list, so values beyond the parameters go
            // unchecked, as do all values where two functions of a name differ and the list is
            // empty.
            var faults = _signatures.MethodsOf(call) is { Length: > 0 } methods ? CheckCall(call, methods)
                : _signatures.WhyOtherSign(call) is { } text ? script.Code.Calls.Exists(outer => outer.Rest.Result == call && WantsFunction(outer)) ? [] : [new Finding(call.Line, text)]
                : _signatures.ParametersOf(call) is { } parameters ? call.Arguments.Index().Zip(parameters).SelectMany(pair => CheckValue(pair.First.Item, pair.First.Index, pair.Second, call, script))
                : [];
            foreach (var fault in faults)
                yield return fault;
            if (script.IsForBattles && _signatures.MethodsOf(call) is [var method, ..] && method.IsDefined(typeof(OfOneClientAttribute), false))
                yield return new(call.Line, $"{name} differs from machine to machine, and so would the battle");
            // Only an enum value written out in place is compared: a number, or an enum where an
            // int is wanted, passes.
            for (int i = 0; i < call.Arguments.Length; i++)
                if (_signatures.EnumOf(call.Arguments[i].Path) is { } given && _signatures.TypeAt(call, i) is { IsEnum: true } wanted && wanted != given)
                    yield return new(call.Line, $"a {wanted.Name} belongs here, not a {given.Name}");
            // Rest stands behind the arguments: in f(a, g()) its parameter is the one at index 1,
            // and it must be named "handler" for this to apply.
            if (WantsFunction(call))
                yield return new(call.Line, "a function belongs here and not what it gives: leave out its brackets, and write a dot before its name");
        }
    }

    /// <summary>Whether a function belongs in the place of the last value, which another call should give and does not.</summary>
    private bool WantsFunction(LuaCode.Call call) => call.Rest.Result is { } last && _signatures.GivesNoFunction(last) && _signatures.ParametersOf(call)?.ElementAtOrDefault(call.Arguments.Length) == "handler";

    /// <summary>What is wrong with a member of a class, or with one of the object that its Instance is; null when nothing is.</summary>
    private string? MissMember(LuaCode.Read read)
    {
        // Only static members count here, so a member of an object that is read straight from its
        // class is missing. That is reported before a wrong colon.
        if (_signatures.ClassOf(read.Owner) is { } type)
            return Miss(read.Name, $"{type.Name} {(type.IsEnum ? "value" : "member")}", () => type.GetMembers(ScriptSignatures.Statics))
                ?? (read.HasSelf ? $"a dot belongs here: {read.Owner}.{read.Name}" : null);
        // The kind bears the full path and not self.x, because two scripts can keep different
        // objects under one name, and _listed would then hold the second to the members of the
        // first.
        return _signatures.InstanceOf(read.Owner) is { } instance
            ? Miss(read.Name, $"{_signatures.FullNameOf(read.Owner)} member", () => instance.GetMembers()) : null;
    }

    private string? Miss(string name, string kind, Func<MemberInfo[]> members)
    {
        // Members are read once for each kind, so a kind must stand for a single type.
        if (_listed.Add(kind))
            _content.Add(kind, members().Select(member => member.Name));
        return _content.Miss(name, kind);
    }

    private IEnumerable<Finding> CheckCall(LuaCode.Call call, MethodInfo[] overloads)
    {
        // An overload needs as many values as reach its last needed parameter, and the least
        // demanding overload counts: (int, bool, int) needs 3, but beside an overload (int) one
        // value is enough. The first overload needs no fewer than the least, so the index in the
        // message stays within its parameters. An open call may bring more values and is left out.
        if (!call.IsOpen && overloads.Min(method => Array.FindLastIndex(method.GetParameters(), IsNeeded) + 1) is var least && call.Arguments.Length < least)
            yield return new(call.Line, $"{overloads[0].Name} needs {overloads[0].GetParameters()[call.Arguments.Length].Name} as well");
        if (overloads[0].Name == nameof(PandoraSystem.ChangeSkillRealId) && call.Arguments is [_, { Number: { } own }, { Number: { } lent }] && WhyNotLent(own, lent) is { } reason)
            yield return new(call.Line, reason);
        // When no overload is long enough all of them stay, and the surplus values are not
        // checked.
        if (Array.FindAll(overloads, method => method.GetParameters().Length >= call.Arguments.Length) is { Length: > 0 } fitting)
            overloads = fitting;
        foreach (var (i, value) in call.Arguments.Append(call.Rest).Index())
        {
            // Meaning hangs on the name, so checking ends at the first place where the overloads
            // differ: with (unit, ms) and (unit, skillId) only the first value is checked. Past
            // this point each overload has a parameter at i.
            if (overloads[0].GetParameters().ElementAtOrDefault(i) is not { } parameter
                || overloads.Any(other => other.GetParameters().ElementAtOrDefault(i)?.Name != parameter.Name))
                yield break;
            if (ReferenceEquals(value, LuaCode.Known.Nothing))
                continue; // nothing can be told of it
            // A value gets one finding at most, from the first test that fails. A cut matters
            // above a fiftieth of the value: 1.5 is reported, 100.5 is not.
            if (ScriptSignatures.IsWhole(parameter) && WhyCut(value, overloads[0].Name, parameter.Name!) is { } cut)
                yield return new(value.Line, cut);
            else if (value.Text is { } word && parameter.ParameterType == typeof(int) && !double.TryParse(word, out _))
                yield return new(value.Line, $"{overloads[0].Name} takes a number as {parameter.Name}, not \"{word}\"");
            else if (value.Number > 0 && parameter.ParameterType == typeof(int) && Meanings.OfParameter(parameter.Name) == Meanings.Unit)
                yield return new(call.Line, $"{overloads[0].Name} takes a unit as {parameter.Name}, such as self.owner, not {value.Number}");
            else if (ScriptSignatures.IsWhole(parameter) && _code.Listeners.WhyOther(value, parameter.Name!, call) is { } other)
                yield return other;
            else if (_code.Results.Misfit(value, Array.ConvertAll(overloads, method => method.GetParameters()[i])) is { } misfit)
                yield return new(call.Line, misfit);
            else if (WhatIsWrong(value, parameter) is { } text)
                yield return new(value.Line, text);
        }

        // References, nullables, bools and by-ref parameters may be left out, unless a needed one
        // follows them.
        static bool IsNeeded(ParameterInfo parameter) => parameter is { IsOptional: false, ParameterType: { IsValueType: true, IsByRefLike: false } type }
            && type != typeof(bool) && Nullable.GetUnderlyingType(type) == null;
    }

    /// <summary>Why no hero who has a skill can cast another one in its place; null when one can, or no job has the first.</summary>
    private string? WhyNotLent(double own, double lent)
    {
        var rows = _content.NamesOf(nameof(JobSkillConfig));
        // Rows are named job/skill. The slash keeps skill 101 from matching a row that ends in
        // 2101.
        string[] jobs = [.. rows.Where(row => row.EndsWith($"/{own}")).Select(row => row[..row.IndexOf('/')])];
        // One job with both skills is enough: with rows 1/101, 1/102 and 2/101, skill 102 can
        // stand in for 101.
        return jobs.Length == 0 || Array.Exists(jobs, job => rows.Contains($"{job}/{lent}")) ? null
            : $"nothing is lent: {nameof(JobSkillsConfig)} has no {lent} for the job {jobs[0]}";
    }

    private string? WhatIsWrong(LuaCode.Known value, ParameterInfo parameter)
    {
        if (value.Number is { } number && number > 0 && parameter.ParameterType == typeof(int))
            switch (parameter.Name)
            {
                case "duration" or "delayTime" or "lifeTime" or "lifetime" when number < Units.ShortestMs:
                    return Units.Ms(number);
                // At 10000 to the metre, anything below 100 is less than a centimetre.
                case "distance" or "radius" when number < 100:
                    return $"ten-thousandths belong here: {number} is hardly anything, 20000 is 2 m";
            }
        // Nothing, an empty text, zero and negative numbers name no row or file, so they are not
        // looked up.
        if (value.Constant is null or "" or <= 0d)
            return null;
        if (value.Text is { } word && parameter.GetCustomAttribute<SendsAttribute>() is { } sends)
            return _whyUnheard(word, sends.To);
        var kinds = parameter.GetCustomAttributes<NamesAttribute>().ToList();
        // The parameter's name decides only where no attribute does.
        if (kinds.Count == 0 && parameter.Name switch { "buffId" => typeof(BuffConfig), "skillId" => typeof(SkillConfig), _ => null } is { } row)
            kinds = [new NamesAttribute(row)];
        // A value is right if one of the kinds knows it. If none does, the message of the first
        // kind is given.
        return kinds.Count == 0 ? null
            : kinds.Select(kind => _content.Miss(kind.Folder == "" ? $"{value.Constant}" : $"{kind.Folder}/{value.Constant}", kind))
                .Aggregate((one, other) => one == null || other == null ? null : one);
    }

    /// <summary>The same for a function of the scripts.</summary>
    private IEnumerable<Finding> CheckValue(LuaCode.Known value, int index, string parameter, LuaCode.Call call, Script script)
    {
        var (owner, name) = ScriptSignatures.Split(call);
        // The first arm that fits decides, even when it finds nothing wrong. An arm whose
        // condition fails leaves the value to the later ones, so an "ms" that is long enough still
        // comes to the test for a cut fraction.
        string? text = parameter switch
        {
            "ms" or "seconds" when value.Text is { } word => $"a number belongs here, not \"{word}\"",
            "ms" when value.Number is > 0 and < Units.ShortestMs and var ms => Units.Ms(ms),
            "seconds" when value.Number is > Units.MostSeconds and var seconds => $"seconds belong here: {seconds} are {seconds / 60:0} minutes",
            "key" when owner + ".get" == GetText && value.Text is { Length: > 0 } key && key.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_')
                => _content.Miss(key, ContentIndex.Text),
            "name" when owner == "Ui/Views" && value.Text is { } view => _content.Miss(view, View),
            "event" when script.IsForBattles && value.Text is { } word && Enum.IsDefined(typeof(BATTLE_UNIT_EVENT), word)
                => $"a {nameof(BATTLE_UNIT_EVENT)} belongs here, not \"{word}\"",
            "event" when owner == "Ui/Views" && value.Text is { } news => _content.Miss(news, Handler),
            "path" when !script.IsForBattles && value.Text is { } path => MissObject(path, owner, script),
            _ when _signatures.TypeAt(call, index) == typeof(int) => WhyCut(value, name, parameter),
            _ => null,
        };
        return text == null ? [] : [new(value.Line, text)];
    }

    /// <summary>A view finds its objects in its own layout; what else a script holds can lie in any.</summary>
    private string? MissObject(string path, string owner, Script script)
    {
        // Only paths looked up on self are tied to the layout that the script names. Without one
        // the kind is that of a null layout.
        string? layout = owner == "self" ? script.Code.Writes.Find(write => write.Name == "layout")?.Value.Text : null;
        string[] steps = path.Split('/');
        string kind = LayoutIndex.KindOf(layout);
        if (steps is [var single])
            return _content.Miss(single, kind);
        // A longer path is checked link by link: a/b/c asks for a/b and then b/c, and the first
        // link that is missing is reported.
        return steps.Zip(steps.Skip(1)).Select(pair => _content.Miss($"{pair.First}/{pair.Second}", kind)).FirstOrDefault(text => text != null);
    }
}
