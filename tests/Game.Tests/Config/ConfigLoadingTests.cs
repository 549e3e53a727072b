/*
 * Follows the configuration tables from JSON source files through the packer into a package and
 * from there into DataManager. Most tests call Pack, then GameUtil.CheckBattleConfig, which
 * provides the runtime database and DbLoadInfo, and then Load; damage is applied between these
 * calls to choose which stage meets it. Loading uses the database while IsUseDbLoad is true and
 * otherwise the JSON tables. DataManager, Assets and MainLoop are static state shared by the
 * tests, so the constructor and Dispose reset what a test may have changed.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>Tests packing the tables and loading them from the database and from JSON.</summary>
public sealed class ConfigLoadingTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("config").FullName;

    public ConfigLoadingTests()
    {
        MainLoop.Reset();
        Application.SetPaths(_folder + "/home");
        // Writes three rows per table with ids from 1 to 3. The tests rely on this when they
        // expect three rows, or no row with id 4.
        TestContentGenerator.Write(_folder + "/content", 3);
    }

    public void Dispose()
    {
        // DataManager is released before its folder is deleted, and its static switches return to
        // their defaults, because a test that fell back to JSON would otherwise pass that mode on
        // to the next one.
        DataManager.Instance.Dispose();
        (DataManager.IsUseDbLoad, DataManager.DbLoadInfo) = (true, null);
        MainLoop.Reset();
        Directory.Delete(_folder, true);
    }

    private void Pack()
    {
        // Only errors fail the test; the generated content does cause warnings.
        Assert.DoesNotContain(ContentPacker.Pack(_folder + "/content", _folder + "/content.zip"), error => !error.IsWarning);
        Assets.AddSource(new ArchiveSource(_folder + "/content.zip"));
    }

    private static void Load()
    {
        bool isLoaded = false;
        // Without a progress section, InitConfig finishes before it returns, so the flag can be
        // checked at once and no frames are needed.
        DataManager.Instance.InitConfig(() => isLoaded = true);
        Assert.True(isLoaded);
    }

    /// <summary>
    /// The returned list keeps growing while the test runs. Call this just before the action under
    /// test, since errors logged earlier are not in it.
    /// </summary>
    private static List<string> RecordLoggedErrors()
    {
        var errors = new List<string>();
        Log.Received += line => { if (line.Severity == LogSeverity.Error) errors.Add(line.Text); };
        return errors;
    }

    /// <summary>
    /// Encodes each row to bytes, because rows from two separate loads are different objects and
    /// can only be compared by content.
    /// </summary>
    private static List<byte[]> EncodeTable(Type type) => [.. JsonTableTest.ReadRows(type).Select(row => RecordCodec.Write(row.GetType(), row))];

    [Fact]
    public void TablesFromDatabaseAndJsonAreIdentical()
    {
        Pack();
        GameUtil.CheckBattleConfig();
        Load();
        Assert.True(DataManager.IsUseDbLoad);
        string fromDatabase = DataManager.Instance.ConfigChecksum;
        // ToDictionary encodes all tables right here. This has to happen before Dispose, as the
        // same containers are then filled again from JSON.
        var stored = DataManager.InitList.ToDictionary(type => type, EncodeTable);

        DataManager.Instance.Dispose();
        DataManager.IsUseDbLoad = false;
        Load();
        Assert.All(DataManager.InitList, type => Assert.Equal(stored[type], EncodeTable(type)));
        // Containers without a row type hold no rows; all others must hold the three generated
        // ones, which rules out that two empty results count as equal.
        Assert.All(stored, table => Assert.Equal(((ConfigContainer)Activator.CreateInstance(table.Key)!).GetRowType() == null ? 0 : 3, table.Value.Count));
        Assert.Equal((32, 32), (fromDatabase.Length, DataManager.Instance.ConfigChecksum.Length));
        Assert.Equal(2, DataManager.GetContainer<SignsConfig>().GetData(2)!.id);
        // Asking for a container that is not loaded throws instead of returning null.
        Assert.Throws<KeyNotFoundException>(() => DataManager.GetContainer<TalentsConfig>());
    }

    [Fact]
    public void RowsAreLoadedOnDemand()
    {
        Pack();
        GameUtil.CheckBattleConfig();
        // DbLoadInfo exists only after CheckBattleConfig, and InitConfig reads it, so it has to be
        // changed between the two. Clearing this list keeps tables from being read in full at the
        // start, and the next line makes JobsConfig load from JSON, which does read all of its
        // rows.
        DataManager.DbLoadInfo!.dbTableInitAllBin!.Clear();
        DataManager.DbLoadInfo.json!.Add(nameof(JobsConfig));
        Load();

        var signs = DataManager.GetContainer<SignsConfig>();
        Assert.Empty(signs.GetDatas());
        // The second lookup must return the object cached by the first.
        Assert.Same(signs.GetData(2), signs.GetData(2));
        Assert.Null(signs.GetData(4));
        // Only the row that was found is cached; the failed lookup of id 4 leaves no entry.
        Assert.Equal([2], signs.GetDatas().Keys);
        Assert.Equal(3, DataManager.GetContainer<GuildEnhancedPsConfig>().GetData(3, 3)!.level); // its key column has the name of an SQL keyword
        Assert.Single(DataManager.GetContainer<MonsterUnitAttrsConfig>().GetList(1)!);
        Assert.Equal(3, DataManager.GetContainer<JobsConfig>().GetDatas().Count);

        var skills = DataManager.GetContainer<SkillsConfig>();
        Assert.Same(skills.GetData(2), skills.GetDataByInitialIdAndLevel(2, 2)); // the first lookup also loads all levels of the skill
        // An unknown skill has a maximum level of 0 and does not throw.
        Assert.Equal((3, 0), (skills.GetSkillMaxLevelByInitialId(3), skills.GetSkillMaxLevelByInitialId(4)));
    }

    [Fact]
    public void OneTableLoadsPerFrameWhenProgressIsShown()
    {
        Pack();
        GameUtil.CheckBattleConfig();
        // Setting a progress section before InitConfig spreads loading over frames, so nothing is
        // ready when InitConfig returns.
        DataManager.Instance.SetLoadProgressSection(0, 10);
        DataManager.Instance.InitConfig();
        int frames = 0;
        // Counts the frames run until loading is complete. The total equals the number of tables
        // only if each frame loads exactly one.
        for (; !DataManager.Instance.IsInit; frames++)
            MainLoop.RunFrame(0.01);
        Assert.Equal(DataManager.InitList.Count, frames);
    }

    [Fact]
    public void UnchangedDatabaseIsUsedWithoutReplacingIt()
    {
        Pack();
        GameUtil.CheckBattleConfig();
        string database = FileManager.GetRuntimeDbPath();
        // Midnight has no fractions of a second, so the time survives being stored by the file
        // system and can be compared exactly. Being a day old, it also differs from the time of
        // any rewrite.
        var oldTime = DateTime.UtcNow.AddDays(-1).Date;
        File.SetLastWriteTimeUtc(database, oldTime);
        using (new FileStream(database, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite)) // as opened by another game
            GameUtil.CheckBattleConfig();
        Assert.Equal((true, oldTime), (DataManager.IsUseDbLoad, File.GetLastWriteTimeUtc(database)));
    }

    /// <summary>
    /// SQLite accepts an empty file as a database without tables, so the second case opens normally
    /// and fails only when a table is read.
    /// </summary>
    [Theory]
    [InlineData("this is no database, whatever its name says")]
    [InlineData("")]
    public void CorruptedDatabaseFallsBackToJson(string text)
    {
        Pack();
        GameUtil.CheckBattleConfig();
        // Overwrites the file after CheckBattleConfig has put it in place, so that only Load meets
        // the damage.
        File.WriteAllText(FileManager.GetRuntimeDbPath(), text);
        var errors = RecordLoggedErrors();
        Load();
        // One error in total, although every table is affected: the first failure switches the
        // whole load to JSON.
        Assert.Contains("ConfigDB.db", Assert.Single(errors));
        Assert.False(DataManager.IsUseDbLoad);
        Assert.Equal(3, DataManager.GetContainer<SignsConfig>().GetDatas().Count);
    }

    /// <summary>
    /// The two files fail in different ways: the database is cut in half, while the load settings
    /// become JSON that ends after its opening brace.
    /// </summary>
    [Theory]
    [InlineData("Config/DB/ConfigDB.bytes", true)]
    [InlineData("Config/DBLoad.json", false)]
    public void CorruptedPackageFileFallsBackToJson(string file, bool isTruncated)
    {
        Pack();
        byte[] originalBytes = new ArchiveSource(_folder + "/content.zip").Read(file)!;
        var damaged = new MemorySource();
        damaged.Add(file, isTruncated ? originalBytes[..(originalBytes.Length / 2)] : "{"u8.ToArray());
        // Being first, this source hides the intact file of the same name in the package, and all
        // other files still come from there.
        Assets.AddSource(damaged, first: true);
        var errors = RecordLoggedErrors();

        GameUtil.CheckBattleConfig();
        Load();

        // Compares the path without its extension, for example "Config/DB/ConfigDB".
        Assert.Contains(file[..file.IndexOf('.')], Assert.Single(errors));
        Assert.Equal(3, DataManager.GetContainer<SignsConfig>().GetDatas().Count);
    }

    /// <summary>
    /// The parameters form a list of queries that run in order. In the second case a view takes the
    /// name of the dropped table, so a lookup by id still finds something to query.
    /// </summary>
    [Theory]
    [InlineData("update SignsConfig set contentBin = x'81a26964a178'")]
    [InlineData("drop table SignsConfig", "create view SignsConfig as select 1 as id, x'80' as contentBin")] // a view could return an endless number of rows
    public void UnreadableDatabaseRowIsReturnedAsNull(params string[] damagingQueries)
    {
        Pack();
        GameUtil.CheckBattleConfig();
        // Prevents InitConfig from reading the tables in full. The damaged row is then met only by
        // the lookup below.
        DataManager.DbLoadInfo!.dbTableInitAllBin!.Clear();
        var database = new SQLiteConnection(FileManager.GetRuntimeDbPath(), SQLiteOpenFlags.ReadWrite);
        Array.ForEach(damagingQueries, database.Execute);
        database.Close();
        Load();
        // Starts after Load, so the single expected error must come from GetData. The last
        // assertion shows that other tables in the same database stay usable.
        var errors = RecordLoggedErrors();

        Assert.Null(DataManager.GetContainer<SignsConfig>().GetData(1));
        Assert.Contains(nameof(SignsConfig), Assert.Single(errors));
        Assert.NotNull(DataManager.GetContainer<JobsConfig>().GetData(1));
    }

    [Fact]
    public void DatabaseCheckDetectsDifferenceFromJson()
    {
        Pack();
        GameUtil.CheckBattleConfig();
        Load();
        var table = new SignsConfig();
        table.Init();
        Assert.True(table.CheckDBField<SignConfig>());
        // Hides the packed table behind one with a single row. The same table object now gives the
        // other answer, so each check reads the JSON again.
        Assets.AddSource(new MemorySource { ["Config/Json/SignsConfig.json"] = """[{"id": 1}]""" }, first: true);
        Assert.False(table.CheckDBField<SignConfig>());
    }

    [Fact]
    public void DatabaseCheckContinuesAfterCorruptTable()
    {
        Pack();
        GameUtil.CheckBattleConfig();
        var database = new SQLiteConnection(FileManager.GetRuntimeDbPath(), SQLiteOpenFlags.ReadWrite);
        database.Execute("update SignsConfig set contentBin = x'81a26964a178'");
        database.Close();
        var errors = RecordLoggedErrors();
        var tables = new List<string>();

        // The comparison is an enumerator that advances with MoveNext, so the empty loop is what
        // drives it to the end.
        for (var check = DataManager.CompareDatabaseWithJson(table => tables.Add(table.ConfigName)); check.MoveNext();)
        { }

        // The corrupt table is passed to the callback like the others, and the order is that of
        // InitList.
        Assert.Equal(DataManager.InitList.Select(type => type.Name), tables);
        Assert.Contains(nameof(SignsConfig), Assert.Single(errors));
    }

    /// <summary>
    /// The first text breaks off inside its second row, after one valid row. The second holds only
    /// a comment, so the reader reaches the end without finding a list.
    /// </summary>
    [Theory]
    [InlineData("[{\"id\": 1}, {\"id\": ")]
    [InlineData("// cut short before its first row\n")]
    public void InvalidJsonTableStopsLoading(string text)
    {
        DataManager.IsUseDbLoad = false;
        Assets.AddSource(new MemorySource { ["Config/Json/JobsConfig.json"] = text });
        // Appending instead of assigning also exposes a callback that runs twice, or both of them
        // running.
        string result = "";
        DataManager.Instance.InitConfig(() => result += "loaded", () => result += "failed");
        Assert.Equal("failed", result);
        Assert.False(DataManager.Instance.IsInit);
    }

    /// <summary>
    /// Breaks many files at once and expects the full list, so one error must not hide those after
    /// it. The errors are ordered by path and not by the order of writing here, and line numbers
    /// count from the first line of each text.
    /// </summary>
    [Fact]
    public void PackerReportsAllSourceErrorsInOneRun()
    {
        void WriteTable(string name, string text) => File.WriteAllText($"{_folder}/content/Config/Json/{name}.json", text);
        // The second row holds id twice and the later value counts, so its key is 3 and collides
        // with the third row. The number 4000000000 is above the 32-bit maximum of 2147483647.
        WriteTable("SignsConfig", """
            [
              { "id": 1.5, "bornSign": 7,
                "pandora": 3, "isApiece": "yes" },
              { "id": 2, "id": 3 },
              { "id": 3, "pandoraId": 4000000000 }
            ]
            """);
        WriteTable("JobsConfig", """
            [ { "id": 1, "hpProtects": [ { "reduce": 1 } ], "walkAniNames": "run" }, null ]
            """);
        WriteTable("PetsConfig", "[{");
        WriteTable("BattleEffectAttrsConfig", """
            [ { "id": 1, "acs": ["2:300", "5"] },
              { "id": 2, "acPvps": ["2:300", "much:2"] },
              7 ]
            """);
        // The key consists of id and subId, and a missing subId counts as 0. The first and last
        // rows therefore share the key 1, 0, while the middle one has 1, 1. The comment line is
        // included in the line numbers.
        WriteTable("AttributeListingsConfig", """
            // comments may stand anywhere
            [ { "id": 1 }, { "id": 1, "subId": 1 },
              { "id": 1, "subId": 0 } ]
            """);
        WriteTable("SkillsConfig", """
            [ { "id": 12010, "initialId": 12000, "level": 10 },
              { "id": 12010, "initialId": 12010, "level": 1 } ]
            """);
        // Here skillId is the second part of the key, so only the third row repeats the first.
        WriteTable("BuffsConfig", """
            [ { "id": 5 }, { "id": 5, "skillId": 7 },
              { "id": 5 } ]
            """);
        WriteTable("MonsterConfig", "[]");
        Directory.CreateDirectory(_folder + "/content/Config/LevelScene");
        // Type decides which fields an entity may have: CD is unknown for type 1, but allowed for
        // type 4, where only the fraction is wrong.
        File.WriteAllText(_folder + "/content/Config/LevelScene/Yard.json", """
            { "blocks": [[0, 1], [1, "x"]],
              "Entitys": [
                { "Type": 1, "UnlimitedWaves": true, "CD": 3 },
                { "Type": 4, "CD": 2.5,
                  "position": [1] } ] }
            """);
        // The walk grid has two cells per unit of length, so a range of 2e6 by 2 needs 4000000 x 4
        // cells. Hall below gives no sizes and is measured against a default grid of 4 x 4.
        File.WriteAllText(_folder + "/content/Config/LevelScene/Field.json", """{ "blocks": [[0, 1], [1]], "XSize": [0, 2e6], "YSize": [0, 2] }""");
        File.WriteAllText(_folder + "/content/Config/LevelScene/Hall.json", """{ "blocks": [[0, 1]] }""");
        Directory.CreateDirectory(_folder + "/content/Models");
        File.WriteAllText(_folder + "/content/Models/Wolf.figure.json", """
            { "joints": [
                { "name": "hip" },
                { "name": "head",
                  "parent": "neck" } ] }
            """);
        // The byte 0x96 cannot start a character in UTF-8, so the file has to be assembled from
        // bytes; writing it as a string would encode it correctly.
        File.WriteAllBytes(_folder + "/content/Models/Bear.figure.json", [.. "{ \"joints\": [{ \"name\": \"hip\" }], \""u8, 0x96, .. "\": 1 }"u8]);
        File.WriteAllText(_folder + "/content/Models/Thunder.wav", "an MP3 file");
        File.WriteAllText(_folder + "/content/Models/Cloud.png", "a JPEG file");
        File.Delete(_folder + "/content/Config/Json/BattleGlobalConfig.json");

        var errors = ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Where(error => !error.IsWarning).Select(error => error.ToString());

        // With any error, no package is written at all.
        Assert.False(File.Exists(_folder + "/content.zip"));
        Assert.Equal(
        [
            "Config/Json/AttributeListingsConfig.json:3: [2].id: the key 1, 0 is already used in Config/Json/AttributeListingsConfig.json:2",
            "Config/Json/BattleEffectAttrsConfig.json:2: [1].acPvps[1]: \"much:2\" is not in the form type:value",
            "Config/Json/BattleEffectAttrsConfig.json:3: [2]: an object is expected here, not 7",
            "Config/Json/BattleGlobalConfig.json:1: the file is missing, but battles require the global constants",
            "Config/Json/BuffsConfig.json:2: [2].id: the key 5, 0 is already used in Config/Json/BuffsConfig.json:1",
            "Config/Json/JobsConfig.json:1: [0].hpProtects[0].reduce: HpProtect has no such field",
            "Config/Json/JobsConfig.json:1: [0].walkAniNames: a list is expected here, not \"run\"",
            "Config/Json/JobsConfig.json:1: [1]: list entries cannot be null",
            "Config/Json/MonsterConfig.json:1: no table uses this file. Check the file name",
            "Config/Json/PetsConfig.json:1: [0]: Unexpected end of content while loading JArray. Path '[0]', line 1, position 2.",
            "Config/Json/SignsConfig.json:2: [0].id: an integer is expected here, not 1.5",
            "Config/Json/SignsConfig.json:2: [0].bornSign: a string is expected here, not 7",
            "Config/Json/SignsConfig.json:3: [0].pandora: SignConfig has no such field",
            "Config/Json/SignsConfig.json:3: [0].isApiece: true or false is expected here, not \"yes\"",
            "Config/Json/SignsConfig.json:4: [1].id: the object contains this field twice",
            "Config/Json/SignsConfig.json:5: [2].pandoraId: a 32-bit integer is expected here, not 4000000000",
            "Config/Json/SignsConfig.json:5: [2].id: the key 3 is already used in Config/Json/SignsConfig.json:4",
            "Config/Json/SkillsConfig.json:2: [1].id: the key 12010 is already used in Config/Json/SkillsConfig.json:1",
            "Config/LevelScene/Field.json:1: blocks[1]: 2 cells are expected here, as in the first row, not 1",
            "Config/LevelScene/Field.json:1: XSize: a walk grid of 4000000 x 4 cells is too large",
            "Config/LevelScene/Hall.json:1: blocks: the walk grid has 4 x 4 cells, but there are 1 x 2 blocks",
            "Config/LevelScene/Yard.json:1: blocks[1][1]: an integer is expected here, not \"x\"",
            "Config/LevelScene/Yard.json:3: Entitys[0].CD: LevelSceneMonsterDatabase has no such field",
            "Config/LevelScene/Yard.json:4: Entitys[1].CD: an integer is expected here, not 2.5",
            "Config/LevelScene/Yard.json:5: Entitys[1].Position: 3 numbers are expected here, not 1",
            "Models/Bear.figure.json:1: the file cannot be read: Cannot transcode invalid UTF-8 JSON text to UTF-16 string.",
            "Models/Cloud.png:1: is not a PNG file",
            "Models/Thunder.wav:1: is not a WAV file",
            "Models/Wolf.figure.json:4: joints 2, parent: no joint \"neck\" is defined before this one",
        ], errors);
    }

    /// <summary>
    /// Nothing is filtered here, so even a warning in the sample content fails the test. The
    /// package goes to the temporary folder and not next to the sources.
    /// </summary>
    [Fact]
    public void PackingSampleGameReportsNoErrorsOrWarnings() =>
        Assert.Empty(ContentPacker.Pack(ContentPackage.FindContentSourceFolder()!, _folder + "/content.zip"));

    [Fact]
    public void PackageIsRebuiltOnlyAfterSourceChange()
    {
        string content = _folder + "/content", package = _folder + "/content.zip", source = content + "/Config/Json/SignsConfig.json";
        DateTime GetPackageTime() => File.GetLastWriteTimeUtc(package);

        var warnings = ContentPacker.PackIfChanged(content, package);
        Assert.NotEmpty(warnings);
        // A time in the future cannot result from packing now, so it shows whether the package was
        // left alone or written again.
        File.SetLastWriteTimeUtc(package, DateTime.UtcNow.AddDays(1));
        var firstPackageTime = GetPackageTime();
        Assert.Equal(warnings, ContentPacker.PackIfChanged(content, package)); // warnings are returned again without packing
        Assert.Equal(firstPackageTime, GetPackageTime());
        // The file is now about eight days old and so older than the package. A test for sources
        // newer than the package would miss it; any changed time has to trigger packing.
        File.SetLastWriteTimeUtc(source, firstPackageTime.AddDays(-9)); // simulates restoring an older file
        ContentPacker.PackIfChanged(content, package);
        Assert.NotEqual(firstPackageTime, GetPackageTime());
    }

    [Fact]
    public void PublishedPackageIsNeverRebuilt()
    {
        string content = _folder + "/content", package = _folder + "/content.zip";
        // Calls Pack directly, unlike the test above, which creates its package with
        // PackIfChanged. PackIfChanged must leave such a package untouched even though a source
        // table has changed since.
        ContentPacker.Pack(content, package);
        byte[] published = File.ReadAllBytes(package);
        File.WriteAllText(content + "/Config/Json/SignsConfig.json", "[]");
        ContentPacker.PackIfChanged(content, package);
        Assert.Equal(published, File.ReadAllBytes(package));
    }
}
