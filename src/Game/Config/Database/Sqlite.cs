using SQLitePCL;

namespace Frameward.Game.Config.Database;

/// <summary>Wrappers for the SQLite library functions that the database connection uses.</summary>
public static class Sqlite
{
    static Sqlite() => Batteries_V2.Init();

    public static SQLiteResult Open(string path, SQLiteOpenFlags flags, out sqlite3 db) =>
        (SQLiteResult)raw.sqlite3_open_v2(path, out db, (int)flags, null);

    /// <exception cref="SQLiteException">The query is invalid. The message contains SQLite's error message.</exception>
    public static sqlite3_stmt Prepare(sqlite3 db, string query)
    {
        var result = (SQLiteResult)raw.sqlite3_prepare_v2(db, query, out var statement);
        return result == SQLiteResult.OK ? statement : throw SQLiteException.New(result, GetErrorText(db));
    }

    public static string GetErrorText(sqlite3 db) => raw.sqlite3_errmsg(db).utf8_to_string();

    /// <summary>Binds a value to a statement parameter. Parameter indices start at 1.</summary>
    public static void BindParameter(sqlite3_stmt statement, int index, object? value)
    {
        int result = value switch
        {
            null => raw.sqlite3_bind_null(statement, index),
            int number => raw.sqlite3_bind_int(statement, index, number),
            bool flag => raw.sqlite3_bind_int(statement, index, flag ? 1 : 0),
            long number => raw.sqlite3_bind_int64(statement, index, number),
            float number => raw.sqlite3_bind_double(statement, index, number),
            double number => raw.sqlite3_bind_double(statement, index, number),
            string text => raw.sqlite3_bind_text(statement, index, text),
            byte[] bytes => raw.sqlite3_bind_blob(statement, index, bytes),
            _ => throw new NotSupportedException("Cannot store type: " + value.GetType()),
        };
        if (result != raw.SQLITE_OK)
            throw SQLiteException.New((SQLiteResult)result, $"parameter {index} of a statement");
    }
}
