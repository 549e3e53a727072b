namespace Frameward.Engine;

/// <summary>A scene file with objects and their components. It can be loaded as a scene or instantiated as a part of a scene, such as a room.</summary>
[Scripted]
public sealed class SceneFile : Prefab
{
    /// <summary>An object as defined in the file. The setup actions add components and nested prefabs to each created object.</summary>
    private sealed class ObjectDefinition
    {
        public string Name = "", Use = "", Tag = "", Effect = "", Clip = "";
        public Vec3 Position, Rotation, Scale = Vec3.One, Step;
        public int Layer = -1, Count = 1;

        /// <summary>The number of objects that are created from this definition, excluding nested prefabs.</summary>
        public long Size;
        public bool Off, Keep, IsStatic;

        public JsonFields[] Added = [];
        public readonly List<Action<SceneObject>> Setups = [];
        public List<ObjectDefinition> Children = [];

        /// <param name="layers">Receives the objects whose definition sets a layer, parents first.</param>
        public void Build(SceneObject parent, List<(SceneObject, int)> layers)
        {
            for (int i = 0; i < Count; i++)
            {
                SceneObject o = (Use != "" ? NestedPrefabs.Instantiate(Use, parent) : null) ?? new SceneObject(Name, parent);
                if (Name != "")
                    o.Name = Name;
                (o.Position, o.EulerAngles, o.Scale) = (Position + Step * i, Rotation, Scale);
                (o.KeepOnSceneChange, o.IsStatic) = (Keep, IsStatic);
                if (Tag != "")
                    o.Tag = Tag;
                if (Layer >= 0)
                    layers.Add((o, Layer));
                foreach (ObjectDefinition child in Children)
                    child.Build(o, layers);
                foreach (Action<SceneObject> fit in Setups)
                    fit(o);
                o.Active = !Off;
            }
        }
    }

    private static readonly Dictionary<string, Type> _componentTypes = [];

    private readonly List<ObjectDefinition> _definitions;
    private readonly SceneEnvironment? _environment;
    private readonly string _backdrop;

    private SceneFile(List<ObjectDefinition> plans, SceneEnvironment? look, string backdrop) =>
        (_definitions, _environment, _backdrop) = (plans, look, backdrop);

    /// <summary>The floor that the scene defines, or null.</summary>
    public Floor? Floor => _environment?.Floor;

    /// <summary>All objects that the file defines, parents first.</summary>
    internal IEnumerable<SceneFileObject> Objects => _definitions.SelectMany(plan => ObjectsIn(plan, ""));

    /// <summary>Registers a game component, so that scene files can add it with {"type": NAME} and its settings.</summary>
    public static void RegisterComponent<T>() where T : Component => _componentTypes[typeof(T).Name] = typeof(T);

    internal static SceneFile Read(string path, byte[] data)
    {
        JsonFields file = JsonFields.Parse(path, data);
        bool hasLook = file.Contains("sky") || file.Contains("sun") || file.Contains("fog") || file.Contains("floor") || file.Contains("backdrop");
        SceneEnvironment? look = hasLook ? SceneEnvironment.Read(file) : null;
        var scene = new SceneFile([.. file.GetObjects("objects").Select(ReadDefinition)], look, file.GetAssetPath<Backdrop>("backdrop"));
        file.WarnAboutUnreadKeys();
        return scene;
    }

    protected override SceneObject Build(SceneObject? parent)
    {
        var top = new SceneObject(Name, parent);
        if (_environment != null)
        {
            if (_backdrop != "")
                _environment.Backdrop = Assets.LoadReference<Backdrop>(_backdrop);
            top.Add<SceneEnvironmentSource>().Environment = _environment;
        }
        var layers = new List<(SceneObject, int)>();
        foreach (ObjectDefinition plan in _definitions)
            plan.Build(top, layers);
        foreach ((SceneObject o, int layer) in layers)
            o.SetLayer(layer, includeChildren: true);
        return top;
    }

    private static IEnumerable<SceneFileObject> ObjectsIn(ObjectDefinition plan, string above)
    {
        string path = above + plan.Name;
        return plan.Children.SelectMany(child => ObjectsIn(child, path + "/"))
            .Prepend(new SceneFileObject(path, plan.Use, plan.Clip, plan.Added));
    }

    private static ObjectDefinition ReadDefinition(JsonFields data)
    {
        var plan = new ObjectDefinition
        {
            Name = data.GetString("name"),
            Use = data.GetAssetPath<Prefab>("use"),
            Tag = data.GetString("tag"),
            Position = Vec(data, "at", Vec3.Zero),
            Rotation = Vec(data, "turn", Vec3.Zero),
            Scale = Vec(data, "scale", Vec3.One),
            Off = data.GetBool("off"),
            Keep = data.GetBool("keep"),
            IsStatic = data.GetBool("still"),
            Layer = data.Contains("layer") ? Layers.GetIndex(data.GetString("layer")) : -1,
            Effect = data.GetAssetPath<Prefab>("effect"),
            Clip = data.GetAssetPath<AnimationClip>("clip"),
            Added = [.. data.GetObjects("add")],
        };
        ReadRepeat(data, plan);
        ReadComponents(data, plan);
        plan.Children = [.. data.GetObjects("children").Select(ReadDefinition)];
        plan.Size = plan.Count * (1 + plan.Children.Sum(c => c.Size));
        if (plan.Size > NestedPrefabs.MaxObjects)
            throw data.CreateError("repeat", $"it makes more than {NestedPrefabs.MaxObjects} objects");
        data.WarnAboutUnreadKeys();
        return plan;
    }

