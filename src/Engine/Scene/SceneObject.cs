namespace Frameward.Engine;

/// <summary>An object in the scene, with a transform, a parent, children and components.</summary>
[ScriptAccessible]
public sealed partial class SceneObject
{
    private const int MaxObjectCount = 2 * NestedPrefabs.MaxObjectsPerFile;

    private static int _lastId, _aliveCount;

    private readonly List<Component> _components = [];
    private readonly List<SceneObject> _children = [];
    private bool _active = true, _isDestroying, _isDestroyQueued;
    private string _tag = "";

    /// <summary>Creates an object. If the parent is null or destroyed, the object becomes a root object.</summary>
    public SceneObject(string name, SceneObject? parent = null)
    {
        Id = ++_lastId;
        Name = name;
        IsAlive = true;
        _aliveCount++;
        Parent = parent.Exists() ? parent : null;
        Siblings.Add(this);
        ActiveInScene = Parent is not { ActiveInScene: false };
        IsUnderConstruction = ConstructionScope.Register(this);
    }

    /// <summary>A unique id, starting at 1. Ids are not reused while the program runs.</summary>
    public int Id { get; }

    public string Name { get; set; }

    /// <summary>A tag for finding the object, such as "MainCamera". See <see cref="World.FindByTag"/>.</summary>
    public string Tag
    {
        get => _tag;
        set
        {
            _tag = value;
            World.UpdateTagRegistration(this);
        }
    }

    /// <summary>False after the object was destroyed.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>Whether the object is alive, and neither the object nor any of its ancestors is queued for destruction.</summary>
    public bool IsValid => IsAlive && !_isDestroyQueued && (Parent?.IsValid ?? true);

