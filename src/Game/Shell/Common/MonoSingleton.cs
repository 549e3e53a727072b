namespace Frameward.Game.Shell.Common;

/// <summary>The one instance of a component, made on first use on an object of its own that outlives scene changes.</summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>, new()
{
    protected static T? m_Instance;

    public static T Instance => m_Instance.Exists() ? m_Instance : m_Instance = new SceneObject(typeof(T).Name) { KeepOnSceneChange = true }.Add<T>();

    public virtual void Dispose() => DestroyNow();

    protected override void WhenDestroyed()
    {
        if (m_Instance == this) m_Instance = null;
    }
}
