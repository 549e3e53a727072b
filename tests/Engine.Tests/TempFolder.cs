namespace Frameward.Engine.Tests;

/// <summary>A temporary folder that is deleted at the end of the test.</summary>
public sealed class TempFolder : IDisposable
{
    public string Root { get; } = Directory.CreateTempSubdirectory("frameward-").FullName.Replace('\\', '/');

    public string this[string name] => $"{Root}/{name}";

    public void Dispose() => Directory.Delete(Root, recursive: true);
}
