/*
 * Searches the program's assemblies for static fields whose content can change, and fails for any
 * that neither the clean-up resets nor the list of lasting state names. FindCleaned starts at
 * ProcessState.Reset, the end methods of components and the setters of remembered properties, and
 * follows calls through the instructions to collect what they set or clear. Name gives fields,
 * properties and list entries one common spelling, on which the comparison rests. A new static
 * field therefore needs a reset that this search can see, or an entry with a reason.
 */
using System.Reflection;
using System.Reflection.Emit;

namespace Frameward.App.Tests.Map;

/// <summary>What one battle leaves in a static field, the next one finds. So whatever can change there is taken back by the clean-up.</summary>
public class StaticStateTests
{
    /// <summary>What is meant to last, by its reason.</summary>
    private static readonly Dictionary<string, string[]> _lasting = new()
    {
        ["It is registered at the start of the program."] =
            ["Assets._readers", "Assets._readersOf", "FileManager.*", "Palette.Named", "SceneFile._componentTypes"],
        ["It was worked out from types, names or the tables that are loaded, and would be the same again."] =
        [
            "AbnormalEffect.s_Reported", "AttributeRules._current", "BuffKind._plain", "ClipPaths._paths", "ComponentEvents._overriddenMasks",
            "LuaCall._known", "LuaCallbacks._makers", "LuaInt64._operators", "ObjectPool`1.maxCount", "OriginProperty._seeds",
            "RecordField._known", "RecordLimits._members", "TreeCalls.Compiled",
        ],
        ["Whoever uses it fills it anew, or has emptied it at the end."] =
        [
            "BattleHelper._sorting", "BattleScene._snapshot", "CheckSumFrame._lent", "ConstructionScope.*", "EffectInstance.NoParts", "ObjectOpacity._views",
            "FileCheck._running", "FreeSkillFrame._lent", "Input._feed", "Log._delivering", "ModelInstance._players", "MoveFrame._lent",
            "PathFinder.*", "RecordData.m_DataStr", "RecordData.m_LogFileName", "RecordData.m_RecordFileName", "RenderSystem.IsDrawing",
            "TextLayout._outer", "UnitEventDispatcher.*", "SnapshotEnumerator`1._stack",
        ],
        ["Whoever asks for it looks first whether it is still there."] =
            ["AudioManager._instance", "LauncherUI.instance", "PrivaceView.instance", "SingletonBehaviour`1.instance"],
        ["An update, and what a player or an engineer has chosen in a view, outlast battles."] =
            ["BattleEditorView.*", "PrivaceView.URL", "ResourcesUpdater.*", "RuntimeBattleEffectAttrData.*"],
        ["It only counts on, or holds nothing back."] =
            ["Component._created", "ComponentReferenceManager.Instance", "DetectTcpNetwork._probes", "SceneObject.*"],
    };

    /// <summary>
    /// One type stands for each assembly to be searched; state in an assembly without a type here
    /// goes unnoticed.
    /// </summary>
    private static readonly Type[] _types =
    [
        .. new[] { typeof(BattleRandom), typeof(MainLoop), typeof(GameUtil), typeof(Presentation.BattleUIManager), typeof(GameMain) }
            .SelectMany(type => CompiledCode.Types(type.Assembly)),
    ];

    // How methods are named that end something, and those through which they do.
    private static readonly string[] _endings = ["Clear", "Close", "Dispose", "Remove", "Reset"];
    /// <summary>
    /// Beyond the roots, calls are followed only into methods whose names start with one of these.
    /// A clean-up helper with another name, called from deeper down, is not looked into, and the
    /// fields it resets are reported.
    /// </summary>
    private static readonly string[] _ways = [.. _endings, "Change", "Destroy", "Detach", "Disable", "Forget", "Install", "Set", "WriteToFile", "Unload", "set_"];

    [Fact]
    public void TheCleanUpKnowsAllStaticState()
    {
        // MainLoop.Reset ends all components.
        var ends = _types.Where(type => type.IsAssignableTo(typeof(Component))).SelectMany(CompiledCode.Members<MethodInfo>)
            .Where(method => method.Name is "OnDisable" or "OnDestroy");
        var setters = ProcessState.Remembered.OfType<PropertyInfo>().Select(property => property.SetMethod!);
        var cleaned = FindCleaned([typeof(ProcessState).GetMethod(nameof(ProcessState.Reset))!, .. ends, .. setters]);
        // Remembered members count as cleaned by being in that list, whether or not an instruction
        // that sets them is found.
        cleaned.UnionWith(ProcessState.Remembered.Select(Name));
        // Constants are left out. A readonly field counts only if the object it holds can change,
        // since the reference itself stays.
        var state = (from type in _types
                     where !type.Name.Contains('<')
                     from field in CompiledCode.Members<FieldInfo>(type)
                     where field.IsStatic && !field.IsLiteral && (!field.IsInitOnly || CanChange(field.FieldType, depth: 0))
                     select Name(field)).ToHashSet();
        state.ExceptWith(cleaned);
        string[] lasting = [.. _lasting.Values.SelectMany(names => names)];

        Lists.AssertEmpty("No clean-up knows of", state.Where(name => !lasting.Any(one => Names(one, name))).Order());
        // An entry that matches nothing fails as well, so it has to go once its field is removed
        // or a clean-up covers it.
        Lists.AssertEmpty("The list need not name", lasting.Where(one => !state.Any(name => Names(one, name))));
    }

