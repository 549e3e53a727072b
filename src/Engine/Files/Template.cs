namespace Frameward.Engine;

/// <summary>A file from which objects are made: a model, an effect, an interface or a scene.</summary>
public abstract class Template : Asset
{
    /// <summary>A new instance. Its components begin to live when all of it stands.</summary>
    public SceneObject Make(SceneObject? parent = null)
    {
        using (new Construction())
            return Build(parent);
    }

    /// <summary>Makes the objects, one at the top.</summary>
    protected abstract SceneObject Build(SceneObject? parent);
}
