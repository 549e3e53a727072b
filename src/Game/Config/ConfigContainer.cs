using System.Globalization;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Config;

public interface IConfigContainer
{
    void Load();
    void Dispose();
}

/// <summary>The source of a table's records.</summary>
public enum BattleConfigLoadType
{
    Json = 0,
    Sqlite = 1,
}

/// <summary>
/// The base class of all configuration tables. Most tables derive from <see cref="KeyedTable{TRow}"/>, <see cref="MultiKeyTable{TRow}"/> or
/// <see cref="GroupedTable{TRow}"/>.
/// </summary>
public abstract class ConfigContainer : IConfigContainer
{
    /// <summary>The names of the JSON files, in load order. Tables with several files add their names in <see cref="Init"/>.</summary>
    public List<string> AllJsons = [];
    public string ConfigName = "";
    public string QueryAll = "";
    public BattleConfigLoadType LoadType;
    /// <summary>Whether all rows are read from the database at load time. If false, each row is queried when it is first needed.</summary>
    public bool IsAllDbLoad;
    public string[] DbHeaders = ["id"];
    public string content = "contentBin";

    /// <summary>Whether the current battle is PvP. If true, fields with the suffix <c>Pvp</c> replace the normal fields.</summary>
    internal static bool IsPvp { get; set; }

    /// <summary>The file or database that is being read, for error messages.</summary>
    internal string SourceName { get; private set; } = "";

    protected ConfigContainer() => SetDbHeaders();

    /// <summary>
    /// Whether the table is always loaded completely, regardless of <see cref="DBLoadInfo"/>. Required for tables whose rows cannot be queried individually.
    /// </summary>
    protected virtual bool IsAlwaysFullyLoaded => false;

    /// <summary>The columns whose combined values must be different in each row. Empty if several rows can have the same key.</summary>
    public virtual string[] UniqueColumns => [];

    /// <summary>Returns the path and an error message for each invalid value in a record. Tables with their own rules override this method.</summary>
    public virtual IEnumerable<(string Path, string Text)> FindErrors(object row) => [];

    public abstract void Load();

    public virtual void Init()
    {
        ConfigName = GetConfigName();
        AllJsons = [ConfigName];
        QueryAll = "select " + content + " from " + ConfigName;
    }

    public virtual void StartLoad()
    {
        Init();
        if (DataManager.IsUseDbLoad)
            LoadType = DataManager.GetConfigLoadType(ConfigName);
        if (LoadType == BattleConfigLoadType.Sqlite)
            IsAllDbLoad = IsAlwaysFullyLoaded || DataManager.IsDbAllLoadBin(ConfigName);
        Load();
    }

    public abstract void Dispose();

    public virtual string GetConfigName() => GetType().Name;

    /// <summary>Returns the class of the table's rows, or null if the table is not stored in the database.</summary>
    public abstract Type? GetRowType();

    /// <summary>Override this method to set <see cref="DbHeaders"/> for tables whose key column is not "id".</summary>
    public virtual void SetDbHeaders() { }

    public bool IsStepsQueryMode() => LoadType == BattleConfigLoadType.Sqlite && !IsAllDbLoad;

    /// <summary>Reads all records. Returns null if the query fails, or an empty list if the table loads its rows on demand.</summary>
    public virtual List<T>? ParseConfig<T>() where T : class, new()
    {
        if (IsStepsQueryMode())
            return [];
        if (LoadType == BattleConfigLoadType.Sqlite)
        {
            SourceName = "the database";
            return DBService.Instance.QueryAll<T>(QueryAll);
        }
        var records = new List<T>();
        foreach (string source in AllJsons)
        {
            string? text = LoadJsonAndAddToChecksum(source);
            if (string.IsNullOrEmpty(text))
                GameLog.LogError("Config json load f. fileName: " + ConfigName);
            else
                records.AddRange(Deserialize<T>(text));
        }
        return records;
    }

