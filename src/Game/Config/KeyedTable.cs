using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>A table with one record per integer key. By default, the key is the <c>id</c> field.</summary>
public abstract class KeyedTable<TRow> : ConfigContainer where TRow : class, new()
{
    protected readonly Dictionary<int, TRow> m_Datas = [];
    private readonly HashSet<int> _missingIds = [];
    private readonly IntFieldReader _keyField;

    protected KeyedTable() => _keyField = new IntFieldReader(typeof(TRow), DbHeaders[0]);

    /// <summary>The message that is logged for a duplicate key. {0} is the record class and {1} is the key.</summary>
    protected virtual string DuplicateIdMessageFormat => "id repeated in {0} id:{1}: ";

    /// <summary>Whether ids without a row are cached, so that the database is not queried for them again.</summary>
    protected virtual bool ShouldCacheMissingIds => false;

    public override string[] UniqueColumns => [DbHeaders[0]];

    public override Type GetRowType() => typeof(TRow);

    public override void Load()
    {
        _missingIds.Clear();
        foreach (var row in ParseConfig<TRow>() ?? [])
        {
            if (m_Datas.ContainsKey(_keyField.GetValue(row)))
                GameLog.LogErrorFormat(DuplicateIdMessageFormat, typeof(TRow).Name, _keyField.GetValue(row));
            AddRow(row);
        }
    }

    public TRow? GetData(int id)
    {
        if (m_Datas.TryGetValue(id, out var row))
            return row;
        return IsStepsQueryMode() ? QueryRow(id) : null;
    }

    public Dictionary<int, TRow> GetDatas() => m_Datas;

    public override void Dispose() => m_Datas.Clear();

    /// <summary>Adds a record to the table. Override this method to maintain additional indexes.</summary>
    protected virtual void AddRow(TRow row) => m_Datas[_keyField.GetValue(row)] = row;

    private TRow? QueryRow(int id)
    {
        if (_missingIds.Contains(id))
            return null;
        if (QuerySqliteRow<TRow>(CreateRowQuery(id), out var row) && row != null)
            AddRow(row);
        else if (ShouldCacheMissingIds)
            _missingIds.Add(id);
        return row;
    }
}