    /// <summary>
    /// A trailing star matches by prefix: "PathFinder.*" covers each name that begins with
    /// "PathFinder.".
    /// </summary>
    private static bool Names(string one, string name) => one.EndsWith('*') ? name.StartsWith(one[..^1]) : name == one;

    /// <summary>
    /// Nested types go by their outermost type. The field behind an auto-property,
    /// &lt;Named&gt;k__BackingField, splits into three parts and gives Named, as does the getter
    /// get_Named, so both match one entry.
    /// </summary>
    private static string Name(MemberInfo member) =>
        CompiledCode.Outermost(member.DeclaringType!).Name + "."
        + (member.Name.Split('<', '>') is [_, var property, _] ? property : member.Name.StartsWith("get_") ? member.Name[4..] : member.Name);

    /// <summary>
    /// Judges by the declared type whether an object behind a readonly field can change. Value
    /// types, arrays, interfaces, strings and delegates are answered with no.
    /// </summary>
    private static bool CanChange(Type type, int depth)
    {
        if (type.IsValueType || type.IsArray || type.IsInterface || type == typeof(string) || type.IsAssignableTo(typeof(Delegate)))
            return false;
        // For types from elsewhere, being enumerable is the sign of a collection, as with List or
        // Dictionary.
        if (!type.Module.Name.StartsWith("Frameward"))
            return type.IsAssignableTo(typeof(System.Collections.IEnumerable));
        // An instance field that can be reassigned is enough, inherited ones included. A readonly
        // field is examined one level down only: a class holding a readonly List can change, but
        // one that reaches the List through a further class with readonly fields is not
        // recognised. The limit also ends the recursion for types that refer to themselves.
        for (var level = type; level != null; level = level.BaseType)
            if (CompiledCode.Members<FieldInfo>(level).Any(field => !field.IsStatic && (!field.IsInitOnly || depth == 0 && CanChange(field.FieldType, 1))))
                return true;
        return false;
    }

    /// <summary>The fields that a method, or one that it calls, sets anew or clears.</summary>
    private static HashSet<string> FindCleaned(HashSet<MethodBase> roots)
    {
        var cleaned = new HashSet<string>();
        var seen = new HashSet<MethodBase>();
        var waiting = new Queue<MethodBase>(roots);
        while (waiting.TryDequeue(out var method))
        {
            // Methods can call each other in circles or be queued twice; each is read once.
            if (!seen.Add(method))
                continue;
            // The member named by the preceding instruction tells what the current one acts on.
            MemberInfo? before = null;
            foreach (var (code, member) in CompiledCode.Instructions(method))
            {
                // Either a static field is assigned, or a struct is reset in place, where the
                // instruction before has loaded the address of the field.
                if (code == OpCodes.Stsfld || code == OpCodes.Initobj && before is FieldInfo { IsStatic: true })
                    cleaned.Add(Name(code == OpCodes.Stsfld ? member : before!));
                if (member is MethodBase called)
                {
                    // Loading a field, or calling a static getter, directly before a method such
                    // as Clear counts as clearing it. With an argument loaded in between, as in
                    // Remove(key), the preceding member is no longer the collection.
                    if (before is FieldInfo or MethodInfo { IsStatic: true } && _endings.Any(called.Name.StartsWith))
                        cleaned.Add(Name(before));
                    // A root's calls into the program's own modules are followed whatever their
                    // names; further down the name must start with one of _ways. This keeps the
                    // search from spreading through ordinary code and taking any assignment there
                    // for a clean-up.
                    if (called.Module.Name.StartsWith("Frameward") && !seen.Contains(called) && (roots.Contains(method) || _ways.Any(called.Name.StartsWith)))
                        foreach (var next in Overrides(called).Prepend(called))
                            waiting.Enqueue(next);
                }
                before = member;
            }
        }
        return cleaned;
    }

    /// <summary>
    /// A virtual call may end in any override, so those of all assignable types are searched too.
    /// They are matched by name alone, which takes in overloads with other parameters.
    /// </summary>
    private static IEnumerable<MethodBase> Overrides(MethodBase method) => !method.IsVirtual ? [] :
        _types.Where(method.DeclaringType!.IsAssignableFrom).SelectMany(CompiledCode.Members<MethodInfo>)
            .Where(other => other.IsVirtual && other.Name == method.Name);
}
