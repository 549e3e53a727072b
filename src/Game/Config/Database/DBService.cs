using MessagePack;

namespace Frameward.Game.Config.Database;

/// <summary>Manages the connection to the configuration database.</summary>
public sealed class DBService
{
    private SQLiteConnection? _connection;

    public static DBService Instance { get; } = new();

    public bool IsOpen => _connection != null;

    /// <summary>Opens the database if it is not open yet.</summary>
    public void Init(string path)
    {
        if (IsOpen)
            return;
        GameLog.Log("CreateDataBase.....");
        CreateDataBase(path);
    }

    public bool CreateDataBase(string dbPath)
    {
        try
        {
            var connection = new SQLiteConnection(dbPath, SQLiteOpenFlags.ReadWrite | SQLiteOpenFlags.Create);
            if (connection.WasEmptyWhenOpened)
            {
                connection.Close();
                throw SQLiteException.New(SQLiteResult.Empty, "the file contains no tables");
            }
            _connection = connection;
            return true;
        }
        catch (Exception e) when (e is SQLiteException or ArgumentException)
        {
            Log.Error($"Connect DB Failed {dbPath}: {e.Message}");
            return false;
        }
    }

    public void CloseDB()
    {
        if (_connection == null)
            return;
        GameLog.Log("Close DB");
        var closing = _connection;
        _connection = null;
        closing.Close();
    }

    /// <summary>Returns one record per row, or null if the query is invalid or the database is not open. Throws an exception if a row is corrupt.</summary>
    public List<T>? QueryAll<T>(string query) where T : class, new()
    {
        List<T>? list = null;
        return _connection?.QueryAll(query, out list) == true ? list : null;
    }

    /// <summary>Reads the record in the first row. A corrupt record is logged and treated as missing, so that it does not interrupt a running battle.</summary>
    public bool QuerySqliteRow<T>(string sql, out T? record) where T : class, new()
    {
        record = null;
        try
        {
            return _connection?.QuerySqliteFirstRow(sql, out record) == true;
        }
        catch (Exception e) when (IsQueryError(e))
        {
            LogQueryError(sql, e);
            return false;
        }
    }

    public bool QuerySqliteRowLit<T>(string sql, out List<T> list) where T : class, new()
    {
        list = [];
        try
        {
            return _connection?.QuerySqliteRowLit(sql, out list) == true;
        }
        catch (Exception e) when (IsQueryError(e))
        {
            list = []; // discards the rows before the damaged one, because the list would look complete
            LogQueryError(sql, e);
            return false;
        }
    }

    /// <summary>Returns whether an exception was caused by a corrupt database or record.</summary>
    internal static bool IsQueryError(Exception e) => e is SQLiteException or MessagePackSerializationException;

    private static void LogQueryError(string sql, Exception error) => Log.Error(sql + "!" + error.Message);
}
