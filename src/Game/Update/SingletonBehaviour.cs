namespace Frameward.Game.Update;

/// <summary>The one instance of a component, on an object of its own: it outlives scenes, and restarts of the application too.</summary>
public class SingletonBehaviour<T> : Component where T : SingletonBehaviour<T>, new()
{
    private static T? instance;

    public static T Instance => instance.Exists() ? instance : instance = World.FindComponent<T>() ?? new SceneObject(typeof(T).Name).Add<T>();

    /// <summary>Ends the component; the next use makes a new one.</summary>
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
            Object.Destroy();
            return;
        }
        instance = (T)this;
        Object.KeepOnSceneChange = true;
    }
}
