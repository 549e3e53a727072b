using Frameward.ScriptReference;

namespace Frameward.App.Tests;

public class ScriptReferenceTests : AppTest
{
    [Fact]
    public void ScriptReferenceIsUpToDate()
    {
        byte[] expected = File.ReadAllBytes($"{ContentPackage.FindSources()}/../docs/scripting.lua");
        using var lua = new LuaRuntime(_ => expected, _ => { }, _ => { });
        lua.DoString("assert(loadfile('scripting.lua'))");
        Assert.True(Reference.Write() == System.Text.Encoding.UTF8.GetString(expected),
            "It is stale. Write it anew: dotnet run --project src/ScriptReference docs/scripting.lua");
    }

    [Fact]
    public void NamesPageIsUpToDate() => Assert.True(NamesPage.Write() == File.ReadAllText($"{ContentPackage.FindSources()}/../docs/names.md"),
        "It is stale. Write it anew: dotnet run --project src/ScriptReference docs/names.md");
}
