namespace Frameward.Game.Tests.Support;

/// <summary>Runs scripts from the content's "Lua" folder in tests.</summary>
public sealed class TestScriptHost : ApplicationHost
{
    /// <summary>Creates the Lua state with a CsharpBridge that accepts and ignores all calls. Scripts can record text with the function "note".</summary>
    public LuaRuntime CreateLua(bool withBridge = true)
    {
        HasScriptedUI = withBridge;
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

    /// <summary>Returns the notes that scripts have recorded by calling "note", separated by commas, and clears the recorded notes.</summary>
    public string TakeRecordedCalls() => GetLua()!.Read<string>(GetLua()!.DoString("local all = table.concat(notes, ', ') notes = {} return all"));
}
