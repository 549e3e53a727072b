namespace Frameward.Game.Shell.Common;

/// <summary>An object that must be disposed explicitly.</summary>
public interface IDispose
{
    void Dispose() { }
}