    /// <summary>Reads a single record, always from JSON. Returns default values if the file is missing.</summary>
    public virtual T? ParseConstConfig<T>() where T : class, new()
    {
        string? text = LoadJsonAndAddToChecksum(typeof(T).Name);
        if (!string.IsNullOrEmpty(text))
            return DeserializeSingle<T>(text);
        GameLog.LogError("Config json load f. fileName: " + typeof(T).Name);
        return new T();
    }

    /// <summary>Returns whether the database contains the same records as the JSON files. Logs the first difference or read error.</summary>
    public bool CheckDBField<T>() where T : class, new()
    {
        bool isSame = false;
        try
        {
            var sources = AllJsons.Select(LoadJsonAndAddToChecksum).Where(text => !string.IsNullOrEmpty(text)).SelectMany(text => Deserialize<T>(text!));
            var stored = DBService.Instance.QueryAll<T>(QueryAll);
            string? difference = stored == null ? null : FindDifference(JArray.FromObject(sources), JArray.FromObject(stored));
            if (difference != null)
                GameLog.LogError($"JSON {ConfigName}, {difference}");
            isSame = stored != null && difference == null;
        }
        catch (Exception e) when (e is InvalidDataException || DBService.IsQueryError(e))
        {
            Log.Error($"{ConfigName} cannot be read: {e.Message}");
        }
        if (isSame)
            GameLog.Log(ConfigName + ", OK");
        else
            GameLog.LogError(ConfigName + ", Error");
        return isSame;
    }

    public static List<T> Deserialize<T>(string json) where T : class, new()
    {
        try
        {
            var records = JsonConvert.DeserializeObject<List<T>>(json) ?? throw new InvalidDataException($"The text is not a list of {typeof(T).Name}");
            return records.Contains(null!) ? throw new InvalidDataException($"A {typeof(T).Name} is null") : records;
        }
        catch (JsonException e)
        {
            throw new InvalidDataException(e.ToString(), e);
        }
    }

    public T? DeserializeSingle<T>(string json) where T : class, new()
    {
        try
        {
            return JsonConvert.DeserializeObject<T>(json);
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"JSON DeserializeSingle object:[{GetType().Name}] erro", e);
        }
    }

    protected static bool QuerySqliteRow<T>(string sql, out T? record) where T : class, new() =>
        DBService.Instance.QuerySqliteRow(sql, out record);

    /// <summary>Queries a list of records. Returns false and a null list if there are none.</summary>
    protected static bool QuerySqliteList<T>(string sql, out List<T>? list) where T : class, new()
    {
        DBService.Instance.QuerySqliteRowLit<T>(sql, out var found);
        list = found.Count > 0 ? found : null;
        return list != null;
    }

    /// <summary>Returns an SQL query that selects the rows whose leading key columns have the given values.</summary>
    protected string CreateRowQuery(params ReadOnlySpan<int> keys)
    {
        string sql = "select " + content + "  from " + ConfigName;
        for (int i = 0; i < keys.Length; i++)
            sql += (i == 0 ? " where " : " and ") + QuoteColumn(DbHeaders[i]) + " = " + keys[i].ToString(CultureInfo.InvariantCulture);
        return sql;
    }

    private static string? FindDifference(JToken source, JToken stored)
    {
        if (JToken.DeepEquals(source, stored))
            return null;
        var inner = source is JContainer && source.Count() == stored.Count()
            ? source.Children().Zip(stored.Children(), FindDifference).FirstOrDefault(found => found != null) : null;
        return inner ?? $"{source.Path} is {source.ToString(Formatting.None)} in JSON and {stored.ToString(Formatting.None)} in the database";
    }

    private string? LoadJsonAndAddToChecksum(string name)
    {
        SourceName = name + ".json";
        string? text = ResourcesManager.Instance.LoadJsonConfig(name, true);
        if (text != null)
            DataManager.AddToChecksum(text);
        return text;
    }

    // Encloses a column name in brackets if it is an SQL keyword.
    private static string QuoteColumn(string name) => name is "index" or "group" ? "[" + name + "]" : name;
}
