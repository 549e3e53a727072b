using System.Collections;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Config.Packing;

/// <summary>Checks all sources of the content, each against whatever will read it, and keeps the records of the tables.</summary>
internal sealed class ContentChecker(string root, IReadOnlyCollection<string> files)
{
    private const string TableFolder = "Config/Json/";

    private sealed record Kind(string Folder, Type Type, Action<string> Read, params JsonConverter[] Converters);

    private static readonly Kind[] s_Kinds =
    [
        new("Config/LevelScene/", typeof(LevelSceneDatabase), text => LevelFile.Read<LevelSceneDatabase>(text), new LevelSceneEntityJsonConverter()),
        new("Config/LevelRoom/", typeof(LevelRoomsDatabase), text => LevelFile.Read<LevelRoomsDatabase>(text)),
        new("Config/SkillAction/", typeof(SkillActionDataBase), text => JsonConvert.DeserializeObject<SkillActionDataBase>(text, new SkillActionJsonConverter()), new SkillActionJsonConverter()),
    ];

    public List<SourceMistake> Mistakes { get; } = [];

    /// <summary>The tables that the database holds, with their records in the order of their sources.</summary>
    public List<(ConfigContainer Table, IList Records)> Tables { get; } = [];

    /// <summary>Sources that the content leaves out: their tables are empty.</summary>
    public List<string> EmptySources { get; } = [];

    public void Run()
    {
        var rest = new HashSet<string>(files.Where(file => file.EndsWith(".json")));
        CheckGlobals(rest);
        foreach (var type in DataManager.InitList)
        {
            var table = (ConfigContainer)Activator.CreateInstance(type)!;
            table.Init();
            if (table.GetRowType() is { } rowType) CheckTable(table, rowType, rest);
        }
        foreach (string file in rest.Order(StringComparer.Ordinal))
        {
            if (file.StartsWith(TableFolder)) Add(file, "no table reads this file");
            else CheckFile(file);
        }
    }

    private void CheckGlobals(HashSet<string> rest)
    {
        string file = $"{TableFolder}{nameof(BattleGlobalConfig)}.json";
        if (!rest.Remove(file)) Add(file, "the file is missing: without the global constants no battle runs");
        else Check(file, typeof(BattleGlobalConfig), _ => { });
    }

    private void CheckTable(ConfigContainer table, Type rowType, HashSet<string> rest)
    {
        var listType = typeof(List<>).MakeGenericType(rowType);
        var records = (IList)Activator.CreateInstance(listType)!;
        var keys = new Dictionary<long, string>();
        foreach (string source in table.AllJsons)
        {
            string file = TableFolder + source + ".json";
            if (!rest.Remove(file))
            {
                EmptySources.Add(file);
                continue;
            }
            var rows = Check(file, listType, text =>
            {
                foreach (object? record in (IList)JsonConvert.DeserializeObject(text, listType)!) records.Add(record);
            });
            if (table.HasUniqueKeys && rows is JArray) new SourceChecker(file, Mistakes).CheckRepeatedKeys((JArray)rows, table.DbHeaders[0], keys);
        }
        Tables.Add((table, records));
    }

    private void CheckFile(string file)
    {
        var kind = Array.Find(s_Kinds, k => file.StartsWith(k.Folder));
        if (kind == null) new SourceChecker(file, Mistakes).Parse(Text(file));
        else Check(file, kind.Type, kind.Read, kind.Converters);
    }

    /// <summary>Compares a file with its class and, when nothing is wrong, lets its own reader have the last word.</summary>
    private JToken? Check(string file, Type type, Action<string> read, params JsonConverter[] converters)
    {
        string text = Text(file);
        int before = Mistakes.Count;
        var checker = new SourceChecker(file, Mistakes, converters);
        var value = checker.Parse(text);
        if (value == null) return null;
        if (value.Type == JTokenType.Null) Add(file, "the file holds nothing");
        else checker.Check(value, type);
        if (Mistakes.Count > before) return value;
        try
        {
            read(text);
        }
        catch (JsonException e)
        {
            Add(file, e.Message);
        }
        return value;
    }

    private string Text(string file) => File.ReadAllText(Path.Combine(root, file), Encoding.UTF8);

    private void Add(string file, string text) => Mistakes.Add(new SourceMistake(file, 1, "", text));
}
