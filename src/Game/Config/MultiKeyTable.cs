using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>A table with up to four key columns. If several records have the same keys, lookups return the first one.</summary>
public abstract class MultiKeyTable<TRow> : ConfigContainer where TRow : class, new()
{
    protected readonly List<TRow> m_Datas = [];
    private readonly Dictionary<(int, int, int, int), TRow> _firstRowsByKey = [];
    private readonly IntFieldReader[] _keyFields;

    protected MultiKeyTable() => _keyFields = Array.ConvertAll(DbHeaders, column => new IntFieldReader(typeof(TRow), column));

    public override Type GetRowType() => typeof(TRow);

    public override void Load()
    {
        Dispose();
        foreach (var row in ParseConfig<TRow>() ?? [])
            AddRow(row);
    }

    public override void Dispose()
    {
        m_Datas.Clear();
        _firstRowsByKey.Clear();
    }

    /// <summary>Returns the first record with the given keys, or null. Pass one key for each key column of the table.</summary>
    protected TRow? Find(int key1, int key2 = 0, int key3 = 0, int key4 = 0)
    {
        if (_firstRowsByKey.TryGetValue((key1, key2, key3, key4), out var row))
            return row;
        return IsStepsQueryMode() ? QueryRow([key1, key2, key3, key4]) : null;
    }

    /// <summary>Adds a record to the table. Override this method to maintain additional indexes.</summary>
    protected virtual void AddRow(TRow row)
    {
        m_Datas.Add(row);
        _firstRowsByKey.TryAdd((GetKey(row, 0), GetKey(row, 1), GetKey(row, 2), GetKey(row, 3)), row);
    }

    private int GetKey(TRow row, int column) => column < _keyFields.Length ? _keyFields[column].GetValue(row) : 0;

    private TRow? QueryRow(ReadOnlySpan<int> keys)
    {
        if (QuerySqliteRow<TRow>(CreateRowQuery(keys[.._keyFields.Length]), out var row) && row != null)
            AddRow(row);
        return row;
    }
}
