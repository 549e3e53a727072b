namespace Frameward.Game.Shell.Common;

/// <summary>Something that the battle ends by hand.</summary>
public interface IDispose
{
    void Dispose() { }
}
