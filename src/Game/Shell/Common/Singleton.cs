namespace Frameward.Game.Shell.Common;

/// <summary>Base class for singletons that are created on first use. Subclasses can clear the instance in a Dispose method.</summary>
public class Singleton<T> where T : class, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance ??= new T();
}
