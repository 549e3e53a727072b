namespace Frameward.Game.Tests.Config;

/// <summary>The base class for tests that load tables from JSON files in memory.</summary>
public abstract class JsonTableTest : IDisposable
{
    private readonly MemorySource _files = new();

    protected JsonTableTest()
    {
        MainLoop.Reset();
        Assets.AddSource(_files);
        DataManager.IsUseDbLoad = false;
    }

    /// <summary>Returns all rows of a table, read from the database or from JSON, depending on <see cref="DataManager.IsUseDbLoad"/>.</summary>
    internal static IEnumerable<object> ReadRows(Type type)
    {
        var table = (ConfigContainer)Activator.CreateInstance(type)!;
        table.StartLoad();
        if (table.GetRowType() is not { } rowType)
            return [];
        return (IEnumerable<object>)typeof(ConfigContainer).GetMethod(nameof(ConfigContainer.ParseConfig))!.MakeGenericMethod(rowType).Invoke(table, [])!;
    }

    public void Dispose()
    {
        MainLoop.Reset();
        DataManager.IsUseDbLoad = true;
        ClientPlayer.BattleType = default;
    }

    protected void Write(string file, string json) => _files["Config/" + file] = json;

    protected T Load<T>(string json) where T : ConfigContainer, new()
    {
        Write("Json/" + typeof(T).Name, json);
        var table = new T();
        table.StartLoad();
        return table;
    }
}
