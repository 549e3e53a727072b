namespace Frameward.Game.Shell.Common;

/// <summary>
/// A singleton component that is created on first use and added to the application object. Without an application object, the component is destroyed when the
/// scene changes.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance.Exists() ? m_Instance : m_Instance = GetOrCreateHostObject().Add<T>();

    /// <summary>Destroys the instance immediately. The next access creates a new one.</summary>
    public virtual void Dispose() => DestroyNow();

    protected override void OnDestroy()
    {
        if (m_Instance == this)
            m_Instance = null;
    }

    private static SceneObject GetOrCreateHostObject() => ApplicationHost.Instance?.SceneObject ?? new SceneObject(typeof(T).FullName!);
}
