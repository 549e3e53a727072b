namespace Frameward.Game.Shell.Common;

/// <summary>The one instance of a plain class, made on first use. A class that can be disposed clears it there.</summary>
public class Singleton<T> where T : class, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance ??= new T();
}
