/*
 * Turns a folder of content sources into a list of issues plus the parsed tables, timelines and
 * script bundle that packing needs. Run drives the work: global constants and tables come first,
 * because hero files and battle setups look up jobs and levels in Tables. The remaining JSON
 * files, media, trees and scripts follow, and battle setups and cross-file checks come last. The
 * set of unchecked files shrinks as tables claim their sources, so table files left in it are
 * unused. Later stages depend on the count of Issues. Results accumulate, so an instance serves a
 * single Run.
 */
using System.Collections;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Unicode;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Netprotocol;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.ContentPipeline;

/// <summary>Checks all content source files with the game's own readers. Keeps the parsed data for the packer.</summary>
internal sealed class ContentChecker
{
    private const string TableFolder = ResourceDefine.CONFIG_JSON + "/";

    /// <summary>The folders in which each file contains a single record, and the record type for each folder.</summary>
    private static readonly (string Folder, Type Type)[] _recordTypesByFolder =
    [
        (ResourceDefine.CONFIG_SCENE + "/", typeof(LevelSceneDatabase)),
        (ResourceDefine.CONFIG_ROOM + "/", typeof(LevelRoomsDatabase)),
        (ResourceDefine.CONFIG_SKILL_JSON + "/", typeof(SkillActionDataBase)),
    ];

    private readonly string _root;
    private readonly IReadOnlyCollection<string> _files;
    private readonly SkillActionSerializeType _skillFileFormat;
    private readonly CrossFileChecker _crossFileChecker;
    /// <summary>
    /// Holds null for a file whose asset check returned null, and has no entry for configuration
    /// files. CheckContentFile treats both cases alike.
    /// </summary>
    private Dictionary<string, FileCheck?> _assetChecksByFile = [];

    public ContentChecker(string root, IReadOnlyCollection<string> files, SkillActionSerializeType skillFileFormat)
    {
        (_root, _files, _skillFileFormat) = (root, files, skillFileFormat);
        _crossFileChecker = new CrossFileChecker(files, ReadText, Issues);
        RuntimeHelpers.RunClassConstructor(typeof(ResourcesManager).TypeHandle); // registers the asset types of the game
    }

    /// <summary>
    /// The cross-file checker and the JSON checkers receive this same list. Several methods compare
    /// its count before and after a step to learn whether the step reported something, so entries
    /// must not be removed during a run. The list is not thread-safe, so the background tasks
    /// return their issues instead of adding them.
    /// </summary>
    public List<ContentIssue> Issues { get; } = [];

    /// <summary>The database tables, with their records in source order.</summary>
    public List<(ConfigContainer Table, IList Records)> Tables { get; } = [];

    /// <summary>The timelines by source file. Empty unless the package stores them as MessagePack.</summary>
    public Dictionary<string, SkillActionDataBase> MessagePackTimelinesByFile { get; } = [];

    /// <summary>The bundle of all scripts. It is empty if a script has an error.</summary>
    public byte[] ScriptBundle { get; private set; } = [];

    /// <summary>The table files that are missing from the content. The packer creates empty tables in their place.</summary>
    public List<string> MissingTableFiles { get; } = [];

