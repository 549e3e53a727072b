using System.Text;
using Frameward.Game.Shell.LuaHost;
using Lua;
using Lua.Runtime;

namespace Frameward.ContentPipeline;

/// <summary>
/// What a script says, as its compiled form shows it: it is not run. A name in a path is a global, a module of ours ("Ui/Text"), "self", "args", or
/// what is found in these; a value that only a run could tell has none.
/// </summary>
public sealed class LuaCode
{
    /// <summary>
    /// A value that may stand in a place: a number or text, a function, or where it comes from, which may be another call or an entry of a table that
    /// was given. What a caller gives may have had something added.
    /// </summary>
    /// <param name="Kept">The local table of the file in which it was found.</param>
    /// <param name="Sum">It was reckoned from what was found in that table, or from what a call gave, for which this is empty.</param>
    public sealed record Known(
        int Line, object? Constant = null, string? From = null, Parameter? Given = null, Call? Result = null, Entry? Entry = null, string? Kept = null, string? Sum = null)
    {
        public static readonly Known Nothing = new(0);

        public string Path => From ?? "";
        public double? Number => Constant as double?;
        public string? Text => Constant as string;
    }

    /// <summary>A member that is read, of something with a path or of nothing known. <paramref name="HasSelf"/> tells the colon from the dot.</summary>
    public sealed record Read(int Line, string Owner, string Name, bool HasSelf);

    /// <summary>A member or an entry that is made. Those of one table constructor share a number.</summary>
    public sealed record Write(int Line, string Owner, string Name, Known Value, int Table, bool IsInFunction);

    /// <summary>
    /// With a colon, the object is no argument. An open call has more of them than its line tells: all that <paramref name="Rest"/> gives.
    /// <paramref name="Wanted"/> tells how many values the line takes from it, or -1 for all; a loop "for … in" takes <see cref="Loop"/>.
    /// </summary>
    public sealed record Call(int Line, string Function, bool HasSelf, Known[] Arguments, bool IsOpen, Known Rest, int Wanted)
    {
        public const int Loop = -2;
    }

    /// <summary>A place in a table that a function was given.</summary>
    public sealed record Entry(Parameter Table, double Number);

    /// <summary>Where something is read from a value that was given or that a call gives, or where it is reckoned with, for which the key is null.</summary>
    public sealed record Use(int Line, Known Value, object? Key);

    /// <summary>A script that is required, for what it gives or only for what it does.</summary>
    public sealed record Module(int Line, string Name, bool IsUsed);

    /// <summary>The names of a function's parameters, without "self".</summary>
    public sealed record Function(int Line, string[] Parameters, bool HasSelf, bool TakesMore);

    /// <summary>One of the parameters of a function.</summary>
    public sealed record Parameter(Function Of, string Name);

    /// <summary>The owner of globals.</summary>
    public const string Environment = "_ENV";

    /// <summary>Nobody names what lies deeper, and a damaged script may have thousands of steps.</summary>
    private const int LongestPath = 300;

    private int _tables;

    public List<Read> Globals { get; } = [];
    public List<Read> Members { get; } = [];
    public List<Write> Writes { get; } = [];
    public List<Call> Calls { get; } = [];

    /// <summary>The functions that give something back.</summary>
    public HashSet<Function> Givers { get; } = [];

    /// <summary>Its local functions that it calls itself.</summary>
    public HashSet<Function> Called { get; } = [];
    public List<Use> Uses { get; } = [];

    /// <summary>The modules that it requires by name.</summary>
    public List<Module> Modules { get; } = [];

    /// <summary>Members that it looks for before it uses them: they may be missing.</summary>
    public HashSet<string> Optional { get; } = [];

    /// <summary>The texts in the script, each with its first line, but for the names of members.</summary>
    public Dictionary<string, int> Texts { get; } = [];

    /// <summary>Beginnings and ends of texts that are put together.</summary>
    public HashSet<string> Beginnings { get; } = [];
    public HashSet<string> Ends { get; } = [];

    /// <summary>Every text, number, global and member that it uses. To make a member is not to use it.</summary>
    public HashSet<string> Words { get; } = [];

