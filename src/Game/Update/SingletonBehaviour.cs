namespace Frameward.Game.Update;

/// <summary>A component that has only one instance, which persists across scene changes.</summary>
public class SingletonBehaviour<T> : Component where T : SingletonBehaviour<T>, new()
{
    private static T? instance;

    public static T Instance => instance.Exists() ? instance : instance = World.FindComponent<T>() ?? new SceneObject(typeof(T).Name).Add<T>();

    /// <summary>Destroys the instance. The next access creates a new one.</summary>
    public static new void Destroy()
    {
        if (instance.Exists())
            instance.DestroyNow();
        instance = null;
    }

    protected override void OnCreate()
    {
        if (instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        instance = (T)this;
        SceneObject.KeepOnSceneChange = true;
    }
}
