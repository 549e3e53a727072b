/*
 * Builds an SQLite database in a temporary file and returns its content as bytes. Each table gets
 * one integer column per key, for lookups, and a blob with the encoded record. The file is deleted
 * whether or not writing succeeds.
 */
using System.Collections;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;

namespace Frameward.ContentPipeline;

/// <summary>Writes the configuration tables to a database.</summary>
internal static class DatabaseWriter
{
    /// <summary>Creates a database with the given tables and records, and returns the bytes of the file.</summary>
    public static byte[] Serialize(IEnumerable<(ConfigContainer Table, IList Records)> tables)
    {
        string path = Path.GetTempFileName();
        try
        {
            var database = new SQLiteConnection(path, SQLiteOpenFlags.ReadWrite | SQLiteOpenFlags.Create);
            try
            {
                // Turns off synchronous writes, because this temporary file does not need to survive a crash.
                database.Execute("pragma synchronous = off");
                // A single transaction covers all tables, so SQLite does not commit after every
                // insert.
                database.Execute("begin transaction");
                foreach (var (table, records) in tables)
                    WriteTable(database, table, records);
                database.Execute("commit");
            }
            finally
            {
                // The connection must be closed before the file is read and deleted, also after an
                // error, because it keeps the file open.
                database.Close();
            }
            return File.ReadAllBytes(path);
        }
        finally
        {
            File.Delete(path);
        }
    }

    private static void WriteTable(SQLiteConnection database, ConfigContainer table, IList records)
    {
        string name = table.ConfigName;
        string[] keys = table.DbHeaders;
        var rowType = table.GetRowType()!;
        var keyFields = Array.ConvertAll(keys, key => new IntFieldReader(rowType, key));

        // For the keys id and level, the columns are id, level, content and contentBin. The row
        // values below must keep this order.
        database.Execute($"create table {name} ({string.Concat(keys.Select(key => $"'{key}' INT , "))}content Text, contentBin blob)");
        string columns = string.Concat(keys.Select(key => $"\"{key}\",")), placeholders = string.Concat(keys.Select(_ => "?,"));
        var rows = records.Cast<object>()
            .Select(record => (object?[])[.. keyFields.Select(field => (object)field.GetValue(record)), "", RecordCodec.Write(rowType, record)]);
        database.ExecuteForEach($"insert into {name}({columns}\"content\",\"contentBin\") VALUES ({placeholders}?,?)", rows);
        // Indexes are created after the inserts, so they are built once instead of being updated
        // for each row.
        foreach (string key in keys)
            database.Execute($"create index {name}_{key} on {name} (\"{key}\")");
    }
}
