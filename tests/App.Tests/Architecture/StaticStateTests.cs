using System.Reflection;
using System.Reflection.Emit;

namespace Frameward.App.Tests.Architecture;

/// <summary>Checks that all mutable static fields are reset between tests, so that no test affects the next one.</summary>
public class StaticStateTests
{
    /// <summary>Static fields that do not have to be reset, grouped by reason.</summary>
    private static readonly Dictionary<string, string[]> _allowedFieldsByReason = new()
    {
        ["Registered once at startup."] =
            ["Assets._readers", "Assets._readersByType", "FileManager.*", "Palette._colorsByName", "SceneFile._componentTypesByName"],
        ["Cache of values that depend only on types, names or loaded tables."] =
        [
            "AbnormalEffect.s_LastConfigWithError", "AttributeDefinitions._current", "BuffTypeDefinition._defaultDefinition", "ClipPaths._pathsByClip",
                "ComponentEvents._eventMasksByType",
            "LuaMemberInvoker._cache", "LuaDelegateFactories._factoriesByType", "LuaInt64._metatable", "ObjectPool`1.maxCount",
                "OriginProperty._initialValuesByConfig",
            "RecordField._fieldsByType", "RecordValidator._rulesByType", "BehaviorTreeCallCompiler.CompiledCalls",
        ],
        ["Temporary storage that is filled before each use or cleared after it."] =
        [
            "BattleHelper._sortBuffer", "BattleScene._snapshotWriter", "CheckSumFrame._reusedPayload", "ConstructionScope.*", "EffectInstance._emptyParts",
            "ObjectOpacity._modelBuffer", "FileCheck._current", "FreeSkillFrame._reusedPayload", "Input._queue", "Log._isNotifying",
                "ModelInstance._animationPlayerBuffer",
            "MoveFrame._reusedPayload", "PathFinder.*", "RecordData.m_DataStr", "RecordData.m_LogFileName", "RecordData.m_RecordFileName",
            "RenderSystem.IsDrawing", "TextLayout._styleStack", "UnitEventDispatcher.*", "SnapshotEnumerator`1._stack",
        ],
        ["Users check whether the instance still exists."] =
            ["AudioManager._instance", "LauncherUI.instance", "PrivaceView.instance", "SingletonBehaviour`1.instance"],
        ["Updates and settings chosen in a view are kept across battles."] =
            ["BattleEditorView.*", "PrivaceView.URL", "ResourcesUpdater.*", "RuntimeBattleEffectAttrData.*"],
        ["Counters, and fields that keep no objects alive."] =
            ["BattleCameraShakeData._createdKeys", "Component._createdCount", "ComponentReferenceManager.Instance", "DetectTcpNetwork._probeCount", "SceneObject.*"],
    };

    private static readonly Type[] _checkedTypes =
    [
        .. new[] { typeof(BattleRandom), typeof(MainLoop), typeof(GameUtil), typeof(Presentation.BattleUIManager), typeof(GameMain) }
            .SelectMany(type => CompiledCodeAnalyzer.GetProjectTypes(type.Assembly)),
    ];

    // A static field counts as reset if a method whose name starts with one of these prefixes is called on it.
    private static readonly string[] _resetMethodPrefixes = ["Clear", "Close", "Dispose", "Remove", "Reset"];

    // The test searches methods with these name prefixes for code that resets static fields.
    private static readonly string[] _cleanupMethodPrefixes =
        [.. _resetMethodPrefixes, "Change", "Destroy", "Detach", "Disable", "Install", "Invalidate", "Set", "Stop", "Unload", "set_"];

