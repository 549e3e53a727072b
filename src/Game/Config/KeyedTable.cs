using Frameward.Game.Config.Database;

namespace Frameward.Game.Config;

/// <summary>A table of records by one number, by default their <c>id</c>.</summary>
public abstract class KeyedTable<TRow> : ConfigContainer where TRow : class, new()
{
    protected readonly Dictionary<int, TRow> m_Datas = [];
    private readonly HashSet<int> _misses = [];
    private readonly NumberField _key;

    protected KeyedTable() => _key = new NumberField(typeof(TRow), DbHeaders[0]);

    /// <summary>What is logged when a key comes twice: {0} is the record class, {1} the key. The later record wins.</summary>
    protected virtual string RepeatedMessage => "id repeated in {0} id:{1}: ";

    /// <summary>Whether a row that the database lacks is asked for only once until the next load.</summary>
    protected virtual bool RemembersMisses => false;

    public override bool HasUniqueKeys => true;

    public override Type GetRowType() => typeof(TRow);

    public override void Load()
    {
        _misses.Clear();
        foreach (var row in ParseConfig<TRow>() ?? [])
        {
            if (m_Datas.ContainsKey(_key.Of(row)))
                GameLog.LogErrorFormat(RepeatedMessage, typeof(TRow).Name, _key.Of(row));
            Keep(row);
        }
    }

    public TRow? GetData(int id)
    {
        if (m_Datas.TryGetValue(id, out var row))
            return row;
        return IsStepsQueryMode() ? Fetch(id) : null;
    }

    public Dictionary<int, TRow> GetDatas() => m_Datas;

    public override void Dispose() => m_Datas.Clear();

    /// <summary>Takes in a record that was just read, at load or on its first lookup. Tables with further indexes fill them here.</summary>
    protected virtual void Keep(TRow row) => m_Datas[_key.Of(row)] = row;

    private TRow? Fetch(int id)
    {
        if (_misses.Contains(id))
            return null;
        if (QuerySqliteRow<TRow>(RowQuery(id), out var row) && row != null)
            Keep(row);
        else if (RemembersMisses)
            _misses.Add(id);
        return row;
    }
}