    public void Run()
    {
        // Must come first: ReadText replaces invalid bytes without failing, so the later steps
        // would check altered text.
        CheckEncodings();
        if (Issues.Count > 0)
            return;
        // Behaviour trees and scripts do not depend on other files, so they are read in parallel.
        var trees = Task.Run(() => _files.Where(file => file.StartsWith(BehaviorTree.Folder + "/") && file.EndsWith(".xml")).SelectMany(CheckBehaviorTree)
            .ToList());
        var scripts = Task.Run(ReadAndBundleScripts);
        var uncheckedFiles = new HashSet<string>(_files.Where(file => file.EndsWith(".json")));
        CheckGlobalConfig(uncheckedFiles);
        foreach (var type in DataManager.InitList)
        {
            var table = (ConfigContainer)Activator.CreateInstance(type)!;
            table.Init();
            if (table.GetRowType() is { } rowType)
                ReadAndCheckTable(table, rowType, uncheckedFiles);
        }
        // Check assets in parallel, because most files are assets and their readers share no state.
        _assetChecksByFile = uncheckedFiles.Where(file => !file.StartsWith(ResourceDefine.CONFIG_ROOT + "/")).AsParallel()
            .ToDictionary(file => file, file => Assets.Check(file, File.ReadAllBytes(Path.Combine(_root, file))));
        // Sorting makes the order of issues independent of the hash set. Hero files are tested
        // before the general setup folder and are checked here, while other files in
        // BattleSetup.Folder match no branch and wait until the end of the run.
        foreach (string file in uncheckedFiles.Order(StringComparer.Ordinal))
        {
            if (file.StartsWith(TableFolder))
                AddError(file, "no table uses this file. Check the file name");
            else if (file.StartsWith(BattleSetup.HeroFolder))
                ParseAndCheckFile(file, CheckHeroFile);
            else if (!file.StartsWith(BattleSetup.Folder))
                CheckContentFile(file);
        }
        CheckMediaFiles();
        // Waits for the background work and merges its issues on this thread. GetResult rethrows a
        // task's own exception, not an AggregateException.
        Issues.AddRange(trees.GetAwaiter().GetResult());
        var (code, scriptErrors) = scripts.GetAwaiter().GetResult();
        Issues.AddRange(scriptErrors);
        // Skip battle setups if other files have errors, because the setups would report the same errors again.
        if (Issues.Count == 0)
            foreach (string file in uncheckedFiles.Where(file => file.StartsWith(BattleSetup.Folder) && !file.StartsWith(BattleSetup.HeroFolder)))
                ParseAndCheckFile(file, CheckBattleSetupFile);
        // Tested again because the battle setups may just have added issues.
        if (Issues.Count == 0)
            _crossFileChecker.Run(code);
    }

    /// <summary>
    /// Checks that configuration files and behaviour trees are saved as UTF-8, because the game supports no other encoding. The readers of assets and scripts
    /// check this themselves.
    /// </summary>
    private void CheckEncodings()
    {
        foreach (string file in _files)
            if ((file.StartsWith(ResourceDefine.CONFIG_ROOT + "/") && file.EndsWith(".json") || file.StartsWith(BehaviorTree.Folder + "/") && file.EndsWith(".xml"))
                && !Utf8.IsValid(File.ReadAllBytes(Path.Combine(_root, file))))
                AddError(file, "the file must be saved as UTF-8");
    }

    /// <summary>Checks the sounds and images that are not defined in JSON.</summary>
    private void CheckMediaFiles()
    {
        // A null result and a result without an error both count as passed.
        foreach (string file in _files.Where(file => file.EndsWith(".wav") || file.EndsWith(".png")).Order(StringComparer.Ordinal))
            if (Assets.Check(file, File.ReadAllBytes(Path.Combine(_root, file)))?.Error is { } error)
                AddError(file, error.Text);
    }

    /// <summary>
    /// Runs on a background task, so it returns its errors. The scripts are returned even if there
    /// are errors, but ScriptBundle then stays empty.
    /// </summary>
    private (Script[] Scripts, ContentIssue[] Errors) ReadAndBundleScripts()
    {
        var scripts = ScriptBundler.ReadScripts(_root, _files);
        ContentIssue[] errors = [.. ScriptBundler.Check(scripts)];
        if (errors.Length == 0)
            ScriptBundle = ScriptBundler.Serialize(scripts);
        return (scripts, errors);
    }

    /// <summary>
    /// The lazy result is enumerated by ToList inside the background task, so no tree is read on
    /// the main thread.
    /// </summary>
    private IEnumerable<ContentIssue> CheckBehaviorTree(string file)
    {
        var reader = new BehaviorTreeReader();
        reader.Read(ReadText(file));
        return reader.Errors.Select(error => new ContentIssue(file, error.Line, "", error.Text));
    }

