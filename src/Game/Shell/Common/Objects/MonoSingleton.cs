namespace Frameward.Game.Shell.Common;

/// <summary>
/// A component with a single instance that is created on first use. It is added to the application object and survives scene
/// changes. If there is no application object, it gets its own object, which does not survive them.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance.Exists() ? m_Instance : m_Instance = GetHostObject().Add<T>();

    /// <summary>Destroys the instance immediately. The next access creates a new one.</summary>
    public virtual void Dispose() => DestroyNow();

    protected override void OnDestroy()
    {
        if (m_Instance == this)
            m_Instance = null;
    }

    private static SceneObject GetHostObject() => ApplicationHost.Instance?.Object ?? new SceneObject(typeof(T).FullName!);
}
