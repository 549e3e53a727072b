using System.Reflection;
using Frameward.Game.Shell.LuaHost;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.ContentPipeline;

/// <summary>Looks up the game's globals and class members in the same way as a running script.</summary>
internal sealed class LuaMemberLookup : IDisposable
{
    private static readonly (MethodInfo[] Methods, int Missing) _emptyResult = ([], 0);

    private readonly LuaRuntime _lua = new(_ => null, _ => { }, _ => { });
    private readonly IReadOnlySet<string> _assignedNames;

    /// <param name="assignedNames">The globals and members that scripts assign, such as "string.trim".</param>
    public LuaMemberLookup(IReadOnlySet<string> assignedNames)
    {
        _assignedNames = assignedNames;
        LuaBindings.Bind(_lua);
        ContentPacker.BindClientClasses?.Invoke(_lua);
    }

    /// <summary>Whether the classes of the client application, such as views, are available. Only scripts outside battles need them.</summary>
    public static bool HasClientClasses => ContentPacker.BindClientClasses != null;

    public void Dispose() => _lua.Dispose();

    public bool HasGlobal(string name) => _assignedNames.Contains(name) || _lua.Globals.ContainsKey(name);

    /// <summary>
    /// Resolves a path such as "BattleManager.Instance.GiveUp". <c>Methods</c> contains all overloads of the method, or is empty if the path does not refer to
    /// a method. <c>Missing</c> is the index of the first member that does not exist, or 0 if no missing member was found. The name at index 0 is a global and
    /// is not checked.
    /// </summary>
    public (MethodInfo[] Methods, int Missing) ResolveMemberPath(string[] path)
    {
        if (path[0] == "_G" || _assignedNames.Contains(path[0]))
            return _emptyResult;
        LuaValue table = _lua.Globals[path[0]];
        var type = _lua.GetBoundType(table);
        for (int i = 1; i < path.Length; i++)
        {
            if (table.TryRead(out LuaTable entries) && entries.ContainsKey(path[i]))
            {
                table = entries[path[i]];
                type = _lua.GetBoundType(table);
                continue;
            }
            if (type is null or { IsEnum: true }) // a library or an enum, to which scripts can add members
                return table.Type == LuaValueType.Table && i == 1 && !_assignedNames.Contains($"{path[0]}.{path[1]}") ? ([], i) : _emptyResult;
            MemberInfo[] members = [.. _lua.FindMembers(type, path[i], isStatic: table.Type == LuaValueType.Table)];
            if (members.Length == 0)
                return ([], i);
            if (members[0] is MethodInfo)
                return i == path.Length - 1 ? ([.. members.OfType<MethodInfo>()], 0) : _emptyResult;
            table = LuaValue.Nil;
            type = (members[0] as PropertyInfo)?.PropertyType ?? (members[0] as FieldInfo)?.FieldType;
            if (type == null || !_lua.Classes.Values.Contains(type) || _lua.Classes.Values.Any(other => other.IsSubclassOf(type)))
                return _emptyResult; // the object may belong to a derived class with more members
        }
        return _emptyResult;
    }
}
