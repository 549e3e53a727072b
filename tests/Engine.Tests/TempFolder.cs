namespace Frameward.Engine.Tests;

/// <summary>A folder that lives as long as its test.</summary>
public sealed class TempFolder : IDisposable
{
    public string Root { get; } = Directory.CreateTempSubdirectory("frameward-").FullName.Replace('\\', '/');

    public string this[string name] => $"{Root}/{name}";

    public void Dispose() => Directory.Delete(Root, recursive: true);
}
