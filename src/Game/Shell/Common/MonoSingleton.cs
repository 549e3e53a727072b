namespace Frameward.Game.Shell.Common;

/// <summary>The one instance of a component, made on first use on the application object, so that it outlives scene changes.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance ??= new T();

    public virtual void Dispose() => m_Instance = null;
}
