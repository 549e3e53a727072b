using Frameward.Game.Config;

namespace Frameward.App;

// Functions that scripts use to load and check the configuration tables.
public sealed partial class GameMain
{
    private const int Mebibyte = 1 << 20;

    public void InitBattleConfig(Action? callBack) => DataManager.Instance.InitConfig(callBack);

    public void ClearBattleConfig() => DataManager.Instance.Dispose();

    /// <summary>Loads the configuration tables and logs how much memory they use.</summary>
    /// <param name="isMessagePack">Whether rows are read from the database on first use instead of immediately.</param>
    public void InitBattleConfigTest(bool isMessagePack)
    {
        if (isMessagePack)
            DataManager.DbLoadInfo?.dbTableInitAllBin?.Clear();
        StartCoroutine(IELoadBattleCofnig());
    }

    /// <summary>Compares the database with the JSON source files. Spreads the work over several frames.</summary>
    public void CheckBattleDB() => StartCoroutine(CompareTablesWithJsonFiles());

    private static IEnumerator<Wait> IELoadBattleCofnig()
    {
        yield return Wait.For(FreeMemory());
        long memoryBefore = GC.GetTotalMemory(false);
        Log.Info($"Total Memory size start {memoryBefore / Mebibyte}");
        DataManager.Instance.InitConfig();
        long growth = GC.GetTotalMemory(false) - memoryBefore;
        yield return Wait.NextFrame;
        yield return Wait.For(FreeMemory());
        Log.Info($"Total Memory size {GC.GetTotalMemory(false) / Mebibyte}");
        Log.Info($"Memory Usage Diff: {(float)growth / Mebibyte:F2} MB");
    }

    private static IEnumerator<Wait> FreeMemory()
    {
        Assets.UnloadPacks(withAssets: true);
        yield return Wait.NextFrame;
        GC.Collect();
        yield return Wait.NextFrame;
    }

    private static IEnumerator<Wait> CompareTablesWithJsonFiles()
    {
        yield return Wait.For(DataManager.CompareDatabaseWithJson());
        Log.Info($"共检查文件数 {DataManager.InitList.Count}");
    }
}
