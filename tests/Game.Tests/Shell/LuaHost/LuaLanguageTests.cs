/*
 * Checks that the language and its standard library behave like Lua 5.1, with two additions: a
 * fixed order for pairs and a JSON module. The tests pass scripts to Run from LuaTest and compare
 * the joined results as text, so number formatting is tested along the way. A result that is nil
 * appears as the word nil.
 */
using System.Globalization;

namespace Frameward.Game.Tests.Shell.LuaHost;

/// <summary>
/// Some values look odd but follow from the rules of Lua 5.1. Numbers print with 14 significant
/// digits, so 0.1 + 0.2 gives 0.3. 2.675 formats as 2.67 because the nearest double lies slightly
/// below it. String functions work on bytes, so upper leaves é unchanged. __eq applies to two
/// tables that share the metamethod, so a == {} is false.
/// </summary>
public class LuaLanguageTests : LuaTest
{
    // The expected values are those of Lua 5.1.5.
    [Theory]
    [InlineData("return ('%f %e %g %5.2f %d %05d %x %-3s|'):format(1.5, 1.5, 1e20, 2.675, 3.7, -42, 255, 'a')",
        "1.500000 1.500000e+00 1e+20  2.67 3 -0042 ff a  |")]
    [InlineData("return 1/3, 1e15, -1/0, 0.1 + 0.2, 0.00001", "0.33333333333333 1e+15 -inf 0.3 1e-05")]
    [InlineData("return string.sub(12345, 2.5, 3), ('x'):rep(-1), ('abc'):gsub('b', 5)", "23  a5c 1")]
    [InlineData("return (' 你元 '):match('^%s*(%S+)%s*$'), ('éa'):upper(), ('中'):find('[%w_]'), ('a%s'):find('%s', 1, true)", "你元 éA nil 2 3")]
    [InlineData("local t = {1} table.insert(t, 5, 'x') return t[5], table.remove(t, 7), table.maxn(t), table.getn({1}), select(3, 'a')", "x nil 5 1")]
    [InlineData("local sum = 0 table.foreachi({1, 2}, function(_, v) sum = sum + v end) return sum, table.foreach({a = 5}, function(k, v) return k .. v end)",
        "3 a5")]
    [InlineData("local mt = {__eq = function(a, b) return a.x == b.x end} local a = setmetatable({}, mt) return a == nil, a == {}, a == setmetatable({}, mt)",
        "false false true")]
    [InlineData("x = 7 local function f() return x end setfenv(f, {x = 8}) return f(), x, getfenv(f).x, getfenv(1) == _G", "8 7 8 true")]
    [InlineData("package.preload['a.b'] = loadstring('module(..., package.seeall) v = type(1)') require 'a.b' return a.b.v, v, a.b._NAME", "number nil a.b")]
    [InlineData("local get pcall(function() local x = 5 get = function() return x end; (function() error() end)() end) local a, b, c = 1, 2, 3 return get()",
        "5")]
    [InlineData("local get coroutine.resume(coroutine.create(function() local x = 5 get = function() return x end; (function() error() end)() end))"
        + " return get()",
        "5")]
    [InlineData("local function inner() error('x') end return select(2, xpcall(function() inner() end, debug.traceback)):match(':1: x\\n.*inner') ~= nil",
        "true")]
    [InlineData("local function inner() error('x') end local function handle(e) xpcall(error, type) return debug.traceback(e) end"
        + " return select(2, xpcall(function() inner() end, handle)):match(':1: x\\n.*inner') ~= nil",
        "true")]
    public void ScriptsBehaveLikeLua51(string script, string expected) => Assert.Equal(expected, Run(script));

    [Fact]
    public void NumberFormatIgnoresCulture()
    {
        // A clone is needed because the invariant culture is read-only. The unusual separator and
        // minus sign would show up in the result if the formatting used the current culture.
        var culture = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        (culture.NumberFormat.NumberDecimalSeparator, culture.NumberFormat.NegativeSign) = (",", "~");
        CultureInfo previousCulture = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = culture;
        try
        {
            Assert.Equal("-0.5 -7 -2.50 1.5e-10 -3", Run("return -0.5, -7, ('%.2f %g %d'):format(-2.5, 1.5e-10, -3)"));
        }
        finally
        {
            // The culture belongs to the thread, which may run other tests later, so it is
            // restored even if the assertion fails.
            CultureInfo.CurrentCulture = previousCulture;
        }
    }

    // The order must not depend on hash codes, because they are different in each process.
    [Fact]
    public void PairsKeepsInsertionOrder() => Assert.Equal("1 2 3 4 5 6 7 8", Run(
        "local t, order = {1}, {} for i, key in ipairs{'z', {}, 'a', Manager(), 1000, print, 0.5} do t[key] = i + 1 end " +
        "for _, v in pairs(t) do order[#order + 1] = v end return unpack(order)"));

    /// <summary>
    /// Object keys keep their order and a null inside an array keeps its place. An empty table
    /// encodes as an object, and so does a table whose sole key is 5, with the key as a string. A
    /// table that contains itself raises an error instead of recursing without end, and the safe
    /// variant returns nil for bad input.
    /// </summary>
    [Theory]
    [InlineData("""return json.encode(json.decode('{"z":[1,2.5,null],"a":{"é":"\\u4f60\\n\\""},"t":true}'))""",
        """{"z":[1,2.5,null],"a":{"é":"你\u000a\""},"t":true}""")]
    [InlineData("return json.encode({}), json.encode({[5] = int64('18446744073709551615')})", """{} {"5":18446744073709551615}""")]
    [InlineData("local t = {} t[1] = t return (pcall(json.encode, t)), (require 'cjson.safe'.decode('{'))", "false nil")]
    public void JsonModuleEncodesAndDecodes(string script, string expected) => Assert.Equal(expected, Run($"local json = require 'cjson' {script}"));
}
