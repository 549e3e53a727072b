using System.Collections;
using System.Runtime.CompilerServices;
using System.Text;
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

/// <summary>Checks each source of the content with its own reader, and keeps the records that the package stores in another form.</summary>
internal sealed class ContentChecker
{
    private const string TableFolder = "Config/Json/";
    private const string SkillFolder = ResourceDefine.CONFIG_SKILL_JSON + "/";

    /// <summary>The types of the files with a single record, by folder.</summary>
    private static readonly (string Folder, Type Type)[] _recordFiles =
    [
        ("Config/LevelScene/", typeof(LevelSceneDatabase)),
        ("Config/LevelRoom/", typeof(LevelRoomsDatabase)),
        (SkillFolder, typeof(SkillActionDataBase)),
    ];

    private readonly string _root;
    private readonly IReadOnlyCollection<string> _files;
    private readonly SkillActionSerializeType _skillFiles;
    private readonly ContentReview _review;
    private Dictionary<string, FileCheck?> _assets = [];

    public ContentChecker(string root, IReadOnlyCollection<string> files, SkillActionSerializeType skillFiles)
    {
        (_root, _files, _skillFiles) = (root, files, skillFiles);
        _review = new ContentReview(files, Text, Mistakes);
        RuntimeHelpers.RunClassConstructor(typeof(ResourcesManager).TypeHandle); // registers the asset types of the game
    }

    public List<SourceMistake> Mistakes { get; } = [];

    /// <summary>The tables of the database, with their records in the order of the sources.</summary>
    public List<(ConfigContainer Table, IList Records)> Tables { get; } = [];

    /// <summary>The timelines by their source file, if the package stores them as MessagePack.</summary>
    public Dictionary<string, SkillActionDataBase> SkillFiles { get; } = [];

    /// <summary>The bundle of all scripts. It is empty if a script has an error.</summary>
    public byte[] Scripts { get; private set; } = [];

    /// <summary>The sources that the content does not have. Their tables are empty.</summary>
    public List<string> EmptySources { get; } = [];

    public void Run()
    {
        // Trees and scripts do not depend on the other files, so they are read in parallel.
        var trees = Task.Run(() => _files.Where(file => file.StartsWith(BehaviorTree.Folder + "/") && file.EndsWith(".xml")).SelectMany(CheckTree).ToList());
        var scripts = Task.Run(ReadScripts);
        var rest = new HashSet<string>(_files.Where(file => file.EndsWith(".json")));
        CheckGlobals(rest);
        foreach (var type in DataManager.InitList)
        {
            var table = (ConfigContainer)Activator.CreateInstance(type)!;
            table.Init();
            if (table.GetRowType() is { } rowType)
                CheckTable(table, rowType, rest);
        }
        // Most files are assets, and their readers share no state.
        _assets = rest.Where(file => !file.StartsWith(ResourceDefine.CONFIG_ROOT + "/")).AsParallel()
            .ToDictionary(file => file, file => Assets.Check(file, File.ReadAllBytes(Path.Combine(_root, file))));
        foreach (string file in rest.Order(StringComparer.Ordinal))
        {
            if (file.StartsWith(TableFolder))
                Add(file, "no table reads this file");
            else if (file.StartsWith(BattleSetup.HeroFolder))
                CheckServerFile(file, HeroFaults);
            else if (!file.StartsWith(BattleSetup.Folder))
                CheckFile(file);
        }
        Mistakes.AddRange(trees.GetAwaiter().GetResult());
        var (code, mistaken) = scripts.GetAwaiter().GetResult();
        Mistakes.AddRange(mistaken);
        // Cross-checks would report every reference to a file that cannot be read.
        if (Mistakes.Count == 0)
            foreach (string file in rest.Where(file => file.StartsWith(BattleSetup.Folder) && !file.StartsWith(BattleSetup.HeroFolder)))
                CheckServerFile(file, SetupFaults);
        if (Mistakes.Count == 0)
            _review.Run(code);
    }

    private (Script[] Scripts, SourceMistake[] Mistakes) ReadScripts()
    {
        var scripts = ScriptBundle.Read(_root, _files);
        SourceMistake[] mistakes = [.. ScriptBundle.Check(scripts)];
        if (mistakes.Length == 0)
            Scripts = ScriptBundle.Write(scripts);
        return (scripts, mistakes);
    }

    private IEnumerable<SourceMistake> CheckTree(string file)
    {
        var reader = new BehaviorTreeReader();
        reader.Read(Text(file));
        return reader.Errors.Select(mistake => new SourceMistake(file, mistake.Line, "", mistake.Text));
    }

    private void CheckGlobals(HashSet<string> rest)
    {
        string file = $"{TableFolder}{nameof(BattleGlobalConfig)}.json";
        if (!rest.Remove(file))
        {
            Add(file, "the file is missing: without the global constants no battle runs");
            return;
        }
        BattleGlobalConfig? constants = null;
        var source = Check(file, typeof(BattleGlobalConfig), text => constants = JsonConvert.DeserializeObject<BattleGlobalConfig>(text));
        if (source != null && constants != null)
            _review.Add(file, source, constants);
    }

