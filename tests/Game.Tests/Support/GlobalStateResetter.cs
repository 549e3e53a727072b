using System.Reflection;
using System.Runtime.CompilerServices;

namespace Frameward.Game.Tests.Support;

/// <summary>Resets all global state to its initial values. Runs after every test.</summary>
public static class GlobalStateResetter
{
    private static readonly List<(MemberInfo Member, Action Restore)> MemberResetActions = [];

    /// <summary>All public static members that are reset to their initial values.</summary>
    public static IEnumerable<MemberInfo> ResettableMembers => MemberResetActions.Select(restorer => restorer.Member);

    public static void Reset()
    {
        BattleManager.Instance.ClearBattle(); // Dispose would also run a full garbage collection, which takes longer than most tests
        BTimerManager.Instance.CountDountWaitTime = 0;
        FrameSyncMgr.Instance.Dispose();
        RecordData.DisableLog();
        RecordData.StartWrite(); // clears the battle log if recording is disabled
        BattlePlayerManager.Instance.Dispose();
        AgentBlackboard.Instance.Dispose();
        BattleView.Uninstall();
        BattleRandom.SetSeed(1);
        DataManager.Instance.Dispose();
        GameObjectPools.Instance.Dispose();
        Assets.KeepUnusedAssets = true; // prevents a full garbage collection in the next line
        AssetBundleManager.Instance.Dispose();
        GameUtil.SetDownloadState(true);
        MainLoop.Reset();
        foreach (var (_, restore) in MemberResetActions)
            restore();
        PlatformServices.Reset(); // must run last, because the lines above restore service objects that still contain the state of earlier tests
    }

    [ModuleInitializer]
    internal static void SaveInitialState()
    {
        // Also reset the application before the first test, so that the test uses a temporary user data folder. Do not call MainLoop.Reset, because that would
        // also make the current thread the main thread.
        typeof(Application).GetMethod("Reset", BindingFlags.Static | BindingFlags.NonPublic)!.Invoke(null, null);
        var types = new[] { typeof(GameUtil), typeof(BattleRandom) }.SelectMany(type => type.Assembly.GetExportedTypes())
            .Where(type => !type.ContainsGenericParameters);
        foreach (var member in types.SelectMany(type => type.GetMembers(BindingFlags.Public | BindingFlags.Static)))
        {
            if (member is FieldInfo { IsInitOnly: false, IsLiteral: false } field)
                SaveInitialState(field, field.GetValue(null), field.SetValue);
            else if (member is PropertyInfo { SetMethod.IsPublic: true } property)
                SaveInitialState(property, property.GetValue(null), property.SetValue);
        }
    }

    private static void SaveInitialState(MemberInfo member, object? value, Action<object?, object?> set) =>
        MemberResetActions.Add((member, () => set(null, value)));
}
