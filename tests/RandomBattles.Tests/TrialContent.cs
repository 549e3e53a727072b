using System.Reflection;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.RandomBattles.Tests;

/// <summary>The content of one battle. It takes the place of the sample's, of which only looks and sounds are left.</summary>
public sealed class TrialContent
{
    private static readonly JsonSerializerSettings JsonSettings = new() { DefaultValueHandling = DefaultValueHandling.Ignore };

    // Every table that the game reads, with the class of its rows
    private static readonly (ConfigContainer Table, Type Row)[] Tables = [.. DataManager.InitList.SelectMany(type =>
    {
        var table = (ConfigContainer)Activator.CreateInstance(type)!;
        table.Init();
        return table.GetRowType() is { } row ? [(table, row)] : Array.Empty<(ConfigContainer, Type)>();
    })];

    private readonly Dictionary<Type, List<object>> _rows = [];
    private readonly Dictionary<string, string> _files = [];

    public TrialContent(int number)
    {
        Number = number;
        Add(Level);
    }

    /// <summary>The battle's.</summary>
    public int Number { get; }

    /// <summary>The players, by seat.</summary>
    public List<BattlePlayerInfo> Heroes { get; } = [];

    /// <summary>The level's row, which tells the mode of the battle.</summary>
    public LevelConfig Level { get; } = new()
    {
        id = 1001,
        levelType = (int)BATTLE_LEVEL_TYPE.Mainline,
        battleType = (int)BATTLE_TYPE.PVE,
        maxReborn = 1000
    };

    public BattleGlobalConfig Global { get; set; } = new();

    /// <summary>A skill leaves its caster at another size, as its file says.</summary>
    public bool HasPermanentScaleChanges { get; set; }

    /// <summary>What the server says besides: other rooms, and who is on which side.</summary>
    public Action<BattleInfo>? ChangeServerInfo { get; set; }

    /// <summary>Another file than a table, by its full name.</summary>
    public string this[string name]
    {
        set => _files[name] = value;
    }

    /// <summary>The classes of rows of which there are none so far, with the columns of their keys.</summary>
    public (Type Row, string[] Keys)[] EmptyTables =>
        [.. Tables.Where(table => !_rows.ContainsKey(table.Row)).Select(table => (table.Row, table.Table.DbHeaders))];

    public void Add<T>(params ReadOnlySpan<T> rows) where T : class
    {
        foreach (var row in rows)
        {
            if (!_rows.TryGetValue(row.GetType(), out var all))
                all = _rows[row.GetType()] = [];
            all.Add(row);
        }
    }

    /// <summary>The rows so far.</summary>
    public IReadOnlyList<object> GetRows(Type row) => _rows.GetValueOrDefault(row) ?? [];

    /// <summary>The ids of the rows so far.</summary>
    public int[] GetIds<T>() where T : class => GetIds(typeof(T));

    /// <summary>The id of one of the rows so far; 0 for none.</summary>
    public int ChooseId<T>(RandomSource random) where T : class => ChooseId(typeof(T), random);

    public int ChooseId(Type row, RandomSource random) => GetIds(row) is { Length: > 0 } ids ? random.Choose<int>(ids) : 0;

    public ArenaSetup CreateSetup()
    {
        if (Level.battleType == (int)BATTLE_TYPE.PVP)
            foreach (object row in _rows.Values.SelectMany(rows => rows))
                CopyToPvpFields(row);
        var files = new MemorySource();
        foreach (var (name, text) in _files)
            files[name] = text;
        foreach (var (table, row) in Tables)
            for (int i = 0; i < table.AllJsons.Count; i++)
                files[$"Config/Json/{table.AllJsons[i]}.json"] = JsonConvert.SerializeObject(i == 0 ? GetRows(row) : [], JsonSettings);
        files["Config/Json/BattleGlobalConfig.json"] = JsonConvert.SerializeObject(Global);
        for (int seat = 0; seat < Heroes.Count; seat++)
            files[$"{HeroFiles.Folder}/{seat}.json"] = JsonFormatter.Default.Format(Heroes[seat]);
        return new ArenaSetup
        {
            Heroes = [.. Enumerable.Range(0, Heroes.Count).Select(seat => seat.ToString())],
            Seed = (uint)Number + 1,
            Mode = FRAMESYNC_MODE.LocalTest,
            Files = files,
            SampleSource = new DisplayAssetSource(),
            ChangeServerInfo = ChangeServerInfo,
        };
    }

    private int[] GetIds(Type row) => row.GetField("id") is { } id ? [.. GetRows(row).Select(each => (int)id.GetValue(each)!).Distinct()] : [];

    /// <summary>Among players a row's fields that end in Pvp take their twins' place. Times differ, so that it shows which of the two counts.</summary>
    private static void CopyToPvpFields(object row)
    {
        foreach (var field in row.GetType().GetFields())
        {
            string name = field.Name.EndsWith("Pvps") ? field.Name[..^4] + "s" : field.Name.EndsWith("Pvp") ? field.Name[..^3] : "";
            if (row.GetType().GetField(name) is { } baseField && baseField.FieldType == field.FieldType)
                field.SetValue(row, baseField.GetValue(row) is int time && name.EndsWith("Time") ? time * 3 / 2 : baseField.GetValue(row));
        }
    }

    /// <summary>What no battle depends on. A table, tree, script or clip of the sample is not found.</summary>
    private sealed class DisplayAssetSource : IAssetSource
    {
        private static readonly string[] Folders = ["Models/", "Effect/", "ShaderEffect/", "Audio/", "UI/", "Scene/", "Animation/Unit.states"];

        private readonly FolderSource _sample = new(ContentPackage.FindSourceFolder()!);

        public byte[]? Read(string name) => Array.Exists(Folders, folder => name.StartsWith(folder, StringComparison.Ordinal)) ? _sample.Read(name) : null;
    }
}
