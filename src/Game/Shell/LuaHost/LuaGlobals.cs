using Lua;
using Lua.Runtime;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>The globals that scripts find, and those that one of them reads, without running it.</summary>
internal static class LuaGlobals
{
    /// <summary>What stands ready before the first script.</summary>
    public static IEnumerable<string> Given()
    {
        using var lua = new LuaRuntime(static _ => null, static _ => { }, static _ => { });
        return
        [
            .. lua.Globals.Select(entry => entry.Key.ToString()), "Frames", "System",
            "GameMain", "VerifyServerEnv", // by which a script tells where it runs
            .. LuaClasses.ByOwnName.Select(type => type.Name), .. typeof(SceneObject).Assembly.GetExportedTypes().Select(type => type.Name),
        ];
    }

    /// <summary>With their lines. Nobody can say what a script reads that does not compile.</summary>
    public static List<(int Line, string Name)> ReadBy(string script)
    {
        var reads = new List<(int, string)>();
        try
        {
            Collect(LuaState.Create().Load(script, "script").Proto, reads);
        }
        catch (LuaCompileException)
        {
            // The packer names it, and then nothing is packed.
        }
        return reads;
    }

    private static void Collect(Prototype function, List<(int Line, string Name)> reads)
    {
        for (int i = 0; i < function.Code.Length; i++)
        {
            var step = function.Code[i];
            if (step.OpCode == OpCode.GetTabUp && function.UpValues[step.B].Name == "_ENV" && Instruction.IsConstant(step.C))
                reads.Add((function.LineInfo[i], function.Constants[Instruction.ConstantIndex(step.C)].ToString()));
        }
        foreach (var inner in function.ChildPrototypes)
            Collect(inner, reads);
    }
}
