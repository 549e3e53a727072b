namespace Frameward.Game.Shell.Common;

/// <summary>Base class for a singleton that is created on first use. A subclass with a Dispose method clears the instance there.</summary>
public class Singleton<T> where T : class, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance ??= new T();
}
