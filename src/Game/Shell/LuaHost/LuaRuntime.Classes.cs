using System.Reflection;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

// Binds C# classes to Lua. Members are looked up and compiled on first use.
public sealed partial class LuaRuntime
{
    // Maps Lua operators to C# operators. If `Method` does not support the operand types, the operands are swapped and `Mirror` is called instead.
    private static readonly (string Lua, string Method, string Mirror)[] _operators =
    [
        ("__add", "op_Addition", ""), ("__sub", "op_Subtraction", ""), ("__mul", "op_Multiply", ""), ("__div", "op_Division", ""),
        ("__unm", "op_UnaryNegation", ""), ("__eq", "op_Equality", "op_Equality"),
        ("__lt", "op_LessThan", "op_GreaterThan"), ("__le", "op_LessThanOrEqual", "op_GreaterThanOrEqual"),
    ];

    private readonly Dictionary<Type, Func<MemberInfo, bool>?> _memberFiltersByType = [];
    private readonly Dictionary<LuaTable, Type> _typesByClassTable = [];
    private readonly SortedDictionary<string, Type> _typesByName = new(StringComparer.Ordinal);
    private readonly Dictionary<Type, LuaTable> _metatablesByType = [];

    /// <summary>A function, or the getter and setter of a property or field. All values are empty if the member does not exist.</summary>
    private sealed record Member(LuaValue Function = default, LuaMemberInvoker? Get = null, LuaMemberInvoker? Set = null);

    /// <summary>The classes and enums that scripts can use, keyed by their full Lua names.</summary>
    public IReadOnlyDictionary<string, Type> Classes => _typesByName;

