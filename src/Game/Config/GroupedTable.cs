using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>A table with several records per key. The records of each key are kept in load order.</summary>
public abstract class GroupedTable<TRow> : ConfigContainer where TRow : class, new()
{
    protected readonly Dictionary<int, List<TRow>> m_Datas = [];
    private readonly HashSet<int> _missingIds = [];
    private readonly IntFieldReader _keyField;

    protected GroupedTable() => _keyField = new IntFieldReader(typeof(TRow), DbHeaders[0]);

    public override Type GetRowType() => typeof(TRow);

    public override void Load()
    {
        m_Datas.Clear();
        _missingIds.Clear();
        foreach (var row in ParseConfig<TRow>() ?? [])
            AddRow(row);
    }

    /// <summary>Returns all records with the given key, or null if there are none.</summary>
    public List<TRow>? GetList(int id)
    {
        if (m_Datas.TryGetValue(id, out var rows))
            return rows;
        return IsStepsQueryMode() ? QueryRows(id) : null;
    }

    public override void Dispose() => m_Datas.Clear();

    /// <summary>Adds a record to the table. Override this method to maintain additional indexes.</summary>
    protected virtual void AddRow(TRow row)
    {
        int key = _keyField.GetValue(row);
        if (!m_Datas.TryGetValue(key, out var rows))
            m_Datas.Add(key, rows = []);
        rows.Add(row);
    }

    private List<TRow>? QueryRows(int id)
    {
        if (_missingIds.Contains(id))
            return null;
        if (QuerySqliteList<TRow>(CreateRowQuery(id), out var found))
            foreach (var row in found!)
                AddRow(row);
        else
            _missingIds.Add(id);
        return m_Datas.GetValueOrDefault(id);
    }
}
