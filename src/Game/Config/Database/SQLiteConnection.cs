using SQLitePCL;

namespace Frameward.Game.Config.Database;

/// <summary>An open connection to a configuration database, which the packer writes and the game reads.</summary>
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
        // Disable views and limit the size of values. Otherwise, a corrupt file could cause an endless query or use too much memory.
        raw.sqlite3_db_config(_handle, raw.SQLITE_DBCONFIG_ENABLE_VIEW, 0, out _);
        raw.sqlite3_limit(_handle, raw.SQLITE_LIMIT_LENGTH, MaxValueBytes);
        try
        {
            // SQLite does not read the file before the first query, so run one here to detect a corrupt file immediately.
            using var schema = Sqlite.Prepare(_handle, "select 1 from sqlite_master");
            WasEmptyWhenOpened = !Step(schema);
        }
        catch
        {
            Close();
            throw;
        }
    }

    public string DatabasePath { get; }

    /// <summary>Whether the database was empty when it was opened. SQLite accepts an empty file as a valid database.</summary>
    public bool WasEmptyWhenOpened { get; }

    public void Close()
    {
        var result = (SQLiteResult)raw.sqlite3_close_v2(_handle);
        if (result != SQLiteResult.OK)
            throw SQLiteException.New(result, Sqlite.GetErrorText(_handle));
    }

    /// <summary>Deserializes the record stored in the first column of each row. Skips rows without a record. Returns false if the query is invalid.</summary>
    public bool QueryAll<T>(string query, out List<T> list) where T : class, new() => TryReadRecords(query, int.MaxValue, skipsEmpty: true, out list);

    /// <summary>Deserializes the record stored in the first column of the first row. Returns false if there is no record or the query is invalid.</summary>
    public bool QuerySqliteFirstRow<T>(string query, out T? record) where T : class, new()
    {
        TryReadRecords<T>(query, 1, skipsEmpty: false, out var list);
        record = list.Count > 0 ? list[0] : null;
        return record != null;
    }

    /// <summary>Deserializes the record stored in the first column of each row. Returns false if a value is empty or the query is invalid.</summary>
    public bool QuerySqliteRowLit<T>(string query, out List<T> list) where T : class, new() => TryReadRecords(query, int.MaxValue, skipsEmpty: false, out list);

    public void Execute(string query) => ExecuteForEach(query, [[]]);

    /// <summary>Executes a statement once for each set of parameter values.</summary>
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

    private bool TryReadRecords<T>(string query, int maxCount, bool skipsEmpty, out List<T> list) where T : class, new()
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

    /// <summary>Advances to the next row. Returns false after the last row, and throws an exception on any error.</summary>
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
