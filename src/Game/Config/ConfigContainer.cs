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

/// <summary>Where a table's records come from.</summary>
public enum BattleConfigLoadType
{
    Json = 0,
    Sqlite = 1,
}

/// <summary>
/// The base of every configuration table: it knows the table's name, sources and key columns and reads the records
/// from whichever source the load mode names. Nearly every table stands on one of its three children,
/// <see cref="KeyedTable{TRow}"/>, <see cref="ListTable{TRow}"/> and <see cref="GroupedTable{TRow}"/>.
/// </summary>
public abstract class ConfigContainer : IConfigContainer
{
    /// <summary>The JSON sources, read in this order; a table spread over several files adds names in <see cref="Init"/>.</summary>
    public List<string> AllJsons = [];
    public string ConfigName = "";
    public string QueryAll = "";
    public BattleConfigLoadType LoadType;
    /// <summary>In database mode: all rows are read at load; otherwise each when it is first asked for.</summary>
    public bool IsAllDbLoad;
    public string[] DbHeaders = ["id"];
    public string content = "contentBin";

    /// <summary>Whether PvP is fought. Then the fields that end in <c>Pvp</c> count in place of their twins; the battle's side says so.</summary>
    internal static bool IsPvp { get; set; }

    /// <summary>Where the records come from that are being read: what a failure names.</summary>
    internal string SourceName { get; private set; } = "";

    protected ConfigContainer() => SetDbHeaders();

    /// <summary>Tables without row-by-row lookups are read whole, even when the load-mode file forgets them.</summary>
    protected virtual bool IsAlwaysFullyLoaded => false;

    /// <summary>No two records may have the same key: the sources are checked for it.</summary>
    public virtual bool HasUniqueKeys => false;

    /// <summary>What a record says that the table cannot use, by its place in the record: the sources are checked for it.</summary>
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

    /// <summary>The record class, or null for a table that the database does not hold.</summary>
    public abstract Type? GetRowType();

    /// <summary>A table with other key columns than "id" assigns <see cref="DbHeaders"/> here.</summary>
    public virtual void SetDbHeaders() { }

    public bool IsStepsQueryMode() => LoadType == BattleConfigLoadType.Sqlite && !IsAllDbLoad;

    /// <summary>All records at load: empty when rows are fetched one by one, null when the database cannot answer.</summary>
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
            string? text = ReadSource(source);
            if (string.IsNullOrEmpty(text))
                GameLog.LogError("Config json load f. fileName: " + ConfigName);
            else
                records.AddRange(Deserialize<T>(text));
        }
        return records;
    }

    /// <summary>The one record of a table that is always read from JSON; all defaults when its text is missing.</summary>
    public virtual T? ParseConstConfig<T>() where T : class, new()
    {
        string? text = ReadSource(typeof(T).Name);
        if (!string.IsNullOrEmpty(text))
            return DeserializeSingle<T>(text);
        GameLog.LogError("Config json load f. fileName: " + typeof(T).Name);
        return new T();
    }

    /// <summary>Whether the database holds the same records as the JSON sources; the first difference is logged.</summary>
    public bool CheckDBField<T>() where T : class, new()
    {
        var sources = AllJsons.Select(ReadSource).Where(text => !string.IsNullOrEmpty(text)).SelectMany(text => Deserialize<T>(text!));
        var stored = DBService.Instance.QueryAll<T>(QueryAll);
        string? difference = stored == null ? null : FindDifference(JArray.FromObject(sources), JArray.FromObject(stored));
        if (difference != null)
            GameLog.LogError($"JSON {ConfigName}, {difference}");
        bool isSame = stored != null && difference == null;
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
            var records = JsonConvert.DeserializeObject<List<T>>(json) ?? throw new InvalidDataException($"The text holds no list of {typeof(T).Name}");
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

    /// <summary>All records of a query, or null when there is none.</summary>
    protected static bool QuerySqliteList<T>(string sql, out List<T>? list) where T : class, new()
    {
        DBService.Instance.QuerySqliteRowLit<T>(sql, out var found);
        list = found.Count > 0 ? found : null;
        return list != null;
    }

    /// <summary>The query for the rows whose first key columns have these values.</summary>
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

    private string? ReadSource(string name)
    {
        SourceName = name + ".json";
        string? text = ResourcesManager.Instance.LoadJsonConfig(name, true);
        if (text != null)
            DataManager.AddToChecksum(text);
        return text;
    }

    // Two key columns are words of the query language.
    private static string QuoteColumn(string name) => name is "index" or "group" ? "[" + name + "]" : name;
}