    private static void ReadRepeat(JsonFields data, ObjectDefinition plan)
    {
        if (data.GetTuple("repeat", "count", "step") is not { } repeat)
            return;
        plan.Count = repeat.GetInt("count");
        plan.Step = Vec(repeat, "step", Vec3.Zero);
        if (plan.Count < 1)
            throw repeat.CreateError("count", "a number of at least 1 is expected");
    }

    private static void ReadComponents(JsonFields data, ObjectDefinition plan)
    {
        if (data.Contains("parts"))
        {
            var model = new Model { Joints = ModelReader.CreateRootJoint(), Shapes = ModelReader.ReadParts(data), Path = plan.Name };
            plan.Setups.Add(o => o.GetOrAdd<ModelInstance>().Model = model);
        }
        if (data.GetTuple("light", "color", "reach") is { } light)
        {
            (Color color, float reach) = (light.GetColor("color", Color.White), light.GetFloat("reach"));
            plan.Setups.Add(o =>
            {
                var lamp = o.Add<PointLight>();
                (lamp.Color, lamp.Range) = (color, reach);
            });
        }
        if (plan.Effect != "")
            plan.Setups.Add(o => NestedPrefabs.Instantiate(plan.Effect, o));
        if (data.GetAssetPath<Prefab>("ui") is { Length: > 0 } layout)
            plan.Setups.Add(o => NestedPrefabs.Instantiate(layout, o));
        if (plan.Clip != "")
        {
            plan.Setups.Add(o =>
            {
                var player = o.Add<AnimationPlayer>();
                player.Clip = Assets.LoadReference<AnimationClip>(plan.Clip);
                player.PlayOnStart = true;
            });
        }
        if (data.GetAssetPath<Sound>("sound") is { Length: > 0 } sound)
        {
            plan.Setups.Add(o =>
            {
                var source = o.Add<AudioSource>();
                source.Sound = Assets.LoadReference<Sound>(sound);
                (source.Loop, source.PlayOnStart, source.Spatialization, source.MinDistance, source.MaxDistance) = (true, true, 1, 3, 15);
            });
        }
        if (data.GetFloats("canvas", 2) is { } canvas)
        {
            if (canvas[0] <= 0 || canvas[1] <= 0)
                throw data.CreateError("canvas", "a width and a height are expected");
            plan.Setups.Add(o =>
            {
                var added = o.Add<Canvas>();
                added.ReferenceSize = new Vec2(canvas[0], canvas[1]);
                added.MatchHeight = canvas.Length > 2 ? canvas[2] : 1;
            });
        }
        if (data.GetObject("camera") is { } camera)
            plan.Setups.Add(ReadCamera(camera));
        foreach (JsonFields component in plan.Added)
            plan.Setups.Add(ReadComponent(component));
    }

    private static Action<SceneObject> ReadCamera(JsonFields data)
    {
        float fov = data.GetFloat("fov", 28), flat = data.GetFloat("flat"), near = data.GetFloat("near", 0.3f), far = data.GetFloat("far", 100);
        int order = data.GetInt("order");
        uint sees = data.Contains("sees") ? Layers.GetMask(data.GetStrings("sees")) : uint.MaxValue;
        data.WarnAboutUnreadKeys();
        return o =>
        {
            var camera = o.Add<Camera>();
            (camera.FieldOfView, camera.OrthographicSize, camera.Near, camera.Far, camera.SortOrder, camera.CullingMask) = (fov, flat, near, far, order, sees);
        };
    }

    /// <summary>Returns an action that adds a game component and reads its settings.</summary>
    internal static Action<SceneObject> ReadComponent(JsonFields data)
    {
        string name = data.GetString("type");
        return o =>
        {
            // Look up the type only when the object is created, because tools that check files do not register game components.
            if (!_componentTypes.TryGetValue(name, out Type? type))
            {
                Log.Error(data.CreateError("type", $"there is no component \"{name}\"").Message);
                return;
            }
            Component added = o.Add(type);
            try
            {
                added.Read(data.Data);
            }
            catch (Exception e)
            {
                Log.Error(data.CreateError(name, e.Message).Message);
            }
        };
    }

    private static Vec3 Vec(JsonFields data, string key, Vec3 missing) =>
        data.GetFloats(key) is not { } v ? missing
        : v.Length == 3 ? new Vec3(v[0], v[1], v[2])
        : v.Length == 1 ? Vec3.One * v[0]
        : throw data.CreateError(key, "three numbers are expected");
}
