namespace Frameward.Game.Shell.Common;

/// <summary>
/// The one instance of a component, made on first use. It sits on the application object and so outlives scene changes;
/// as long as there is none, on an object of its own that does not.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance.Exists() ? m_Instance : m_Instance = GetHostObject().Add<T>();

    /// <summary>Ends it at once; the next use makes a new one.</summary>
    public virtual void Dispose() => DestroyNow();

    protected override void OnDestroy()
    {
        if (m_Instance == this)
            m_Instance = null;
    }

    private static SceneObject GetHostObject() => ApplicationHost.Instance?.Object ?? new SceneObject(typeof(T).FullName!);
}
