namespace Frameward.Engine;

/// <summary>An asset that can be instantiated in a scene, such as a model or a UI layout.</summary>
[ScriptAccessible]
public abstract class Prefab : Asset
{
    /// <summary>Whether the prefab is being instantiated. Used to detect prefabs that contain themselves.</summary>
    internal bool IsInstantiating { get; private set; }

    /// <summary>Whether a nesting error has already been logged for this prefab. Prevents duplicate log messages.</summary>
    internal bool IsNestingErrorLogged { get; set; }

    /// <summary>Creates an instance of the prefab. Components are initialized after all objects have been created.</summary>
    public SceneObject Instantiate(SceneObject? parent = null)
    {
        using (new ConstructionScope())
        {
            IsInstantiating = true;
            try
            {
                return Build(parent);
            }
            finally
            {
                IsInstantiating = false;
            }
        }
    }

    /// <summary>Instantiates the prefab's objects and returns the root object.</summary>
    protected abstract SceneObject Build(SceneObject? parent);
}
