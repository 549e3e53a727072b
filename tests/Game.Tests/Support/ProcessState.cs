using System.Reflection;
using System.Runtime.CompilerServices;

namespace Frameward.Game.Tests.Support;

/// <summary>The one way back to what a fresh program finds. It runs after every test, so that no order of tests matters.</summary>
public static class ProcessState
{
    /// <summary>Classes whose static members are switches, or hold what a battle has left.</summary>
    private static readonly Type[] Holders =
    [
        typeof(ClientPlayer), typeof(DataManager), typeof(GameUtil), typeof(GameLog), typeof(GameDebug),
        typeof(SkillActionData), typeof(ResourcesUpdater), typeof(BattleQualitySetting), typeof(RecordData), typeof(FrameSyncMgr),
        typeof(OfflineBattle),
        typeof(EditorBattle),
    ];

    private static readonly List<Action> Restorers = [];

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
        Loop.Reset();
        Services.Reset();
        foreach (var restore in Restorers)
            restore();
    }

    [ModuleInitializer]
    internal static void Remember()
    {
        // The first test, too, has a home of its own. Loop.Reset would take this thread for that of the tests.
        typeof(Application).GetMethod("Reset", BindingFlags.Static | BindingFlags.NonPublic)!.Invoke(null, null);
        foreach (var member in Holders.SelectMany(type => type.GetMembers(BindingFlags.Public | BindingFlags.Static)))
        {
            if (member is FieldInfo { IsInitOnly: false, IsLiteral: false } field)
                Remember(field.GetValue(null), field.SetValue);
            else if (member is PropertyInfo { SetMethod.IsPublic: true } property)
                Remember(property.GetValue(null), property.SetValue);
        }
    }

    private static void Remember(object? value, Action<object?, object?> set) => Restorers.Add(() => set(null, value));
}
