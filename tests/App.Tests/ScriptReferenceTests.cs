using Frameward.ScriptReference;

namespace Frameward.App.Tests;

public class ScriptReferenceTests : AppTest
{
    [Fact]
    public void TheReferenceSaysWhatTheCodeDoes()
    {
        byte[] written = File.ReadAllBytes($"{ContentPackage.FindSources()}/../docs/scripting.lua");
        using var lua = new LuaRuntime(_ => written, _ => { }, _ => { });
        lua.DoString("assert(loadfile('scripting.lua'))");
        Assert.True(Reference.Write() == System.Text.Encoding.UTF8.GetString(written),
            "It is stale. Write it anew: dotnet run --project src/ScriptReference docs/scripting.lua");
    }

    [Fact]
    public void ThePageOfNamesSaysWhatTheCodeDoes() => Assert.True(NamesPage.Write() == File.ReadAllText($"{ContentPackage.FindSources()}/../docs/names.md"),
        "It is stale. Write it anew: dotnet run --project src/ScriptReference docs/names.md");
}