    /// <summary>Whether the object itself is active. <see cref="ActiveInScene"/> also takes its parents into account.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            _active = value;
            UpdateActiveInScene();
        }
    }

    /// <summary>Whether the object and all its ancestors are active.</summary>
    public bool ActiveInScene { get; private set; }

    public int Layer { get; set; }

    /// <summary>Whether this root object and its children are kept when the scene changes.</summary>
    public bool KeepOnSceneChange { get; set; }

    /// <summary>Whether the object never moves. Static objects can be rendered more efficiently.</summary>
    public bool IsStatic { get; set; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => _children;

    private List<SceneObject> Siblings => Parent?._children ?? World.RootList;

    /// <summary>Whether the object is still being built. Its components receive no events until it is complete.</summary>
    private bool IsUnderConstruction { get; set; }

    public void SetLayer(int layer, bool includeChildren)
    {
        Layer = layer;
        if (!includeChildren)
            return;
        foreach (SceneObject child in _children)
            child.SetLayer(layer, true);
    }

    /// <summary>Changes the parent of the object.</summary>
    /// <param name="parent">The new parent, or null for a root object.</param>
    /// <param name="keepWorldTransform">Whether to keep the object's world transform instead of its local transform.</param>
    /// <param name="index">The index among the parent's children, or -1 for the last position.</param>
    public void SetParent(SceneObject? parent, bool keepWorldTransform = false, int index = -1)
    {
        if (!parent.Exists())
            parent = null;
        for (SceneObject? above = parent; above != null; above = above.Parent)
        {
            if (above == this)
            {
                Log.Error($"\"{Name}\" cannot be moved below itself or one of its children.");
                return;
            }
        }
        if (!IsAlive || _isDestroying)
            return;
        (Vec3 worldPosition, Quat worldRotation, Vec3 worldScale) = keepWorldTransform ? (WorldPosition, WorldRotation, WorldScale) : default;
        Siblings.Remove(this);
        Parent = parent;
        List<SceneObject> siblings = Siblings;
        siblings.Insert(index < 0 || index > siblings.Count ? siblings.Count : index, this);
        MarkTransformDirty();
        if (keepWorldTransform)
        {
            WorldPosition = worldPosition;
            WorldRotation = worldRotation;
            Scale = parent == null ? worldScale : Divide(worldScale, parent.WorldScale);
        }
        UpdateActiveInScene();
    }

    /// <summary>Adds a component and initializes it. If the object is still under construction, the component is initialized later.</summary>
    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type, nonPublic: true)!;
        component.Attach(this);
        if (!IsAlive)
        {
            Log.Warn($"\"{Name}\" was destroyed, so the new {type.Name} has no effect.");
            component.FinishDestroy();
            return component;
        }
        _components.Add(component);
        if (!IsUnderConstruction)
            component.Initialize();
        return component;
    }

    /// <summary>Returns the first component of type T, which can also be a base class or an interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (Component component in _components)
        {
            if (component is T wanted)
                return wanted;
        }
        return null;
    }

    public Component? Get(Type type) => _components.Find(type.IsInstanceOfType);

    public T GetOrAdd<T>() where T : Component => Get<T>() ?? Add<T>();

    public Component GetOrAdd(Type type) => Get(type) ?? Add(type);

    /// <summary>Fills a list with all components of type T. Components of parents come before those of their children.</summary>
    public void GetAll<T>(List<T> results, bool includeChildren = false, bool includeInactive = false) where T : class
    {
        results.Clear();
        CollectComponents(results, includeChildren, includeInactive);
    }

    public Component[] GetAll(Type type, bool includeChildren = false, bool includeInactive = false)
    {
        var all = new List<Component>();
        CollectComponents(all, includeChildren, includeInactive);
        return [.. all.Where(type.IsInstanceOfType)];
    }

    /// <summary>Finds a descendant by its path, such as "img_bg/btn_agree". Inactive objects are included.</summary>
    public SceneObject? Find(string path) => Find(_children, path, includeInactive: true);

    /// <summary>Copies the object with its children and components. Event handlers are not copied.</summary>
    /// <exception cref="InvalidOperationException">The maximum number of objects has been reached, probably because of an endless loop.</exception>
    public SceneObject Clone(SceneObject? parent = null)
    {
        if (_aliveCount >= MaxObjectCount)
            throw new InvalidOperationException($"{Name} cannot be copied, because there are already {MaxObjectCount} objects. Check for an endless loop");
        using (new ConstructionScope())
        {
            // Set the parent last. Otherwise, copying an object into itself would cause an infinite recursion.
            SceneObject copy = CreateCopy(null);
            copy.SetParent(parent);
            return copy;
        }
    }

    /// <summary>Destroys the object and its children at the end of the frame.</summary>
    public void Destroy()
    {
        _isDestroyQueued = true;
        World.QueueDestroy(this);
    }

    /// <summary>Destroys the object and its children immediately.</summary>
    public void DestroyNow()
    {
        if (!IsAlive || _isDestroying)
            return;
        BeginDestroy();
        Siblings.Remove(this);
        FinishDestroy();
    }

    public override int GetHashCode() => Id;

    public override string ToString() => Name;

    internal static SceneObject? Find(List<SceneObject> candidates, ReadOnlySpan<char> path, bool includeInactive)
    {
        int slash = path.IndexOf('/');
        ReadOnlySpan<char> name = slash < 0 ? path : path[..slash];
        foreach (SceneObject child in candidates)
        {
            if (!name.SequenceEqual(child.Name) || !(includeInactive || child.ActiveInScene))
                continue;
            SceneObject? found = slash < 0 ? child : Find(child._children, path[(slash + 1)..], includeInactive);
            if (found != null)
                return found;
        }
        return null;
    }

    internal void CollectComponents<T>(List<T> results, bool includeChildren, bool includeInactive) where T : class
    {
        if (!includeInactive && !ActiveInScene)
            return;
        foreach (Component component in _components)
        {
            if (component is T wanted)
                results.Add(wanted);
        }
        if (!includeChildren)
            return;
        foreach (SceneObject child in _children)
            child.CollectComponents(results, true, includeInactive);
    }

    internal void Remove(Component component) => _components.Remove(component);

    /// <summary>Initializes the components. Called once the object and its children are fully constructed.</summary>
    internal void Initialize()
    {
        IsUnderConstruction = false;
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.Initialize();
    }

    private SceneObject CreateCopy(SceneObject? parent)
    {
        var copy = new SceneObject(Name, parent)
        {
            Active = _active,
            Layer = Layer,
            IsStatic = IsStatic,
            KeepOnSceneChange = KeepOnSceneChange,
            Position = Position,
            Rotation = Rotation,
            Scale = Scale,
        };
        if (_tag != "")
            copy.Tag = _tag;
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_children))
            child.CreateCopy(copy);
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
        {
            Component clone = copy.Add(component.GetType());
            clone.Enabled = component.Enabled;
            clone.CopyFrom(component);
        }
        return copy;
    }

    private void UpdateActiveInScene()
    {
        bool isActive = IsAlive && _active && Parent is not { ActiveInScene: false };
        if (isActive == ActiveInScene)
            return;
        ActiveInScene = isActive;
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.UpdateEnabledInScene();
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_children))
            child.UpdateActiveInScene();
    }

    /// <summary>
    /// Calls <c>OnDisable</c> and <c>OnDestroy</c> on the components of this object, and then on those of its children. The objects remain usable until
    /// <see cref="FinishDestroy"/> is called.
    /// </summary>
    private void BeginDestroy()
    {
        _isDestroying = true;
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.BeginDestroy();
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_children))
        {
            // An event handler of a sibling may have destroyed this child or moved it to another parent.
            if (!child._isDestroying && child.Parent == this)
                child.BeginDestroy();
        }
    }

    private void FinishDestroy()
    {
        if (!_isDestroying)
            BeginDestroy();
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.FinishDestroy();
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_children))
            child.FinishDestroy();
        if (IsAlive)
            _aliveCount--;
        IsAlive = ActiveInScene = false;
        World.RemoveFromTaggedObjects(this);
    }
}
