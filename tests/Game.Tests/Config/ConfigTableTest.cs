namespace Frameward.Game.Tests.Config;

/// <summary>Tables that are loaded from the JSON that the test writes, and from nothing else.</summary>
public abstract class ConfigTableTest : IDisposable
{
    private readonly MemorySource _files = new();

    protected ConfigTableTest()
    {
        MainLoop.Reset();
        Assets.AddSource(_files);
        DataManager.IsUseDbLoad = false;
    }

    /// <summary>All rows of a table, read as the current load mode reads them.</summary>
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
