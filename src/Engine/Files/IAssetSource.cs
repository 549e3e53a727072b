namespace Frameward.Engine;

/// <summary>A place that holds files by name, with "/" between folders. Names count only as they are spelled there.</summary>
public interface IAssetSource
{
    /// <summary>The content of a file; null when there is none of that name.</summary>
    byte[]? Read(string name);
}

/// <summary>Files that exist only in memory, for tests and benchmarks.</summary>
public sealed class MemorySource : IAssetSource
{
    private readonly Dictionary<string, byte[]> _files = [];

    public string this[string name]
    {
        set => _files[name] = System.Text.Encoding.UTF8.GetBytes(value);
    }

    public void Add(string name, byte[] data) => _files[name] = data;

    public byte[]? Read(string name) => _files.GetValueOrDefault(name);
}