    public HashSet<string> Locals { get; } = [];

    /// <summary>Whether it gives something to those who require it.</summary>
    public bool HasResult { get; private set; }

    /// <summary>Where functions assign to locals of the file, which last as long as the script is loaded. A table that is made there begins anew.</summary>
    public List<Read> Kept { get; } = [];

    /// <summary>Where they count or note something in tables that are such locals. What is looked up or made there may be the same every time.</summary>
    public List<Read> Noted { get; } = [];

    /// <summary>The tables from which functions take something out again.</summary>
    public HashSet<string> Cleared { get; } = [];

    /// <summary>Where numbers are raised to a power.</summary>
    public List<int> Powers { get; } = [];

    /// <summary>Reads a script as far as it compiles: the first mistake hides all the rest.</summary>
    public static LuaCode Of(byte[] script, out (int Line, string Text)? mistake)
    {
        var code = new LuaCode();
        mistake = null;
        try
        {
            code.Add(LuaState.Create().Load(LuaRuntime.WithoutMark(Encoding.Latin1.GetString(script)), "script").Proto, [new Known(0, From: Environment)], [false], head: null);
        }
        catch (LuaCompileException e)
        {
            mistake = (e.Position.Line, LuaText.FromLua(e.MessageWithNearToken));
        }
        return code;
    }

