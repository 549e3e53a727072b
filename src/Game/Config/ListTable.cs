using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>
/// A table of records in load order, identified by up to four key columns. Records may repeat a key without a message; the first one answers.
/// </summary>
public abstract class ListTable<TRow> : ConfigContainer where TRow : class, new()
{
    protected readonly List<TRow> m_Datas = [];
    private readonly Dictionary<(int, int, int, int), TRow> _first = [];
    private readonly NumberField[] _keys;

    protected ListTable() => _keys = Array.ConvertAll(DbHeaders, column => new NumberField(typeof(TRow), column));

    public override Type GetRowType() => typeof(TRow);

    public override void Load()
    {
        Dispose();
        foreach (var row in ParseConfig<TRow>() ?? [])
            Keep(row);
    }

    public override void Dispose()
    {
        m_Datas.Clear();
        _first.Clear();
    }

    /// <summary>The first record with these key values, as many as the table has key columns.</summary>
    protected TRow? Find(int key1, int key2 = 0, int key3 = 0, int key4 = 0)
    {
        if (_first.TryGetValue((key1, key2, key3, key4), out var row))
            return row;
        return IsStepsQueryMode() ? Fetch([key1, key2, key3, key4]) : null;
    }

    /// <summary>Takes in a record that was just read, at load or on its first lookup. Tables with further indexes fill them here.</summary>
    protected virtual void Keep(TRow row)
    {
        m_Datas.Add(row);
        _first.TryAdd((Key(row, 0), Key(row, 1), Key(row, 2), Key(row, 3)), row);
    }

    private int Key(TRow row, int column) => column < _keys.Length ? _keys[column].Of(row) : 0;

    private TRow? Fetch(ReadOnlySpan<int> keys)
    {
        if (QuerySqliteRow<TRow>(RowQuery(keys[.._keys.Length]), out var row) && row != null)
            Keep(row);
        return row;
    }
}
