using Lua;

namespace Frameward.Game.Battle.Scripts;

/// <summary>A call of a script into the game that can be made once more.</summary>
internal readonly record struct ScriptCall(LuaFunction Function, LuaValue[] Args)
{
    public void Repeat() => ApplicationHost.Instance?.GetLua()?.TryCall(Function, Args);
}
