namespace Frameward.Game.Shell.Common;

/// <summary>A widget that keeps callbacks of scripts, which must not outlive their view.</summary>
public interface ICallbackHolder
{
    void Clear();
}
