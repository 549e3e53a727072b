namespace Frameward.Game.Config.Database;

/// <summary>Holds the one connection to the configuration database.</summary>
public sealed class DBService
{
    private SQLiteConnection? _connection;

    public static DBService Instance { get; } = new();

    public bool IsOpen => _connection != null;

    /// <summary>Opens the database unless one is open.</summary>
    public void Init(string path)
    {
        if (IsOpen) return;
        GameLog.Log("CreateDataBase.....");
        CreateDataBase(path);
    }

    public bool CreateDataBase(string dbPath)
    {
        try
        {
            _connection = new SQLiteConnection(dbPath, SQLiteOpenFlags.ReadWrite | SQLiteOpenFlags.Create);
            return true;
        }
        catch (Exception e) when (e is SQLiteException or ArgumentException)
        {
            GameLog.LogError("Connect DB Failed " + e);
            return false;
        }
    }

    public void CloseDB()
    {
        if (_connection == null) return;
        GameLog.Log("Close DB");
        var closing = _connection;
        _connection = null;
        closing.Close();
    }

    /// <summary>One record for each row of the query, or null when the database cannot answer it.</summary>
    public List<T>? QueryAll<T>(string query) where T : class, new()
    {
        List<T>? list = null;
        return _connection?.QueryAll(query, out list) == true ? list : null;
    }

    public bool QuerySqliteRow<T>(string sql, out T? record) where T : class, new()
    {
        record = null;
        return _connection?.QuerySqliteFirstRow(sql, out record) == true;
    }

    public bool QuerySqliteRowLit<T>(string sql, out List<T> list) where T : class, new()
    {
        list = [];
        return _connection?.QuerySqliteRowLit(sql, out list) == true;
    }
}
