namespace Frameward.Engine;

/// <summary>An object of the scene together with its place: it has a parent, children and components.</summary>
[Scripted]
public sealed partial class SceneObject
{
    private const int MaxAlive = 2 * NestedPrefabs.MaxObjects;

    private static int _lastId, _aliveCount;

    private readonly List<Component> _components = [];
    private readonly List<SceneObject> _children = [];
    private bool _active = true, _isDestroying, _isDestroyQueued;
    private string _tag = "";

    /// <summary>A new object below a parent; without one, or when it is gone, at the root of the scene.</summary>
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

    /// <summary>From 1 up, never used twice in a run of the program.</summary>
    public int Id { get; }

    public string Name { get; set; }

    /// <summary>A mark by which <see cref="World.FindByTag"/> finds it, such as "MainCamera".</summary>
    public string Tag
    {
        get => _tag;
        set
        {
            _tag = value;
            World.UpdateTag(this);
        }
    }

    /// <summary>False once it is destroyed.</summary>
    public bool IsAlive { get; private set; }

    /// <summary>Alive, and not about to go at the end of the frame, alone or with a parent.</summary>
    public bool SurvivesFrame => IsAlive && !_isDestroyQueued && (Parent?.SurvivesFrame ?? true);

    /// <summary>Its own switch.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            _active = value;
            RefreshActive();
        }
    }

    /// <summary>Switched on together with all that it lies in.</summary>
    public bool ActiveInScene { get; private set; }

    public int Layer { get; set; }

    /// <summary>A root object that outlives the change to another scene, with everything below it.</summary>
    public bool KeepOnSceneChange { get; set; }

    /// <summary>A hint to viewers: it never moves.</summary>
    public bool IsStatic { get; set; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => _children;

    private List<SceneObject> Siblings => Parent?._children ?? World.RootList;

    /// <summary>It is being built whole, so its components hear nothing yet.</summary>
    private bool IsUnderConstruction { get; set; }

    public void SetLayer(int layer, bool includeChildren)
    {
        Layer = layer;
        if (!includeChildren)
            return;
        foreach (SceneObject child in _children)
            child.SetLayer(layer, true);
    }

    /// <summary>Moves it below another object, or to the root.</summary>
    /// <param name="parent">The new parent; null for the root.</param>
    /// <param name="keepWorldTransform">Stay where it is in the world. Else it keeps its local numbers.</param>
    /// <param name="index">Its place among the children; -1 for the last.</param>
    public void SetParent(SceneObject? parent, bool keepWorldTransform = false, int index = -1)
    {
        if (!parent.Exists())
            parent = null;
        for (SceneObject? above = parent; above != null; above = above.Parent)
        {
            if (above == this)
            {
                Log.Error($"\"{Name}\" cannot lie within itself.");
                return;
            }
        }
        if (!IsAlive || _isDestroying)
            return;
        (Vec3 worldAt, Quat worldTurn, Vec3 worldScale) = keepWorldTransform ? (WorldPosition, WorldRotation, WorldScale) : default;
        Siblings.Remove(this);
        Parent = parent;
        List<SceneObject> siblings = Siblings;
        siblings.Insert(index < 0 || index > siblings.Count ? siblings.Count : index, this);
        MarkTransformDirty();
        if (keepWorldTransform)
        {
            WorldPosition = worldAt;
            WorldRotation = worldTurn;
            Scale = parent == null ? worldScale : Divide(worldScale, parent.WorldScale);
        }
        RefreshActive();
    }

    /// <summary>Adds a component. It has heard <c>OnCreate</c> and <c>OnEnable</c> when this returns.</summary>
    public T Add<T>() where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type, nonPublic: true)!;
        component.Attach(this);
        if (!IsAlive)
        {
            Log.Warn($"\"{Name}\" is gone; its new {type.Name} does nothing.");
            component.FinishDestroy();
            return component;
        }
        _components.Add(component);
        if (!IsUnderConstruction)
            component.Initialize();
        return component;
    }

    /// <summary>The first component that is a T, which may be a base class or an interface.</summary>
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

    /// <summary>Fills a list with all components that are a T, parents before children.</summary>
    public void GetAll<T>(List<T> into, bool includeChildren = false, bool includeInactive = false) where T : class
    {
        into.Clear();
        Collect(into, includeChildren, includeInactive);
    }

    public Component[] GetAll(Type type, bool includeChildren = false, bool includeInactive = false)
    {
        var all = new List<Component>();
        Collect(all, includeChildren, includeInactive);
        return [.. all.Where(type.IsInstanceOfType)];
    }

    /// <summary>The object at a path of names below this one, such as "img_bg/btn_agree"; inactive ones count too.</summary>
    public SceneObject? Find(string path) => Find(_children, path, includeInactive: true);

    /// <summary>A copy of it with all that lies below. Components take over their settings, not their handlers.</summary>
    /// <exception cref="InvalidOperationException">There are so many objects that somebody is copying without end.</exception>
    public SceneObject Clone(SceneObject? parent = null)
    {
        if (_aliveCount >= MaxAlive)
            throw new InvalidOperationException($"{Name} is not copied: there are {MaxAlive} objects already");
        using (new ConstructionScope())
        {
            // It moves there afterwards: the parent may lie within this object.
            SceneObject copy = CopyTo(null);
            copy.SetParent(parent);
            return copy;
        }
    }

    /// <summary>Destroys it and all that lies below at the end of the frame.</summary>
    public void Destroy()
    {
        _isDestroyQueued = true;
        World.QueueDestroy(this);
    }

    /// <summary>Destroys it and all that lies below at once.</summary>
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

    internal static SceneObject? Find(List<SceneObject> among, ReadOnlySpan<char> path, bool includeInactive)
    {
        int slash = path.IndexOf('/');
        ReadOnlySpan<char> name = slash < 0 ? path : path[..slash];
        foreach (SceneObject child in among)
        {
            if (!name.SequenceEqual(child.Name) || !(includeInactive || child.ActiveInScene))
                continue;
            SceneObject? found = slash < 0 ? child : Find(child._children, path[(slash + 1)..], includeInactive);
            if (found != null)
                return found;
        }
        return null;
    }

    internal void Collect<T>(List<T> into, bool includeChildren, bool includeInactive) where T : class
    {
        if (!includeInactive && !ActiveInScene)
            return;
        foreach (Component component in _components)
        {
            if (component is T wanted)
                into.Add(wanted);
        }
        if (!includeChildren)
            return;
        foreach (SceneObject child in _children)
            child.Collect(into, true, includeInactive);
    }

    internal void Remove(Component component) => _components.Remove(component);

    /// <summary>It has been built whole: its components begin to live.</summary>
    internal void Initialize()
    {
        IsUnderConstruction = false;
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.Initialize();
    }

    private SceneObject CopyTo(SceneObject? parent)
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
            child.CopyTo(copy);
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
        {
            Component twin = copy.Add(component.GetType());
            twin.Enabled = component.Enabled;
            twin.CopyFrom(component);
        }
        return copy;
    }

    private void RefreshActive()
    {
        bool now = IsAlive && _active && Parent is not { ActiveInScene: false };
        if (now == ActiveInScene)
            return;
        ActiveInScene = now;
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.UpdateEnabledInScene();
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_children))
            child.RefreshActive();
    }

    /// <summary>The last events: its components, then its children. All stay usable until <see cref="FinishDestroy"/>.</summary>
    private void BeginDestroy()
    {
        _isDestroying = true;
        foreach (Component component in new SnapshotEnumerator<Component>(_components))
            component.BeginDestroy();
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_children))
        {
            // The last events of one child may have taken another one elsewhere.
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
        World.RemoveTag(this);
    }
}