    private void CheckTable(ConfigContainer table, Type rowType, HashSet<string> rest)
    {
        var listType = typeof(List<>).MakeGenericType(rowType);
        var records = (IList)Activator.CreateInstance(listType)!;
        var keys = new Dictionary<string, string>();
        foreach (string source in table.AllJsons)
        {
            string file = TableFolder + source + ".json";
            if (!rest.Remove(file))
            {
                EmptySources.Add(file);
                continue;
            }
            int before = records.Count;
            var checker = new SourceChecker(file, Mistakes);
            var rows = Check(file, listType, text =>
            {
                foreach (object? record in (IList)JsonConvert.DeserializeObject(text, listType)!)
                    records.Add(record);
            }) as JArray;
            for (int i = before; i < records.Count; i++)
            {
                checker.Add(rows![i - before], table.Faults(records[i]!));
                _review.Add(file, rows[i - before], records[i]!);
            }
            if (table.HasUniqueKeys && rows != null)
                checker.CheckRepeatedKeys(rows, table.DbHeaders, keys);
        }
        Tables.Add((table, records));
        _review.AddTable(table, rowType, records);
    }

    private void CheckServerFile(string file, Func<string, JToken, List<(string Path, string Text)>> faults)
    {
        var checker = new SourceChecker(file, Mistakes);
        if (checker.Parse(Text(file)) is { } source)
            checker.Add(source, faults(file, source));
    }

    private List<(string Path, string Text)> HeroFaults(string file, JToken source)
    {
        int before = Mistakes.Count;
        new SourceChecker(file, Mistakes).Check(source, typeof(BattlePlayerInfo)); // the reader of messages reports no line
        if (Mistakes.Count > before)
            return [];
        try
        {
            var hero = HeroRecords.Parse(Text(file));
            _review.Add(file, source, hero);
            int jobId = hero.RoleBaseInfo?.JobId ?? 0;
            return Rows<JobConfig>().Any(job => job.id == jobId) ? [] : [("roleBaseInfo.jobId", $"there is no job {jobId}")];
        }
        catch (InvalidDataException e)
        {
            return [("", e.Message)];
        }
    }

    private List<(string Path, string Text)> SetupFaults(string file, JToken source)
    {
        var setup = BattleSetup.Read(file[BattleSetup.Folder.Length..^".json".Length], path => _files.Contains(path + ".json") ? Text(path + ".json") : null);
        int levelId = setup.LevelInfo.LevelId;
        if (setup.Faults.Count == 0 && !Rows<LevelConfig>().Any(level => level.id == levelId))
            setup.Faults.Add(("levelInfo.levelId", $"there is no level {levelId}"));
        _review.Add(file, source, setup);
        return setup.Faults;
    }

    private IEnumerable<T> Rows<T>() => Tables.SelectMany(table => table.Records.OfType<T>());

    private void CheckFile(string file)
    {
        var type = Array.Find(_recordFiles, kind => file.StartsWith(kind.Folder)).Type;
        if (type == null)
        {
            var check = _assets.GetValueOrDefault(file);
            if (check != null)
                _review.Add(file, null, check);
            var checker = new SourceChecker(file, Mistakes);
            if (check is not { Error: null } && checker.Parse(Text(file)) is { } value && check?.Error is { } mistake)
                checker.Add(value, mistake.Place, mistake.Text);
            return;
        }
        object? record = null;
        bool isStored = type == typeof(SkillActionDataBase) && _skillFiles == SkillActionSerializeType.MsgPack;
        var source = Check(file, type, text => record = RecordFile.Parse(text, type), isStored);
        if (record == null)
            return;
        var faults = RecordLimits.Check(record);
        if (record is LevelSceneDatabase { GridSize.Length: >= 2, XSize.Length: >= 2, YSize.Length: >= 2 } scene)
            scene.FitGrid(faults);
        new SourceChecker(file, Mistakes).Add(source!, faults);
        if (faults.Count == 0)
            _review.Add(file, source!, record);
        if (isStored)
            SkillFiles.Add(file, (SkillActionDataBase)record);
    }

    /// <summary>
    /// Compares a file with its class, and then reads it with its own reader. The reader gets the file without the fields that have
    /// errors, so that errors in the records are found in the same run.
    /// </summary>
    private JToken? Check(string file, Type type, Action<string> read, bool isStored = false)
    {
        string text = Text(file);
        int before = Mistakes.Count;
        var checker = new SourceChecker(file, Mistakes, isStored);
        var value = checker.Parse(text);
        if (value == null)
            return null;
        if (value.Type == JTokenType.Null)
        {
            Add(file, "the file is empty");
            return null;
        }
        checker.Check(value, type);
        if (Mistakes.Count > before)
        {
            if (checker.WithoutMistakes(value) is not { } sound)
                return null;
            text = sound.ToString(Formatting.None);
        }
        try
        {
            read(text);
        }
        catch (JsonException e)
        {
            if (Mistakes.Count == before)
                Add(file, e.Message); // otherwise a field is missing whose error is already reported
        }
        return value;
    }

    private string Text(string file) => File.ReadAllText(Path.Combine(_root, file), Encoding.UTF8);

    private void Add(string file, string text) => Mistakes.Add(new SourceMistake(file, 1, "", text));
}
