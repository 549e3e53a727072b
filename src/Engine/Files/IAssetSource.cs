namespace Frameward.Engine;

/// <summary>Provides files by name. Names are case-sensitive and use "/" as the path separator.</summary>
public interface IAssetSource
{
    /// <summary>Returns the content of a file, or null if it does not exist.</summary>
    byte[]? Read(string name);
}

/// <summary>Provides files from memory, for tests and benchmarks.</summary>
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
