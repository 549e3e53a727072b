using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>A table with several records for each value of its first key column, kept as lists in load order.</summary>
public abstract class GroupedTable<TRow> : ConfigContainer where TRow : class, new()
{
    protected readonly Dictionary<int, List<TRow>> m_Datas = [];
    private readonly HashSet<int> _misses = [];
    private readonly NumberField _key;

    protected GroupedTable() => _key = new NumberField(typeof(TRow), DbHeaders[0]);

    public override Type GetRowType() => typeof(TRow);

    public override void Load()
    {
        m_Datas.Clear();
        _misses.Clear();
        foreach (var row in ParseConfig<TRow>() ?? [])
            Keep(row);
    }

    /// <summary>All records of a key, or null. A key that the database lacks is asked for only once until the next load.</summary>
    public List<TRow>? GetList(int id)
    {
        if (m_Datas.TryGetValue(id, out var rows))
            return rows;
        return IsStepsQueryMode() ? Fetch(id) : null;
    }

    public override void Dispose() => m_Datas.Clear();

    /// <summary>Takes in a record that was just read, at load or on its first lookup. Tables with further indexes fill them here.</summary>
    protected virtual void Keep(TRow row)
    {
        int key = _key.Of(row);
        if (!m_Datas.TryGetValue(key, out var rows))
            m_Datas.Add(key, rows = []);
        rows.Add(row);
    }

    private List<TRow>? Fetch(int id)
    {
        if (_misses.Contains(id))
            return null;
        if (QuerySqliteList<TRow>(RowQuery(id), out var found))
            foreach (var row in found!)
                Keep(row);
        else
            _misses.Add(id);
        return m_Datas.GetValueOrDefault(id);
    }
}