    /// <summary>Follows the values through the code from top to bottom. Where ways meet, the last one counts: it may be the one that is gone.</summary>
    /// <param name="above">The locals of outer functions that this one uses.</param>
    /// <param name="isOfFile">Which of these stand in no function.</param>
    /// <param name="head">Null for the file itself.</param>
    private void Add(Prototype function, Known[] above, bool[] isOfFile, Function? head)
    {
        bool isInFunction = head != null;
        var values = new Known[byte.MaxValue + 2];
        Array.Fill(values, Known.Nothing);
        var tables = new Dictionary<int, int>();
        var writtenAt = new int[values.Length];
        var branches = new Dictionary<int, int>(); // where ways meet, with the step at which they parted
        int open = 0; // where the values begin of which only a run tells how many there are
        foreach (var variable in function.LocalVariables)
            Locals.Add(variable.Name);
        for (int i = 0; i < function.ParameterCount; i++)
        {
            string name = function.LocalVariables[i].Name;
            values[i] = new Known(function.LineDefined, From: name is "self" or "args" ? name : null, Given: name == "self" ? null : new Parameter(head!, name));
        }
        for (int i = 0; i < function.Code.Length; i++)
        {
            var step = function.Code[i];
            int line = function.LineInfo[i], at = step.A;
            if (branches.TryGetValue(i, out int parted))
                Forget(parted);
            writtenAt[at] = i;
            switch (step.OpCode)
            {
                case OpCode.Move:
                    values[at] = values[step.B];
                    break;
                case OpCode.LoadK:
                    values[at] = Said(ConstantAt(step.Bx));
                    break;
                case OpCode.GetUpVal:
                    values[at] = above[step.B];
                    break;
                case OpCode.GetTabUp or OpCode.GetTable or OpCode.Self:
                    var owner = step.OpCode == OpCode.GetTabUp ? above[step.B] : values[step.B];
                    if (step.OpCode == OpCode.Self)
                        values[at + 1] = owner;
                    values[at] = ReadFrom(owner, Key(step.C), step.OpCode == OpCode.Self, line);
                    if (step.OpCode == OpCode.GetTabUp && isOfFile[step.B] && owner.Path == "")
                        values[at] = values[at] with { Kept = $"{function.UpValues[step.B].Name}" };
                    break;
                case OpCode.SetTabUp or OpCode.SetTable:
                    var target = step.OpCode == OpCode.SetTabUp ? above[at] : values[at];
                    var value = Key(step.C);
                    if (value.Text != null)
                        Said(value);
                    if (step.OpCode == OpCode.SetTabUp && isInFunction && isOfFile[at] && target.Path == "")
                        Note($"{function.UpValues[at].Name}", step.C);
                    if (Key(step.B).Constant is { } name and not Function)
                        Writes.Add(new Write(line, target.Path == "_G" ? Environment : target.Path, $"{name}", value, step.OpCode == OpCode.SetTable ? tables.GetValueOrDefault(at) : 0, isInFunction));
                    if ((target.Result ?? (object?)target.Given) != null)
                        (step.OpCode == OpCode.SetTabUp ? above : values)[at] = Known.Nothing; // it holds more by now than its giver tells
                    break;
                case OpCode.Eq or OpCode.Lt or OpCode.Le:
                    Said(Key(step.B));
                    Said(Key(step.C));
                    if (step.OpCode != OpCode.Eq)
                        Reckon(Key(step.B), Key(step.C), line);
                    break;
                case OpCode.NewTable:
                    values[at] = Known.Nothing;
                    tables[at] = ++_tables;
                    break;
                case OpCode.Closure:
                    var inner = function.ChildPrototypes[step.Bx];
                    var made = HeadOf(inner);
                    values[at] = new Known(line, made);
                    var taken = inner.UpValues.ToArray();
                    Add(inner, Array.ConvertAll(taken, one => one.IsLocal ? values[one.Index] : above[one.Index]),
                        Array.ConvertAll(taken, one => one.IsLocal ? !isInFunction : isOfFile[one.Index]), made);
                    break;
                case OpCode.Call or OpCode.TailCall:
                    var called = CallOf(values[at], values.AsSpan((at + 1)..(step.B == 0 ? Math.Max(open, at + 1) : at + step.B)), step.B == 0 ? values[open] : null,
                        step.OpCode == OpCode.TailCall ? -1 : IsLoop(i + 1) ? Call.Loop : step.C - 1, line);
                    values.AsSpan(at).Fill(Known.Nothing);
                    values[at] = called;
                    open = at;
                    break;
                case OpCode.ForPrep or OpCode.TForCall:
                    values.AsSpan(at + 3).Fill(Known.Nothing);
                    break;
                case OpCode.Concat:
                    if (values[step.B].Text is { } beginning)
                        Beginnings.Add(beginning);
                    if (values[step.C].Text is { } end)
                        Ends.Add(end);
                    values[at] = Known.Nothing;
                    break;
                case OpCode.VarArg:
                    values.AsSpan(at).Fill(Known.Nothing);
                    open = at;
                    break;
                case OpCode.Add or OpCode.Sub or OpCode.Mul or OpCode.Div:
                    var (first, second) = (Key(step.B), Key(step.C));
                    Reckon(first, second, line);
                    values[at] = first.Number is { } a && second.Number is { } b
                        ? new Known(first.Line, step.OpCode switch { OpCode.Add => a + b, OpCode.Sub => a - b, OpCode.Mul => a * b, _ => a / b })
                        : step.OpCode is OpCode.Add or OpCode.Sub && (first.Given ?? second.Given) is { } given ? new Known(line, Given: given)
                        : (ChangesWith(first) ?? ChangesWith(second)) is { } source ? new Known(line, Sum: source) : Known.Nothing;
                    break;
                case OpCode.Pow:
                    Powers.Add(line);
                    values[at] = Known.Nothing;
                    break;
                case OpCode.Return:
                    if (head != null && step.B != 1)
                        Givers.Add(head);
                    HasResult |= !isInFunction && step.B != 1;
                    break;
                case OpCode.SetUpVal:
                    if (isOfFile[step.B] && !(i > 0 && function.Code[i - 1] is { OpCode: OpCode.NewTable or OpCode.SetTable or OpCode.SetList } maker && maker.A == at))
                        Kept.Add(new Read(line, "", $"{function.UpValues[step.B].Name}", false));
                    break;
                case OpCode.Test:
                    if (values[at].Path.LastIndexOf('.') is > 0 and var dot)
                        Optional.Add(values[at].Path[(dot + 1)..]);
                    break;
                case OpCode.Jmp:
                    if (step.SBx > 0)
                        branches.TryAdd(i + 1 + step.SBx, i);
                    break;
                case OpCode.ForLoop or OpCode.TForLoop or OpCode.SetList or OpCode.ExtraArg:
                    break;
                default:
                    values[at] = Known.Nothing;
                    break;
            }

            Known ConstantAt(int index)
            {
                var constant = function.Constants[index];
                if (constant.Type == LuaValueType.String)
                    return new Known(line, LuaText.FromLua(constant.Read<string>()));
                if (constant.Type != LuaValueType.Number)
                    return Known.Nothing;
                Words.Add(constant.ToString());
                return new Known(line, constant.Read<double>());
            }

            // What a call gave on only one of the ways may be something else by now.
            void Forget(int since)
            {
                for (int i = 0; i < function.MaxStackSize; i++)
                    if (writtenAt[i] > since && (values[i].Result ?? (object?)values[i].Entry) != null)
                        values[i] = Known.Nothing;
            }

            bool IsLoop(int next) => function.Code[next] is { OpCode: OpCode.Jmp } jump && function.Code[next + 1 + jump.SBx].OpCode == OpCode.TForCall;

            void Note(string table, int operand)
            {
                bool isConstant = Instruction.IsConstant(operand);
                if (isConstant && function.Constants[Instruction.ConstantIndex(operand)].Type == LuaValueType.Nil)
                    Cleared.Add(table);
                else if (head is { HasSelf: true } && (isConstant || values[operand].Sum == "" || values[operand].Sum == table || values[operand].Number != null))
                    Noted.Add(new Read(line, "", table, false));
            }

            Known Key(int operand) => Instruction.IsConstant(operand) ? ConstantAt(Instruction.ConstantIndex(operand)) : values[operand];
        }
    }

