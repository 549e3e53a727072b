namespace Frameward.Game.Shell.Common;

/// <summary>An object that must be cleaned up by an explicit call.</summary>
public interface IDispose
{
    void Dispose() { }
}
