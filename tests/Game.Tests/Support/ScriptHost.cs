namespace Frameward.Game.Tests.Support;

/// <summary>An application object that can run scripts from the "Lua" folder of the content. If there is none, <see cref="Arena"/> creates one.</summary>
public sealed class ScriptHost : ApplicationHost
{
    /// <summary>
    /// Creates the Lua state. Its CsharpBridge accepts all calls and ignores them. Scripts can record text for <see cref="TakeNotes"/> with the function
    /// "note".
    /// </summary>
    public LuaRuntime CreateLua(bool withBridge = true)
    {
        HasBridge = withBridge;
        LuaRuntime lua = CreateLuaState(new LuaLoader());
        lua.DoString("""
            local function ignore() end
            CsharpBridge = setmetatable({}, { __index = function() return ignore end })
            LuaFunctionCaller.Instance:RegisterCaller("CsharpBridge", CsharpBridge)

            notes = {}
            function note(...)
              local words = {}
              for i = 1, select("#", ...) do words[i] = tostring((select(i, ...))) end
              notes[#notes + 1] = table.concat(words, " ")
            end
            """);
        return lua;
    }

    /// <summary>Returns everything that scripts have recorded since the last call, separated by commas.</summary>
    public string TakeNotes() => GetLua()!.Read<string>(GetLua()!.DoString("local all = table.concat(notes, ', ') notes = {} return all"));
}
