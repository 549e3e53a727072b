using SQLitePCL;

namespace Frameward.Game.Config.Database;

/// <summary>One open configuration database: reads records out of it and, for the packer, writes them.</summary>
public sealed class SQLiteConnection
{
    private const int BusyTimeoutMs = 100;
    private const int MaxValueBytes = 16 << 20;

    private readonly sqlite3 _handle;

    public SQLiteConnection(string databasePath, SQLiteOpenFlags openFlags)
    {
        if (string.IsNullOrEmpty(databasePath))
            throw new ArgumentException("Must be specified", nameof(databasePath));
        DatabasePath = databasePath;
        var result = Sqlite.Open(databasePath, openFlags, out _handle);
        if (result != SQLiteResult.OK)
            throw SQLiteException.New(result, $"Could not open database file: {databasePath} ({result})");
        raw.sqlite3_busy_timeout(_handle, BusyTimeoutMs);
        // A file could else answer with a view that never ends, or with a value that it makes up at any size.
        raw.sqlite3_db_config(_handle, raw.SQLITE_DBCONFIG_ENABLE_VIEW, 0, out _);
        raw.sqlite3_limit(_handle, raw.SQLITE_LIMIT_LENGTH, MaxValueBytes);
        try
        {
            // The library looks at the file only when it needs it: a damaged one is to fail here, not with every table.
            using var schema = Sqlite.Prepare(_handle, "select 1 from sqlite_master");
            WasEmpty = !Step(schema);
        }
        catch
        {
            Close();
            throw;
        }
    }

    public string DatabasePath { get; }

    /// <summary>The file held no table when it was opened. To the library, a file without a byte is a sound database.</summary>
    public bool WasEmpty { get; }

    public void Close()
    {
        var result = (SQLiteResult)raw.sqlite3_close_v2(_handle);
        if (result != SQLiteResult.OK)
            throw SQLiteException.New(result, Sqlite.GetErrorText(_handle));
    }

    /// <summary>The records of all rows; rows without one are skipped. False when the statement is wrong.</summary>
    public bool QueryAll<T>(string query, out List<T> list) where T : class, new() => ReadRecords(query, int.MaxValue, skipsEmpty: true, out list);

    /// <summary>The record of the first row. False when there is no row, no record in it, or the statement is wrong.</summary>
    public bool QuerySqliteFirstRow<T>(string query, out T? record) where T : class, new()
    {
        ReadRecords<T>(query, 1, skipsEmpty: false, out var list);
        record = list.Count > 0 ? list[0] : null;
        return record != null;
    }

    /// <summary>The records up to the first row without one, which makes the answer false.</summary>
    public bool QuerySqliteRowLit<T>(string query, out List<T> list) where T : class, new() => ReadRecords(query, int.MaxValue, skipsEmpty: false, out list);

    public void Execute(string query) => ExecuteForEach(query, [[]]);

    /// <summary>Runs one statement once for each row of values.</summary>
    public void ExecuteForEach(string query, IEnumerable<object?[]> rows)
    {
        using var statement = Sqlite.Prepare(_handle, query);
        foreach (var row in rows)
        {
            for (int i = 0; i < row.Length; i++)
                Sqlite.BindParameter(statement, i + 1, row[i]);
            Step(statement);
            raw.sqlite3_reset(statement);
        }
    }

    private bool ReadRecords<T>(string query, int maxCount, bool skipsEmpty, out List<T> list) where T : class, new()
    {
        list = [];
        using var statement = TryPrepare(query);
        if (statement == null)
            return false;
        while (list.Count < maxCount && Step(statement))
        {
            var bytes = raw.sqlite3_column_blob(statement, 0);
            if (bytes.IsEmpty && skipsEmpty)
                continue;
            if (bytes.IsEmpty)
                return false;
            if (RecordCodec.Read<T?>(bytes.ToArray()) is { } record)
                list.Add(record);
        }
        return true;
    }

    private sqlite3_stmt? TryPrepare(string query)
    {
        try
        {
            return Sqlite.Prepare(_handle, query);
        }
        catch (SQLiteException e)
        {
            Log.Error(query + "!" + e.Message);
            return null;
        }
    }

    /// <summary>Whether there is a next row. A file that is damaged further in must not pass for a short table.</summary>
    private bool Step(sqlite3_stmt statement)
    {
        var result = (SQLiteResult)raw.sqlite3_step(statement);
        if (result is SQLiteResult.Row or SQLiteResult.Done)
            return result == SQLiteResult.Row;
        throw SQLiteException.New(result, Sqlite.GetErrorText(_handle));
    }
}

[Flags]
public enum SQLiteOpenFlags
{
    ReadOnly = 1,
    ReadWrite = 2,
    Create = 4,
    NoMutex = 32768,
    FullMutex = 65536,
    SharedCache = 131072,
    PrivateCache = 262144,
    ProtectionComplete = 1048576,
    ProtectionCompleteUnlessOpen = 2097152,
    ProtectionCompleteUntilFirstUserAuthentication = 3145728,
    ProtectionNone = 4194304,
}
