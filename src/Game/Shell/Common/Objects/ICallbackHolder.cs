namespace Frameward.Game.Shell.Common;

/// <summary>A UI component that stores script callbacks. They must be cleared when the view is destroyed.</summary>
public interface ICallbackHolder
{
    void Clear();
}