    /// <summary>
    /// Makes a class or enum available to scripts as a global table. Objects of unbound classes expose the members of their nearest bound base class.
    /// </summary>
    /// <param name="path">The full Lua name, or null to use the name of the type.</param>
    /// <param name="memberFilter">Selects the members that scripts can use, or null for all public members. Does not affect inherited members.</param>
    public void Bind(Type type, string? path = null, Func<MemberInfo, bool>? memberFilter = null)
    {
        var table = Globals;
        path ??= GetPath(type);
        foreach (string name in path.Split('.'))
        {
            if (!table.ContainsKey(name))
                table[name] = new LuaTable(0, 0);
            table = table[name].Read<LuaTable>();
        }
        if (!_typesByClassTable.TryAdd(table, type))
            throw new ArgumentException($"{type} and {_typesByClassTable[table]} have the same name in Lua");
        _memberFiltersByType[type] = memberFilter;
        _typesByName[path] = type;
        if (type.IsEnum)
            foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Static))
                table[field.Name] = Convert.ToDouble(field.GetRawConstantValue());
        else
            table.Metatable = CreateMetatable(type, table);

        static string GetPath(Type type) => type.DeclaringType is { } outer ? $"{GetPath(outer)}.{type.Name}" : type.Name;
    }

    /// <summary>Binds all types that are marked with the given attribute. In other types, binds only the marked members.</summary>
    public void BindByAttribute<TAttribute>(Assembly assembly) where TAttribute : Attribute
    {
        const BindingFlags own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;
        foreach (var type in assembly.GetExportedTypes())
        {
            if (type.IsGenericTypeDefinition)
            {
                // Do not create a Lua global for a generic class. Scripts can only use its instances.
                if (HasAttribute(type))
                    _memberFiltersByType[type] = null;
            }
            else if (HasAttribute(type))
                Bind(type);
            else if (type.GetMembers(own).Any(HasAttribute))
                Bind(type, memberFilter: HasAttribute);
        }

        static bool HasAttribute(MemberInfo member) => member.IsDefined(typeof(TAttribute), false);
    }

    /// <summary>Returns the members that a class exposes to scripts. Excludes members inherited from a base class that is itself exposed.</summary>
    public IEnumerable<MemberInfo> GetMembers(Type type)
    {
        const BindingFlags own = BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;
        for (var owner = type; owner != null && (owner == type || !_memberFiltersByType.ContainsKey(owner)); owner = owner.BaseType)
            foreach (var member in owner.GetMembers(own).Where(IsAccessible))
                yield return member;
    }

    /// <summary>Returns the class or enum that a global table represents, or null.</summary>
    internal Type? GetBoundType(LuaValue value) => value.TryRead(out LuaTable table) ? _typesByClassTable.GetValueOrDefault(table) : null;

    private LuaTable GetMetatable(Type type)
    {
        if (_metatablesByType.TryGetValue(type, out var known))
            return known;
        var visibleType = type;
        while (visibleType != null && !IsVisibleToScripts(visibleType))
            visibleType = visibleType.BaseType;
        var meta = visibleType == null ? new LuaTable() : CreateMetatable(visibleType, null);
        SetFunction(meta, "__tostring", call => ToLua(GetWrappedObject(call.GetArgument(0))!.ToString()));
        foreach (var (name, method, mirror) in _operators)
            if (visibleType != null && GetOverloads(visibleType, method, true) is [_, ..] calls)
                meta[name] = CreateOperatorMetamethod(name, calls, GetOverloads(visibleType, mirror, true));
        return _metatablesByType[type] = meta;
    }

    private bool IsVisibleToScripts(Type type) => _memberFiltersByType.ContainsKey(type)
        || type.IsGenericType && (type.Namespace == "System.Collections.Generic" || _memberFiltersByType.ContainsKey(type.GetGenericTypeDefinition()));

    // Creates the Lua metamethod that calls a C# operator.
    private LuaFunction CreateOperatorMetamethod(string name, LuaMemberInvoker[] calls, LuaMemberInvoker[] mirrored) => new(name, (call, _) =>
    {
        // For unary minus, use only the first argument, because Lua passes the operand twice.
        ReadOnlySpan<LuaValue> args = name == "__unm" ? call.Arguments[..1] : call.Arguments, swapped = [args[^1], args[0]];
        if (LuaMemberInvoker.ChooseOverload(this, calls, args) is { } direct)
            return new(direct.Run(this, call, args));
        if (LuaMemberInvoker.ChooseOverload(this, mirrored, swapped) is { } mirror)
            return new(mirror.Run(this, call, swapped));
        // LuaCSharp calls "__eq" for values of any type. If their types cannot be compared, the values are not equal.
        return name == "__eq" ? new(call.Return(false)) : throw LuaMemberInvoker.CreateOverloadNotFoundError(args);
    });

    /// <summary>Creates the metatable for a class table. If `classTable` is null, creates the metatable for instances of the class.</summary>
    private LuaTable CreateMetatable(Type type, LuaTable? classTable)
    {
        bool isStatic = classTable != null;
        int first = isStatic ? 1 : 0;
        var members = new Dictionary<string, Member>();
        LuaMemberInvoker[]? getItem = null, setItem = null, constructors = null;
        var meta = new LuaTable(0, 8);
        meta["__index"] = new LuaFunction(type.Name, (call, _) =>
        {
            var args = call.Arguments;
            if (args[1].Type != LuaValueType.String)
                return new(LuaMemberInvoker.Run(this, getItem ??= GetOverloads(type, "get_Item", isStatic), call, args));
            var member = Find(args[1].ToString());
            if (member.Get != null)
                return new(member.Get.Run(this, call, args[first..1]));
            if (isStatic)
                classTable![args[1]] = member.Function;
            return new(call.Return(member.Function));
        });
        meta["__newindex"] = new LuaFunction(type.Name, (call, _) =>
        {
            var args = call.Arguments;
            if (args[1].Type != LuaValueType.String)
                return new(LuaMemberInvoker.Run(this, setItem ??= GetOverloads(type, "set_Item", isStatic), call, args));
            var set = Find(args[1].ToString()).Set ?? throw new MissingMemberException($"{type.Name}.{args[1]} cannot be set");
            return new(set.Run(this, call, isStatic ? args[2..] : [args[0], args[2]]));
        });
        if (isStatic)
            meta["__call"] = new LuaFunction(type.Name, (call, _) =>
                new(LuaMemberInvoker.Run(this, constructors ??= LuaMemberInvoker.ForOverloads(type.GetConstructors().Where(IsAccessible)), call,
                    call.Arguments[1..])));
        return meta;

        Member Find(string name) => members.TryGetValue(name, out var member) ? member : members[name] = FindMember(type, name, isStatic);
    }

    private Member FindMember(Type type, string name, bool isStatic)
    {
        switch (FindMembers(type, name, isStatic).FirstOrDefault())
        {
            case PropertyInfo property when property.GetIndexParameters() is []:
                return new(Get: CreateInvoker(property.GetGetMethod()), Set: CreateInvoker(property.GetSetMethod()));
            case FieldInfo field:
                return new(Get: LuaMemberInvoker.ForFieldGetter(field), Set: field.IsInitOnly || field.IsLiteral ? null
                    : LuaMemberInvoker.ForFieldSetter(field));
            case MethodInfo when GetOverloads(type, name, isStatic) is [_, ..] calls:
                return new(new LuaFunction($"{type.Name}.{name}", (call, _) => new(LuaMemberInvoker.Run(this, calls, call, call.Arguments))));
            default:
                return new();
        }

        static LuaMemberInvoker? CreateInvoker(MethodInfo? method) => method == null ? null : LuaMemberInvoker.ForMethod(method);
    }

    private LuaMemberInvoker[] GetOverloads(Type type, string name, bool isStatic) =>
        LuaMemberInvoker.ForOverloads(FindMembers(type, name, isStatic).OfType<MethodBase>());

    /// <summary>Returns the members with the given name that scripts can use: all overloads of a method, or a property or field.</summary>
    internal IEnumerable<MemberInfo> FindMembers(Type type, string name, bool isStatic) =>
        type.GetMember(name, BindingFlags.Public | (isStatic ? BindingFlags.Static | BindingFlags.FlattenHierarchy : BindingFlags.Instance))
            .Where(IsAccessible);

    // Returns whether scripts can use a member. Members of System.Object are hidden, so that scripts cannot use reflection.
    private bool IsAccessible(MemberInfo member)
    {
        var owner = member.DeclaringType!;
        if (owner == typeof(object))
            return false;
        if (_memberFiltersByType.GetValueOrDefault(owner) is not { } memberFilter || memberFilter(member))
            return true;
        return owner.GetEvents().Any(e => memberFilter(e) && (e.AddMethod!.Name == member.Name || e.RemoveMethod!.Name == member.Name));
    }
}