    private void CheckGlobalConfig(HashSet<string> uncheckedFiles)
    {
        string file = $"{TableFolder}{nameof(BattleGlobalConfig)}.json";
        if (!uncheckedFiles.Remove(file))
        {
            AddError(file, "the file is missing, but battles require the global constants");
            return;
        }
        BattleGlobalConfig? globalConfig = null;
        // If some fields are invalid, the constants are still read from the valid rest, while
        // source remains the complete file.
        var source = Check(file, typeof(BattleGlobalConfig), text => globalConfig = JsonConvert.DeserializeObject<BattleGlobalConfig>(text));
        if (source != null && globalConfig != null)
            _crossFileChecker.Add(file, source, globalConfig);
    }

    private void ReadAndCheckTable(ConfigContainer table, Type rowType, HashSet<string> uncheckedFiles)
    {
        var listType = typeof(List<>).MakeGenericType(rowType);
        var records = (IList)Activator.CreateInstance(listType)!;
        // Shared by all files of the table, so that a key repeated in a second file is also found.
        var keys = new Dictionary<string, string>();
        foreach (string source in table.AllJsons)
        {
            string file = TableFolder + source + ".json";
            if (!uncheckedFiles.Remove(file))
            {
                MissingTableFiles.Add(file);
                continue;
            }
            // Maps records back to the rows of the current file. If the first file gave 3 records,
            // the second starts at 3, and record 4 belongs to row 4 - 3 = 1.
            int previousCount = records.Count;
            var checker = new JsonSourceChecker(file, Issues);
            var rows = Check(file, listType, text =>
            {
                // The whole array is deserialized before the first record is added, so a
                // JsonException leaves the list as it was.
                foreach (object? record in (IList)JsonConvert.DeserializeObject(text, listType)!)
                    records.Add(record);
            }) as JArray;
            for (int i = previousCount; i < records.Count; i++)
            {
                checker.Report(rows![i - previousCount], table.FindErrors(records[i]!));
                _crossFileChecker.Add(file, rows[i - previousCount], records[i]!);
            }
            if (table.UniqueColumns.Length > 0 && rows != null)
                checker.CheckDuplicateKeys(rows, table.UniqueColumns, keys);
        }
        Tables.Add((table, records));
        _crossFileChecker.RegisterTableKeys(table, rowType, records);
    }

    private void ParseAndCheckFile(string file, Func<string, JToken, List<(string Path, string Text)>> findErrors)
    {
        var checker = new JsonSourceChecker(file, Issues);
        if (checker.Parse(ReadText(file)) is { } source)
            checker.Report(source, findErrors(file, source));
    }

    private List<(string Path, string Text)> CheckHeroFile(string file, JToken source)
    {
        // If the field check reports anything, parsing is skipped, because it could only repeat
        // the problem without a line number.
        int previousCount = Issues.Count;
        new JsonSourceChecker(file, Issues).Check(source, typeof(BattlePlayerInfo)); // reports line numbers, unlike the Protobuf parser
        if (Issues.Count > previousCount)
            return [];
        try
        {
            var hero = HeroFiles.Parse(ReadText(file));
            _crossFileChecker.Add(file, source, hero);
            // A hero without base info counts as job 0, which is an error unless the job table has
            // a row with id 0.
            int jobId = hero.RoleBaseInfo?.JobId ?? 0;
            return GetRows<JobConfig>().Any(job => job.id == jobId) ? [] : [("roleBaseInfo.jobId", $"there is no job {jobId}")];
        }
        catch (InvalidDataException e)
        {
            return [("", e.Message)];
        }
    }

    private List<(string Path, string Text)> CheckBattleSetupFile(string file, JToken source)
    {
        // The reader gets the name without folder and extension. It requests other files by path
        // without ".json", and receives null for a path that is not among the content files.
        var setup = BattleSetup.Read(file[BattleSetup.Folder.Length..^".json".Length], path => _files.Contains(path + ".json") ? ReadText(path + ".json")
            : null);
        int levelId = setup.LevelInfo.LevelId;
        // The level is looked up only if the setup was read without errors, so a broken setup does
        // not also get a misleading level error.
        if (setup.Errors.Count == 0 && !GetRows<LevelConfig>().Any(level => level.id == levelId))
            setup.Errors.Add(("levelInfo.levelId", $"there is no level {levelId}"));
        _crossFileChecker.Add(file, source, setup);
        return setup.Errors;
    }

