/*
 * Writes a short script into the content of the base class, packs it and compares the messages.
 * The constructor lays down the few things that scripts refer to, so that a case can name one that
 * exists or one that does not. One group of cases holds general errors, a second holds errors in
 * battle scripts under Lua/pandora, and a third holds valid code that must stay silent. Write and
 * Pack are inherited, and PackAndGetIssues turns the result into text.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>Tests that the packer reports certain errors in scripts and accepts valid code.</summary>
public sealed class ScriptCheckerTests : PackerTest
{
    /// <summary>
    /// The cases depend on these names: buff 5, effect Bang, text Den_Head and module Ui.Text
    /// exist, while buff 6, Bangg, Den_Hed and Ui.Menu do not. Adding one of the latter would
    /// silence its case.
    /// </summary>
    public ScriptCheckerTests()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/BuffsConfig.json", """[{ "id": 5, "prob": 1000, "cycleType": 1 }]""");
        Write("Effect/Bang.effect.json", """{ "ms": 400, "parts": [{ "flash": [1, 1] }] }""");
        Write("Lua/Language/English.lua", "return { Den_Head = 'The den' }");
        Write("Lua/Ui/Text.lua", "return { get = function(key) return key end }");
    }

    /// <summary>
    /// Some cases need values followed through the code. With local SIZE, PREY = 2, 6 the name PREY
    /// stands for 6, so the call is reported although no number is written in it. In the duplicate
    /// key cases, the line in the message is that of the first setting; it is 2 as well because the
    /// code is a single line.
    /// </summary>
    [Theory]
    [InlineData("local x = = 1", "unexpected symbol near '='")]
    [InlineData("local Menu = require 'Ui.Menu'", "there is no Lua/Ui/Menu")]
    [InlineData("local Text = require 'Ui.Text' Text.get('Den_Hed')", "there is no text Den_Hed")]
    [InlineData("return { name = 'Wolf', size = 2, name = 'Fox' }", "name is already set in line 2, and that value is lost")]
    [InlineData("return { ['a b'] = 1, f = function() local a, b = 1 end, ['a b'] = 2 }", "a b is already set in line 2, and that value is lost")]
    [InlineData("Preferences.Sett('a', 1)", "Preferences has no member Sett")]
    [InlineData("Clock.Foo()", "Clock has no member Foo")]
    [InlineData("local path = System.File.Exsts", "System.File has no member Exsts")]
    [InlineData("print(BATTLE_UNIT_EVENT.OnHurtted)", "BATTLE_UNIT_EVENT has no member OnHurtted")]
    [InlineData("table.insrt({}, 1)", "table has no member insrt")]
    [InlineData("BattleManager.Instance:GiveUpp()", "BattleManager.Instance has no member GiveUpp")]
    [InlineData("BattleManager.Instance.GiveUp()", "BattleManager.Instance.GiveUp is a method of an object: write a colon before GiveUp")]
    [InlineData("PandoraSystem:IsHero(7)", "PandoraSystem.IsHero is a function of the class: write a dot before IsHero")]
    [InlineData("PandoraSystem.RemoveBuffWithId(7)", "PandoraSystem.RemoveBuffWithId also needs buffId")]
    [InlineData("PandoraSystem.IsHero('hero')", "entityId must be a number, not \"hero\"")]
    [InlineData("PandoraSystem.RemoveBuffWithId(7, 6)", "there is no BuffConfig 6")]
    [InlineData("local SIZE, PREY = 2, 6 local function f() PandoraSystem.RemoveBuffWithId(f(), PREY) end", "there is no BuffConfig 6")]
    [InlineData("PandoraSystem.PlayBindEffect(7, 'Bangg', 'Bind_Chest')", "there is no Effect/Bangg")]
    public void InvalidScriptIsReportedWithLineNumber(string code, string expected)
    {
        Write("Lua/Den.lua", $"-- A comment\n{code}\n");
        Assert.Equal([$"Lua/Den.lua:2: {expected}"], PackAndGetIssues());
    }

    /// <summary>
    /// These cases turn on scope and on repeatability. A function declared with a dot has no self,
    /// and a parameter such as prey ends with its function. Calls whose results can vary between
    /// machines are errors here because a battle must run alike on all of them.
    /// </summary>
    [Theory]
    [InlineData("prey.size = 2", "there is no variable prey")]
    [InlineData("local label = 'Text' Text.get(label)", "there is no variable Text")]
    [InlineData("local P, E = PandoraSystem, Howl size = 1 PandoraSystem.IsHeroo(P, E)", "PandoraSystem has no member IsHeroo")]
    [InlineData("function Howl.Start() self.size = 2 end", "there is no variable self")]
    [InlineData("local function f(prey) end prey:Run()", "there is no variable prey")]
    [InlineData("local now = os.time()", "os.time returns different values on different machines, which would desynchronise the battle")]
    [InlineData("local chance = math.random(6)",
        "math.random returns different values on different machines, which would desynchronise the battle: use BattleRandom")]
    [InlineData("local y = math.sin(1)", "math.sin can be rounded differently on another machine, which would desynchronise the battle")]
    [InlineData("local area = 3 ^ 2", "^ can be rounded differently on another machine, which would desynchronise the battle: multiply instead")]
    public void InvalidBattleScriptIsReportedWithLineNumber(string code, string expected)
    {
        Write("Lua/pandora/Howl.lua", $"Howl = {{}}\n{code}\n");
        Assert.Equal([$"Lua/pandora/Howl.lua:2: {expected}"], PackAndGetIssues());
    }

    [Fact]
    public void BattleScriptWithoutGlobalTableIsReported()
    {
        // The row names the script Howl, but the script keeps its table local and returns it.
        // Returning is not enough: the table must be global.
        Write("Config/Json/BattlePandoraScriptsConfig.json", """[{ "id": 1, "scriptName": "Howl" }]""");
        Write("Lua/pandora/Howl.lua", "local Howl = {}\nreturn Howl");
        Assert.Equal(["Lua/pandora/Howl.lua:1: the script must set a global table Howl, named like its file"], PackAndGetIssues());
    }

    /// <summary>Valid code that a naive checker would report as an error.</summary>
    [Theory]
    [InlineData("function string:startsWith(prefix) return self:sub(1, #prefix) == prefix end print(('x'):startsWith('y'), string.startsWith('x', 'y'))")]
    [InlineData("local function area(args) return args.width * args.depth end print(area { width = 2, depth = 3 })")]
    [InlineData("local Text = require 'Ui.Text' Text.toast('Den_Hed') Text.get('Ready?') Text.get('Den_' .. Text.kind)")]
    [InlineData("require('Language.English').Den_Gate = 'The gate' local Text = require 'Ui.Text' Text.get('Den_Gate')")]
    [InlineData("local option = 'UI/LogLevel' TAG = 'Views.Diary'")]
    [InlineData("local Preferences = { Sett = print } Preferences.Sett('a', 1)")]
    [InlineData("local function run(Clock) Clock.Foo() end run { Foo = print }")]
    [InlineData("function LOGICEVENT_TYPE.Next() end LOGICEVENT_TYPE.Mine = 900 print(LOGICEVENT_TYPE.Mine, LOGICEVENT_TYPE.Next())")]
    [InlineData("local BUFF = 6 BUFF = 5 PandoraSystem.RemoveBuffWithId(7, BUFF) for i, BUFF in ipairs { 5 } do PandoraSystem.RemoveBuffWithId(i, BUFF) end")]
    [InlineData("local BUFF = 6 - 1 local all = { BUFF } PandoraSystem.RemoveBuffWithId(unpack(all)) PandoraSystem.RemoveBuffWithId(7, ...)")]
    [InlineData("if Arena then Arena.Open() end local arena = Arena and Arena.Size")]
    [InlineData("_G.Den = { size = 1 } print(Den.size, _G.Other, package.loaded.Main)")]
    [InlineData("module('Pack', package.seeall) function run() end Pack.run()")]
    [InlineData("-- Clock.Foo()\n--[[ Clock.Foo() ]] print [==[ Clock.Foo() ]] ]==] print('Clock.Foo()', \"\\\"Clock.Foo()\")")]
    [InlineData("repeat local done = { yes = true } until done.yes")]
    [InlineData("local LOW, HIGH, other = 1, 2, {} return { [LOW] = 1, [HIGH] = 2, [other.x] = 1, [other.x or 2] = 1, [1] = 1, [11] = 2 }")]
    [InlineData("local other, size = Arena, 1 if other then other.Open() end require 'string' print(nan, infinity)")]
    [InlineData("local done = { 1 } Ring, done[1] = function() end, 2 Ring()")]
    [InlineData("return { { name = 1 }, { name = 2 }, set = function() name = 1 name = 2 end, name == 1, name == 1 }")]
    public void ValidCodeCausesNoWarnings(string code)
    {
        // The code goes into the folder of battle scripts, so the stricter rules apply to it as
        // well. Several cases guard against guessing: BUFF starts as 6 but is set to 5 before its
        // use, so it must not be taken for a constant 6, and unpack(all) or ... at the end of a
        // call may supply the arguments that seem to be missing.
        Write("Lua/pandora/Den.lua", code);
        Assert.Empty(Pack());
    }

    /// <summary>
    /// Packing happens when this is called; only the conversion to text waits until the result is
    /// enumerated.
    /// </summary>
    private IEnumerable<string> PackAndGetIssues() => Pack().Select(error => error.ToString());
}
