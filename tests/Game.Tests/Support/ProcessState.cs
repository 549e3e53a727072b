using System.Reflection;
using System.Runtime.CompilerServices;

namespace Frameward.Game.Tests.Support;

/// <summary>The one way back to what a fresh program finds. It runs after every test, so that no order of tests matters.</summary>
public static class ProcessState
{
    private static readonly List<(MemberInfo Member, Action Restore)> Restorers = [];

    /// <summary>The public members that get back their first value: switches, and what a battle has left.</summary>
    public static IEnumerable<MemberInfo> RestoredMembers => Restorers.Select(restorer => restorer.Member);

    public static void Reset()
    {
        BattleManager.Instance.ClearBattle(); // Dispose would also collect all garbage, which takes longer than most tests
        FrameSyncMgr.Instance.Dispose();
        RecordData.DisableLog();
        RecordData.StartWrite(); // with both switches off it forgets the battle log
        BattlePlayerManager.Instance.Dispose();
        AgentBlackboard.Instance.Dispose();
        BattleView.Uninstall();
        BattleRandom.SetSeed(1);
        DataManager.Instance.Dispose();
        GameObjectPools.Instance.Dispose();
        Assets.KeepsUnusedAssets = true; // or the next line collects all garbage
        AssetBundleManager.Instance.Dispose();
        GameUtil.SetDownloadState(true);
        MainLoop.Reset();
        foreach (var (_, restore) in Restorers)
            restore();
        Services.Reset(); // after its members got their first value: they remember what they were told
    }

    [ModuleInitializer]
    internal static void SaveInitialValue()
    {
        // The first test, too, has a home of its own. Loop.Reset would take this thread for that of the tests.
        typeof(Application).GetMethod("Reset", BindingFlags.Static | BindingFlags.NonPublic)!.Invoke(null, null);
        var types = new[] { typeof(GameUtil), typeof(BattleRandom) }.SelectMany(type => type.Assembly.GetExportedTypes())
            .Where(type => !type.ContainsGenericParameters);
        foreach (var member in types.SelectMany(type => type.GetMembers(BindingFlags.Public | BindingFlags.Static)))
        {
            if (member is FieldInfo { IsInitOnly: false, IsLiteral: false } field)
                SaveInitialValue(field, field.GetValue(null), field.SetValue);
            else if (member is PropertyInfo { SetMethod.IsPublic: true } property)
                SaveInitialValue(property, property.GetValue(null), property.SetValue);
        }
    }

    private static void SaveInitialValue(MemberInfo member, object? value, Action<object?, object?> set) => Restorers.Add((member, () => set(null, value)));
}
