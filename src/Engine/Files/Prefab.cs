namespace Frameward.Engine;

/// <summary>A file from which objects are made: a model, an effect, an interface or a scene.</summary>
[Scripted]
public abstract class Prefab : Asset
{
    /// <summary>Its objects are being made right now.</summary>
    internal bool IsInstantiating { get; private set; }

    /// <summary>The log has told that it cannot stand where a file wants it.</summary>
    internal bool IsNestingErrorLogged { get; set; }

    /// <summary>A new instance. Its components begin to live when all of it stands.</summary>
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

    /// <summary>Makes the objects, one at the top.</summary>
    protected abstract SceneObject Build(SceneObject? parent);
}
