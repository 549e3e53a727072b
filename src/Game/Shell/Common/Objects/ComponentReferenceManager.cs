using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Shell.Common;

/// <summary>Finds memory leaks. Reports components that are destroyed but still referenced.</summary>
public class ComponentReferenceManager
{
    private readonly Dictionary<string, WeakReference<Component>> _refs = [];
    private int _count;

    public static ComponentReferenceManager Instance { get; } = new();

    public void AddRef(Component c)
    {
        string description = $"Index:<color=red>{_count}</color> ComponentType:<color=red>{c.GetType().FullName}</color>"
            + $" GameObject:<color=red>{GetGameObjectPath(c)}</color>";
        _refs[description] = new WeakReference<Component>(c);
        _count++;
    }

    /// <summary>Returns the path of the component's object in the scene, such as "/Root/Child".</summary>
    public string GetGameObjectPath(Component c)
    {
        string path = "";
        for (SceneObject? ancestor = c.SceneObject; ancestor != null; ancestor = ancestor.Parent)
            path = $"/{ancestor.Name}{path}";
        return path;
    }

    public void PrintLog()
    {
        GameLuaBridge.CollectAllGC();
        GameLog.LogWarning("Invalid Reference:");
        foreach (var (description, reference) in _refs)
        {
            if (!reference.TryGetTarget(out Component? target))
                continue;
            if (!target.IsAlive)
                GameLog.LogWarning($"Component is null {description}");
            else if (!target.SceneObject.Exists())
                GameLog.LogWarning($"Component attached game object is null {description}");
        }
    }
}
