/*
 * Times table loading against generated content in a temporary folder. Setup writes and packs the
 * content, registers the archive as an asset source and ends with a database load, so that the
 * lookup benchmarks find loaded tables. Both load benchmarks go through Load, which differs only
 * in the source flag.
 */
using BenchmarkDotNet.Attributes;
using Frameward.Game.Tests.Config;

namespace Frameward.Bench;

/// <summary>Measures loading all tables with 200 rows each, from the database and from JSON, and looking up a table and a row.</summary>
[MemoryDiagnoser]
public class ConfigLoadingBench
{
    private string _folder = "";

    [GlobalSetup]
    public void Setup()
    {
        _folder = Directory.CreateTempSubdirectory("bench").FullName;
        Application.SetPaths(_folder + "/home");
        TestContentGenerator.Write(_folder + "/content", 200);
        // Warnings are tolerated, but a single real error stops the run before anything is
        // measured.
        if (ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Any(error => !error.IsWarning))
            throw new InvalidDataException("The generated content has errors");
        Assets.AddSource(new ArchiveSource(_folder + "/content.zip"));
        GameUtil.CheckBattleConfig();
        LoadFromDatabase();
    }

    [GlobalCleanup]
    public void Cleanup()
    {
        // Comes before the deletion, so that the manager is shut down while its folder still
        // exists.
        DataManager.Instance.Dispose();
        Directory.Delete(_folder, true);
    }

    [Benchmark]
    public void LoadFromDatabase() => Load(true);

    [Benchmark]
    public void LoadFromJson() => Load(false);

    [Benchmark]
    public void ExtractDatabase() => GameUtil.WriteDbFiles();

    [Benchmark]
    public SignsConfig GetContainer() => DataManager.GetContainer<SignsConfig>();

    [Benchmark]
    public SignConfig? GetRow() => DataManager.GetContainer<SignsConfig>().GetData(77);

    private static void Load(bool fromDatabase)
    {
        // Resets first, so that each invocation starts a new load instead of building on the
        // previous one.
        DataManager.Instance.Reset();
        DataManager.IsUseDbLoad = fromDatabase;
        DataManager.Instance.InitConfig();
        // Turns a failed load into an exception, because otherwise it would be reported as a very
        // fast one.
        if (!DataManager.Instance.IsInit)
            throw new InvalidDataException("The tables could not be loaded");
    }
}
