/*
 * Checks how C# members look from Lua, using the sample classes that LuaTest binds. Most tests
 * pass a script to Run, which joins the results with spaces, and compare the text. Together they
 * cover conversion of arguments and results, 64-bit integers, access to members, and the messages
 * of failed calls.
 */
namespace Frameward.Game.Tests.Shell.LuaHost;

public class LuaBindingTests : LuaTest
{
    /// <summary>
    /// Fractions are cut toward zero for an int parameter, so 2.9 gives 2 and then 4. An overload
    /// is picked by the Lua type: a table as second argument selects the Summon with buffs. An out
    /// parameter is not passed but returned: HalveAndCountCall(9, 1) yields 4 &gt; 1, then half 4,
    /// then calls 2. A string has 2 characters in C# but 6 UTF-8 bytes in Lua.
    /// </summary>
    [Theory]
    [InlineData("return Api.Twice(2.9), Api.Twice(-2.9), Api.Twice('4')", "4 -4 8")]
    [InlineData("return Api.Kind(1), Api.Kind(1.5), Api.Kind('1'), Api.Kind({}), Api.Kind(Ratio(1, 2))", "int float text table ratio")]
    [InlineData("return Api.Summon(1), Api.Summon(1, 2, true), Api.Summon(1, {8, 9}), Api.Summon(1, nil, 3)", "7 False 2 True [8,9] 7 [] 3")]
    [InlineData("return Api.HalveAndCountCall(9, 1)", "true 4 2")]
    [InlineData("return Api.Sum(), Api.Sum(1, 2, 3)", "0 6")]
    [InlineData("local ids = Api.Ids() return #ids, ids[1], ids[2]", "2 4 5")]
    [InlineData("return Api.CountCharacters('你好'), #Api.Greeting, Api.Greeting", "2 6 你好")]
    [InlineData("return Manager.State.Busy, Api.Next(), Api.Next(Manager.State.Busy)", "6 6 7")]
    [InlineData("return Api.GetTypeName(Widget)", "Widget")]
    [InlineData("return Api.Apply(function(x) return x + 1 end, 1), Api.GetDoublingFunction()(4)", "2 8")]
    [InlineData("local r Api.Raise({n = 1}, function(self, type, a) r = join(self.n, type, unpack(a)) end, {2, 0.1, 'é', true, int64(9)}) return r",
        "1 3 2 0.1 é true 9")]
    public void ArgumentsAndResultsAreConverted(string script, string expected) => Assert.Equal(expected, Run(script));

    /// <summary>
    /// 2^53 + 1 and the largest ulong are beyond the exact range of a Lua number. With v = 7, v / 2
    /// is 3 as an integer division, v * 0.5 is 3.5, and -v % 3 is 2 because the remainder takes the
    /// sign of the divisor, as in Lua.
    /// </summary>
    [Theory]
    [InlineData("return Api.Big('9007199254740992'), Api.RoleId('18446744073709551615')", "9007199254740993 18446744073709551615")]
    [InlineData("local v = Api.Big(6) return v == 7, v == nil, v > 6.5, v / 2, v * 0.5, -v % 3, tonumber(v) + 0.5", "true false true 3 3.5 2 7.5")]
    [InlineData("local id = Api.RoleId(int64('18446744073709551615')) return id > 0, 'id' .. id, ('%d'):format(id - 1)",
        "true id18446744073709551615 18446744073709551614")]
    public void Int64ValuesKeepFullPrecision(string script, string expected) => Assert.Equal(expected, Run(script));

    /// <summary>
    /// An object must reach Lua with one identity, or it would fail as a table key. Likewise, a Lua
    /// function must map to the same delegate on removal: Fire(1) counts and Fire(2) does not, so n
    /// is 1. A derived object is handled through its bound base class, so Describe works and Secret
    /// is nil, while using a member of an unbound type raises an error.
    /// </summary>
    [Theory]
    [InlineData("return Manager.Instance == Manager.Instance, ({[Manager.Instance] = 1})[Manager.Instance], Manager.Instance:Describe()", "true 1 manager")]
    [InlineData("local r = Ratio(1, 2) r.Numerator = 3 return -(r * 2), r == Ratio(3, 2), r == nil, r > 1, r < 1", "-6:2 true false true false")]
    [InlineData("local m = Manager() m.Slots:Add(2) m.Slots[0] = 9 return m.Slots.Count, m.Slots[0]", "2 9")]
    [InlineData("local m = Manager() m.Slots = {3, 4} m.Texts:Add('k', 'v') return m.Slots[1], m.Texts:TryGetValue('k')", "4 true v")]
    [InlineData("local m, got = Manager() m.onClick = function(s) got = s end m.onClick('x') m.onClick = nil return got, m.onClick", "x nil")]
    [InlineData("local m, n = Manager(), 0 local function f(v) n = n + v end m:add_Changed(f) m:Fire(1) m:remove_Changed(f) m:Fire(2) return n", "1")]
    [InlineData("local w, n = Widget() w.Width = 3 w:add_Moved(function() n = 1 end) w:Move() return w.Width, n, w.HiddenFromLua", "3 1 nil")]
    [InlineData("local m = Manager() return m:CreateDerivedManager():Describe(), m:CreateDerivedManager().Secret, m.GetType, (pcall(function() return m:CreateUnboundObject().Length end))",
        "manager nil nil false")]
    public void OnlyBoundMembersAreAccessible(string script, string expected) => Assert.Equal(expected, Run(script));

    [Theory]
    [InlineData("Api.Twice()", "Int32 expected, got nil")]
    [InlineData("Api.Kind(true)", "no overload takes (boolean)")]
    [InlineData("Manager.Instance.Fire(1)", "use ':' to call a method")]
    [InlineData("Manager.Instance.Texts = nil", "Manager.Texts cannot be set")]
    [InlineData("Api.Fail()", "坏")]
    public void BoundMemberErrorsAreRaisedAsLuaErrors(string script, string message)
    {
        // The script runs twice: pcall shows that Lua code can catch the error, and the second run
        // shows that an uncaught one reaches C# with the script position.
        Assert.Contains(message, Run($"return select(2, pcall(function() {script} end))"));
        Assert.Contains("chunk:1:", Assert.Throws<LuaScriptException>(() => Lua.DoString(script)).Message);
    }
}