    private static Function HeadOf(Prototype function)
    {
        string[] names = [.. function.LocalVariables[..function.ParameterCount].ToArray().Select(variable => variable.Name)];
        bool hasSelf = names is ["self", ..];
        return new(function.LineDefined, hasSelf ? names[1..] : names, hasSelf, function.HasVariableArguments);
    }

    private Known Said(Known value)
    {
        if (value.Text is { } text)
        {
            Texts.TryAdd(text, value.Line);
            Words.Add(text);
            if (text.IndexOf('%') is > 0 and var gap)
                Beginnings.Add(text[..gap]);
        }
        return value;
    }

    private static string? ChangesWith(Known value) => value.Result != null ? "" : value.Sum ?? value.Kept;

    private void Reckon(Known first, Known second, int line)
    {
        foreach (var value in (ReadOnlySpan<Known>)[first, second])
            if (value.Result != null)
                Uses.Add(new Use(line, value, null));
    }

    private Known ReadFrom(Known owner, Known key, bool hasSelf, int line)
    {
        if (key.Constant is string or double && (owner.Given != null || owner.Result != null))
            Uses.Add(new Use(line, owner, key.Constant));
        if (key.Text is not { } name)
            return owner.Given is { } table && key.Number is { } number ? new Known(line, Entry: new Entry(table, number)) : Known.Nothing;
        Words.Add(name);
        if (owner.Path == Environment)
        {
            Globals.Add(new Read(line, "", name, false));
            return new Known(line, From: name);
        }
        Members.Add(new Read(line, owner.Path, name, hasSelf));
        return owner.Path.Length > LongestPath ? Known.Nothing : new Known(line, From: $"{owner.Path}{(hasSelf ? ':' : '.')}{name}");
    }

    /// <param name="rest">What gives the last arguments, if only a run tells how many these are.</param>
    private Known CallOf(Known function, ReadOnlySpan<Known> arguments, Known? rest, int wanted, int line)
    {
        if (function.Path == "require" && arguments is [{ Text: { } module }])
        {
            Modules.Add(new Module(line, module, wanted != 0));
            return new Known(line, From: module.Replace('.', '/'));
        }
        if (function.Constant is Function own)
            Called.Add(own);
        if (function.Path == "")
            return Known.Nothing;
        bool hasSelf = function.Path.Contains(':');
        var call = new Call(line, function.Path, hasSelf, [.. hasSelf && arguments.Length > 0 ? arguments[1..] : arguments], rest != null, rest ?? Known.Nothing, wanted);
        Calls.Add(call);
        return new Known(line, Result: call);
    }
}
