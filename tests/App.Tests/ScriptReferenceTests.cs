/*
 * Compares the generated script and content references with the files in the docs folder, so a
 * change to the generators' input without a new generation fails here.
 */
using Frameward.ScriptReference;

namespace Frameward.App.Tests;

public class ScriptReferenceTests : AppTest
{
    [Fact]
    public void ScriptReferenceIsUpToDate()
    {
        byte[] expected = File.ReadAllBytes($"{ContentPackage.FindContentSourceFolder()}/../docs/scripting.lua");
        // The runtime's loader returns the file's bytes for whatever name is requested. loadfile
        // compiles without running, and assert turns a syntax error into a failure.
        using var lua = new LuaRuntime(_ => expected, _ => { }, _ => { });
        lua.DoString("assert(loadfile('scripting.lua'))");
        Assert.True(LuaDefinitionGenerator.Generate() == System.Text.Encoding.UTF8.GetString(expected),
            "It is out of date. Generate it again with: dotnet run --project src/ScriptReference docs/scripting.lua");
    }

    [Fact]
    public void ContentReferenceIsUpToDate() =>
        Assert.True(ContentReferenceGenerator.Generate() == File.ReadAllText($"{ContentPackage.FindContentSourceFolder()}/../docs/names.md"),
            "It is out of date. Generate it again with: dotnet run --project src/ScriptReference docs/names.md");
}
