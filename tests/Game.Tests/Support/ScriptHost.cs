namespace Frameward.Game.Tests.Support;

/// <summary>An application object that can run scripts from the content's "Lua" folder. An <see cref="Arena"/> that finds none brings its own.</summary>
public sealed class ScriptHost : ApplicationHost
{
    /// <summary>Makes the state, with a bridge that hears everything and does nothing, and "note" for <see cref="TakeNotes"/>.</summary>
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

    /// <summary>What scripts have noted since the last look, with commas between the calls.</summary>
    public string TakeNotes() => GetLua()!.Read<string>(GetLua()!.DoString("local all = table.concat(notes, ', ') notes = {} return all"));
}
