using System.Reflection;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.RandomBattles.Tests;

/// <summary>The content of a random battle. Replaces all files of the sample game except for visual and audio assets.</summary>
public sealed class RandomBattleContent
{
    private static readonly JsonSerializerSettings JsonSettings = new() { DefaultValueHandling = DefaultValueHandling.Ignore };

    // All config tables with their row types
    private static readonly (ConfigContainer Table, Type Row)[] Tables = [.. DataManager.InitList.SelectMany(type =>
    {
        var table = (ConfigContainer)Activator.CreateInstance(type)!;
        table.Init();
        return table.GetRowType() is { } row ? [(table, row)] : Array.Empty<(ConfigContainer, Type)>();
    })];

    private readonly Dictionary<Type, List<object>> _rows = [];
    private readonly Dictionary<string, string> _files = [];

    public RandomBattleContent(int number)
    {
        Number = number;
        Add(Level);
    }

    /// <summary>The number of the battle.</summary>
    public int Number { get; }

    /// <summary>The heroes of all players, indexed by seat.</summary>
    public List<BattlePlayerInfo> Heroes { get; } = [];

    /// <summary>The level config, which determines the battle mode.</summary>
    public LevelConfig Level { get; } = new()
    {
        id = 1001,
        levelType = (int)BATTLE_LEVEL_TYPE.Mainline,
        battleType = (int)BATTLE_TYPE.PVE,
        maxReborn = 1000
    };

    public BattleGlobalConfig Global { get; set; } = new();

    /// <summary>Whether any skill can permanently change the size of its caster. This depends on the generated timelines.</summary>
    public bool HasPermanentScaleChanges { get; set; }

    /// <summary>Modifies the battle info from the server, for example its rooms or the teams of the players.</summary>
    public Action<BattleInfo>? ModifyBattleInfo { get; set; }

    /// <summary>Adds a file with the given path. Use <c>Add</c> for table rows.</summary>
    public string this[string name]
    {
        set => _files[name] = value;
    }

    /// <summary>The row types of all tables that are still empty, with their key columns.</summary>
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

    /// <summary>Returns all rows of the given type that have been added so far.</summary>
    public IReadOnlyList<object> GetRows(Type row) => _rows.GetValueOrDefault(row) ?? [];

    /// <summary>Returns the ids of all rows of the given type that have been added so far.</summary>
    public int[] GetIds<T>() where T : class => GetIds(typeof(T));

    /// <summary>Returns the id of a random row that has already been added, or 0 if there is none.</summary>
    public int ChooseId<T>(RandomSource random) where T : class => ChooseId(typeof(T), random);

    public int ChooseId(Type row, RandomSource random) => GetIds(row) is { Length: > 0 } ids ? random.Choose<int>(ids) : 0;

    public ArenaSetup CreateSetup()
    {
        if (Level.battleType == (int)BATTLE_TYPE.PVP)
            foreach (object row in _rows.Values.SelectMany(rows => rows))
                FillPvpFields(row);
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
            BaseAssetSource = new PresentationAssetSource(),
            ModifyBattleInfo = ModifyBattleInfo,
        };
    }

    private int[] GetIds(Type row) => row.GetField("id") is { } id ? [.. GetRows(row).Select(each => (int)id.GetValue(each)!).Distinct()] : [];

    /// <summary>
    /// Copies each regular field to its PvP counterpart. Values of fields whose names end in "Time" are multiplied by 1.5, so that the tests detect code that
    /// reads the wrong field.
    /// </summary>
    private static void FillPvpFields(object row)
    {
        foreach (var field in row.GetType().GetFields())
        {
            string name = field.Name.EndsWith("Pvps") ? field.Name[..^4] + "s" : field.Name.EndsWith("Pvp") ? field.Name[..^3] : "";
            if (row.GetType().GetField(name) is { } baseField && baseField.FieldType == field.FieldType)
                field.SetValue(row, baseField.GetValue(row) is int time && name.EndsWith("Time") ? time * 3 / 2 : baseField.GetValue(row));
        }
    }

    /// <summary>Provides only the visual and audio assets of the sample game. They do not affect the battle.</summary>
    private sealed class PresentationAssetSource : IAssetSource
    {
        private static readonly string[] PathPrefixes = ["Models/", "Effect/", "ShaderEffect/", "Audio/", "UI/", "Scene/", "Animation/Unit.states"];

        private readonly FolderSource _originalContent = new(ContentPackage.FindContentSourceFolder()!);

        public byte[]? Read(string name) => Array.Exists(PathPrefixes, folder => name.StartsWith(folder, StringComparison.Ordinal))
            ? _originalContent.Read(name) : null;
    }
}