    /// <summary>
    /// Finds rows by record type, so it returns nothing until the matching table has been read.
    /// </summary>
    private IEnumerable<T> GetRows<T>() => Tables.SelectMany(table => table.Records.OfType<T>());

    private void CheckContentFile(string file)
    {
        // Without a match, Array.Find returns a default tuple whose Type is null, which marks the
        // file as an asset.
        var type = Array.Find(_recordTypesByFolder, kind => file.StartsWith(kind.Folder)).Type;
        if (type == null)
        {
            var check = _assetChecksByFile.GetValueOrDefault(file);
            if (check != null)
                _crossFileChecker.Add(file, null, check);
            var checker = new JsonSourceChecker(file, Issues);
            // A clean asset is not parsed again. A file with no check result is parsed only to
            // find syntax errors. A failed asset is parsed to locate the error, which is dropped
            // if the JSON itself is malformed.
            if (check is not { Error: null } && checker.Parse(ReadText(file)) is { } value && check?.Error is { } error)
                checker.Report(value, error.Place, error.Text);
            return;
        }
        object? record = null;
        bool isMessagePack = type == typeof(SkillActionDataBase) && _skillFileFormat == SkillActionSerializeType.MsgPack;
        var source = Check(file, type, text => record = RecordFile.Parse(text, type), isMessagePack);
        if (record == null)
            return;
        // Changes the record by filling in defaults, so it must run before the record is passed on
        // or stored for packing.
        var errors = RecordValidator.ApplyDefaultsAndValidate(record);
        // The grid is validated only if all three arrays have at least two elements. A null array
        // fails the pattern too.
        if (record is LevelSceneDatabase { GridSize.Length: >= 2, XSize.Length: >= 2, YSize.Length: >= 2 } scene)
            scene.ValidateAndFixNavigationGrid(errors);
        new JsonSourceChecker(file, Issues).Report(source!, errors);
        if (errors.Count == 0)
            _crossFileChecker.Add(file, source!, record);
        // The packer writes this record in place of the JSON file, and only if the whole content
        // has no errors.
        if (isMessagePack)
            MessagePackTimelinesByFile.Add(file, (SkillActionDataBase)record);
    }

    /// <summary>
    /// Reports all invalid fields of a file, then passes the JSON text without these fields to <paramref name="read"/>. Returns the parsed file, or null if it
    /// is unusable.
    /// </summary>
    private JToken? Check(string file, Type type, Action<string> read, bool isMessagePack = false)
    {
        string text = ReadText(file);
        int previousCount = Issues.Count;
        var checker = new JsonSourceChecker(file, Issues, isMessagePack);
        var value = checker.Parse(text);
        if (value == null)
            return null;
        if (value.Type == JTokenType.Null)
        {
            AddError(file, "the file is empty");
            return null;
        }
        checker.Check(value, type);
        if (Issues.Count > previousCount)
        {
            // Reading continues with the valid fields, so that one run can also report errors that
            // only show up in the parsed record.
            if (checker.CopyWithoutInvalidTokens(value) is not { } validPart)
                return null;
            text = validPart.ToString(Formatting.None);
        }
        try
        {
            read(text);
        }
        catch (JsonException e)
        {
            if (Issues.Count == previousCount)
                AddError(file, e.Message); // ignored if fields were removed, because their errors are already reported
        }
        // Returned even if read failed, so callers must also test the object that their callback
        // sets. It still contains the invalid fields, which lets later errors be matched to the
        // source.
        return value;
    }

    private string ReadText(string file) => File.ReadAllText(Path.Combine(_root, file), Encoding.UTF8);

    private void AddError(string file, string text) => Issues.Add(new ContentIssue(file, 1, "", text));
}