    [Fact]
    public void GlobalStateResetCoversAllStaticFields()
    {
        // Include OnDisable and OnDestroy as cleanup methods, because MainLoop.Reset calls them on all components.
        var ends = _checkedTypes.Where(type => type.IsAssignableTo(typeof(Component))).SelectMany(CompiledCodeAnalyzer.GetMembers<MethodInfo>)
            .Where(method => method.Name is "OnDisable" or "OnDestroy");
        var setters = GlobalStateResetter.ResettableMembers.OfType<PropertyInfo>().Select(property => property.SetMethod!);
        var cleaned = FindFieldsResetBy([typeof(GlobalStateResetter).GetMethod(nameof(GlobalStateResetter.Reset))!, .. ends, .. setters]);
        cleaned.UnionWith(GlobalStateResetter.ResettableMembers.Select(GetTypeAndMemberName));
        var state = (from type in _checkedTypes
                     where !type.Name.Contains('<')
                     from field in CompiledCodeAnalyzer.GetMembers<FieldInfo>(type)
                     where field.IsStatic && !field.IsLiteral && (!field.IsInitOnly || RequiresReset(field.FieldType, depth: 0))
                     select GetTypeAndMemberName(field)).ToHashSet();
        state.ExceptWith(cleaned);
        string[] allowed = [.. _allowedFieldsByReason.Values.SelectMany(names => names)];

        ListAssertions.AssertEmpty("These static fields are not reset after a battle. Reset them, or add them to the list with a reason",
            state.Where(name => !allowed.Any(one => MatchesPattern(one, name))).Order());
        ListAssertions.AssertEmpty("Remove these entries from the list, because no static field requires them",
            allowed.Where(one => !state.Any(name => MatchesPattern(one, name))));
    }

    private static bool MatchesPattern(string one, string name) => one.EndsWith('*') ? name.StartsWith(one[..^1]) : name == one;

    private static string GetTypeAndMemberName(MemberInfo member) =>
        CompiledCodeAnalyzer.GetOutermostType(member.DeclaringType!).Name + "."
        + (member.Name.Split('<', '>') is [_, var property, _] ? property : member.Name.StartsWith("get_") ? member.Name[4..] : member.Name);

    private static bool RequiresReset(Type type, int depth)
    {
        if (type.IsValueType || type.IsArray || type.IsInterface || type == typeof(string) || type.IsAssignableTo(typeof(Delegate)))
            return false;
        if (!type.Module.Name.StartsWith("Frameward"))
            return type.IsAssignableTo(typeof(System.Collections.IEnumerable));
        for (var level = type; level != null; level = level.BaseType)
            if (CompiledCodeAnalyzer.GetMembers<FieldInfo>(level)
                .Any(field => !field.IsStatic && (!field.IsInitOnly || depth == 0 && RequiresReset(field.FieldType, 1))))
                return true;
        return false;
    }

    /// <summary>Returns all static fields that the given methods reset, directly or through other methods.</summary>
    private static HashSet<string> FindFieldsResetBy(HashSet<MethodBase> roots)
    {
        var cleaned = new HashSet<string>();
        var seen = new HashSet<MethodBase>();
        var queue = new Queue<MethodBase>(roots);
        while (queue.TryDequeue(out var method))
        {
            if (!seen.Add(method))
                continue;
            MemberInfo? previous = null;
            foreach (var (code, member) in CompiledCodeAnalyzer.ReadMemberReferences(method))
            {
                if (code == OpCodes.Stsfld || code == OpCodes.Initobj && previous is FieldInfo { IsStatic: true })
                    cleaned.Add(GetTypeAndMemberName(code == OpCodes.Stsfld ? member : previous!));
                if (member is MethodBase called)
                {
                    if (previous is FieldInfo or MethodInfo { IsStatic: true } && _resetMethodPrefixes.Any(called.Name.StartsWith))
                        cleaned.Add(GetTypeAndMemberName(previous));
                    if (called.Module.Name.StartsWith("Frameward") && !seen.Contains(called)
                        && (roots.Contains(method) || _cleanupMethodPrefixes.Any(called.Name.StartsWith)))
                        foreach (var next in FindOverrides(called).Prepend(called))
                            queue.Enqueue(next);
                }
                previous = member;
            }
        }
        return cleaned;
    }

    private static IEnumerable<MethodBase> FindOverrides(MethodBase method) => !method.IsVirtual ? [] :
        _checkedTypes.Where(method.DeclaringType!.IsAssignableFrom).SelectMany(CompiledCodeAnalyzer.GetMembers<MethodInfo>)
            .Where(other => other.IsVirtual && other.Name == method.Name);
}
