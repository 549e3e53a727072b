namespace Frameward.Game.Shell.Common;

/// <summary>Base class for singletons that are created on first use. To release the instance, subclasses set <see cref="m_Instance"/> to null.</summary>
public class Singleton<T> where T : class, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance ??= new T();
}
