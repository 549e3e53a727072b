/*
 * Turns scene JSON into a tree of definitions once, then creates objects from that tree whenever
 * the scene is built. Read parses and checks the whole file, and ReadDefinition recurses through
 * the children and stores optional features as setup actions, which are closures over values
 * already read. Build creates a root, runs the definitions under it, then applies the layers and
 * finally lays this file's environment over nested scenes; both last steps need the finished tree.
 * Referenced assets and component types are looked up during building, so game components must be
 * registered by then, but not when the file is read.
 */
namespace Frameward.Engine;

/// <summary>A scene file. It can be loaded as a scene or instantiated as part of another scene.</summary>
[ScriptAccessible]
public sealed class SceneFile : Prefab
{
    /// <summary>An object definition from the file. Its setup actions add components and nested prefabs to each object created from it.</summary>
    private sealed class ObjectDefinition
    {
        public string Name = "", PrefabPath = "", Tag = "", EffectPath = "", ClipPath = "";
        public Vec3 Position, Rotation, Scale = Vec3.One, RepeatOffset;
        /// <summary>
        /// Layer is -1 if the file names none, because 0 counts as a layer index.
        /// </summary>
        public int Layer = -1, RepeatCount = 1;

        /// <summary>The number of objects that are created from this definition and its children, excluding nested prefabs.</summary>
        public long TotalObjectCount;
        public bool IsInactive, KeepOnSceneChange, IsStatic;

        /// <summary>
        /// Kept besides the setup actions made from them, because GetObjects also lists them in the
        /// file's object descriptions.
        /// </summary>
        public JsonObjectReader[] Components = [];
        public readonly List<Action<SceneObject>> SetupActions = [];
        public List<ObjectDefinition> Children = [];

        /// <summary>Creates the objects in this definition, including their children, under the given parent.</summary>
        /// <param name="layers">Receives each object that has a layer in the file, with its layer index.</param>
        public void Build(SceneObject parent, List<(SceneObject, int)> layers)
        {
            // Each copy is moved one step further, with the same rotation and scale. With Position
            // (1, 0, 0), RepeatOffset (2, 0, 0) and RepeatCount 3, the copies are at x = 1, 3 and
            // 5.
            for (int i = 0; i < RepeatCount; i++)
            {
                // Instantiate returns null if the prefab is not found, contains itself or exceeds
                // the object limit. A plain object then takes its place, so that the children and
                // setup actions still have an owner.
                SceneObject o = (PrefabPath != "" ? NestedPrefabs.Instantiate(PrefabPath, parent) : null) ?? new SceneObject(Name, parent);
                if (Name != "")
                    o.Name = Name;
                (o.Position, o.EulerAngles, o.Scale) = (Position + RepeatOffset * i, Rotation, Scale);
                (o.KeepOnSceneChange, o.IsStatic) = (KeepOnSceneChange, IsStatic);
                // Name, tag and layer are applied only if the file gives them, so a nested prefab
                // otherwise keeps its own. The transform, the two flags and the active state are
                // always overwritten.
                if (Tag != "")
                    o.Tag = Tag;
                // Added before the children are built, so the list has parents before their
                // descendants. The layer pass in SceneFile.Build relies on this order.
                if (Layer >= 0)
                    layers.Add((o, Layer));
                foreach (ObjectDefinition child in Children)
                    child.Build(o, layers);
                // Runs after the children are built, so the setup actions of children run before
                // those of their parent.
                foreach (Action<SceneObject> setup in SetupActions)
                    setup(o);
                o.Active = !IsInactive;
            }
        }
    }

    /// <summary>
    /// Keyed by the type name without its namespace, so a second type with the same name replaces
    /// the first.
    /// </summary>
    private static readonly Dictionary<string, Type> _componentTypesByName = [];

    private readonly List<ObjectDefinition> _definitions;
    /// <summary>
    /// Kept after reading, because OverrideNestedEnvironments reads the environment keys again for
    /// each nested scene.
    /// </summary>
    private readonly JsonObjectReader _file;
    /// <summary>
    /// Null if the file has none of the environment keys. No environment source is then added, and
    /// nested scenes keep their settings.
    /// </summary>
    private readonly SceneEnvironment? _environment;
    private readonly string _backdropPath;

    private SceneFile(List<ObjectDefinition> definitions, JsonObjectReader file, SceneEnvironment? environment, string backdrop) =>
        (_definitions, _file, _environment, _backdropPath) = (definitions, file, environment, backdrop);

    /// <summary>The scene's floor, or null if it has none.</summary>
    public Floor? Floor => _environment?.Floor;

    /// <summary>Descriptions of all objects in the file, parents first.</summary>
    internal IEnumerable<SceneFileObject> Objects => _definitions.SelectMany(definition => GetObjects(definition, ""));

    /// <summary>Registers a game component, so that scene files can add it by type name, for example {"type": "NAME", ...settings}.</summary>
    public static void RegisterComponent<T>() where T : Component => _componentTypesByName[typeof(T).Name] = typeof(T);

    internal static SceneFile Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        bool hasEnvironment = file.Contains("sky") || file.Contains("sun") || file.Contains("fog") || file.Contains("floor") || file.Contains("backdrop");
        SceneEnvironment? environment = hasEnvironment ? SceneEnvironment.Read(file, new SceneEnvironment()) : null;
        // Only the path of the backdrop is read here, and Build loads the asset. The spread reads
        // all definitions at once, so an invalid one fails here and not during building.
        var scene = new SceneFile([.. file.GetObjects("objects").Select(ReadDefinition)], file, environment, file.GetAssetPath<Backdrop>("backdrop"));
        file.WarnAboutUnreadKeys();
        return scene;
    }

    protected override SceneObject Build(SceneObject? parent)
    {
        var root = new SceneObject(Name, parent);
        if (_environment != null)
        {
            if (_backdropPath != "")
                _environment.Backdrop = Assets.LoadReferencedAsset<Backdrop>(_backdropPath);
            // All roots built from this file get the same SceneEnvironment instance, so a change
            // made through one source is shared by the others.
            root.Add<SceneEnvironmentSource>().Environment = _environment;
        }
        var layers = new List<(SceneObject, int)>();
        foreach (ObjectDefinition definition in _definitions)
            definition.Build(root, layers);
        // SetLayer includes the children, so it must wait until nested prefabs and objects from
        // setup actions exist. If "room" and its child "door" both name a layer, the room's layer
        // first covers both, then the door gets its own back.
        foreach ((SceneObject o, int layer) in layers)
            o.SetLayer(layer, includeChildren: true);
        if (_environment != null)
            OverrideNestedEnvironments(root, _environment);
        return root;
    }

    /// <summary>Applies the environment settings of this file to the scenes that it contains, because the environment of a nested scene takes precedence.</summary>
    private void OverrideNestedEnvironments(SceneObject root, SceneEnvironment own)
    {
        var sources = new List<SceneEnvironmentSource>();
        root.GetAll(sources, includeChildren: true, includeInactive: true);
        foreach (SceneEnvironmentSource source in sources)
        {
            if (source.SceneObject == root)
                continue;
            // Only the keys in this file replace nested values: if it has just "fog", the nested
            // scene keeps its sky and sun. Read returns a new instance, which matters because the
            // old one belongs to the nested SceneFile and is used for its other instances too.
            source.Environment = SceneEnvironment.Read(_file, source.Environment);
            // SceneEnvironment.Read does not handle the backdrop, so it is merged here. The nested
            // backdrop stays if this file has none.
            source.Environment.Backdrop = own.Backdrop ?? source.Environment.Backdrop;
        }
    }

    /// <summary>
    /// Joins names with slashes, so "door" inside "room" becomes "room/door". A repeated definition
    /// gives one entry, and the contents of a nested prefab are not expanded.
    /// </summary>
    private static IEnumerable<SceneFileObject> GetObjects(ObjectDefinition definition, string above)
    {
        string path = above + definition.Name;
        return definition.Children.SelectMany(child => GetObjects(child, path + "/"))
            .Prepend(new SceneFileObject(path, definition.PrefabPath, definition.ClipPath, definition.Components));
    }

    private static ObjectDefinition ReadDefinition(JsonObjectReader data)
    {
        var definition = new ObjectDefinition
        {
            Name = data.GetString("name"),
            PrefabPath = data.GetAssetPath<Prefab>("use"),
            Tag = data.GetString("tag"),
            Position = ReadVec3(data, "at", Vec3.Zero),
            Rotation = ReadVec3(data, "turn", Vec3.Zero),
            Scale = ReadVec3(data, "scale", Vec3.One),
            IsInactive = data.GetBool("off"),
            KeepOnSceneChange = data.GetBool("keep"),
            IsStatic = data.GetBool("still"),
            Layer = data.Contains("layer") ? Layers.GetOrAddIndex(data.GetString("layer")) : -1,
            EffectPath = data.GetAssetPath<Prefab>("effect"),
            ClipPath = data.GetAssetPath<AnimationClip>("clip"),
            Components = [.. data.GetObjects("add")],
        };
        ReadRepeatSettings(data, definition);
        AddSetupActions(data, definition);
        definition.Children = [.. data.GetObjects("children").Select(ReadDefinition)];
        // Children are read first, so their totals are known and within the limit. A count of 10
        // with children totalling 3 and 1 gives 10 * (1 + 4) = 50. The total is a long because a
        // large count times the children can exceed an int.
        definition.TotalObjectCount = definition.RepeatCount * (1 + definition.Children.Sum(c => c.TotalObjectCount));
        if (definition.TotalObjectCount > NestedPrefabs.MaxObjectsPerFile)
            throw data.CreateError("repeat", $"it creates more than {NestedPrefabs.MaxObjectsPerFile} objects");
        data.WarnAboutUnreadKeys();
        return definition;
    }

    private static void ReadRepeatSettings(JsonObjectReader data, ObjectDefinition definition)
    {
        if (data.GetTuple("repeat", "count", "step") is not { } repeat)
            return;
        definition.RepeatCount = repeat.GetInt("count");
        definition.RepeatOffset = ReadVec3(repeat, "step", Vec3.Zero);
        // A count of 0 would make the loop in Build create nothing, and would also hide the
        // children from the object total.
        if (definition.RepeatCount < 1)
            throw repeat.CreateError("count", "an integer of at least 1 is expected");
    }

    /// <summary>
    /// Values are read and checked once here, while the actions run for each created object in the
    /// order they are added. Components from "add" come last, so the built-in ones are already on
    /// the object when their settings are read.
    /// </summary>
    private static void AddSetupActions(JsonObjectReader data, ObjectDefinition definition)
    {
        if (data.Contains("parts"))
        {
            // The shapes are parsed once, and the same model is assigned for every object made
            // from this definition.
            var model = new Model { Joints = ModelReader.CreateRootOnlyJointList(), Shapes = ModelReader.ReadShapes(data), Path = definition.Name };
            definition.SetupActions.Add(o =>
            {
                // An object can only have one model. If "use" has already added one, the parts need an object of their own.
                SceneObject owner = o.Get<ModelInstance>() == null ? o : new SceneObject("Parts", o) { IsStatic = o.IsStatic };
                owner.Add<ModelInstance>().Model = model;
            });
        }
        if (data.GetTuple("light", "color", "reach") is { } light)
        {
            (Color color, float reach) = (light.GetColor("color", Color.White), light.GetFloat("reach"));
            definition.SetupActions.Add(o =>
            {
                var lamp = o.Add<PointLight>();
                (lamp.Color, lamp.Range) = (color, reach);
            });
        }
        // The result is ignored, so if the effect cannot be instantiated, the object is still
        // created without it.
        if (definition.EffectPath != "")
            definition.SetupActions.Add(o => NestedPrefabs.Instantiate(definition.EffectPath, o));
        if (data.GetAssetPath<Prefab>("ui") is { Length: > 0 } layout)
            definition.SetupActions.Add(o => NestedPrefabs.Instantiate(layout, o));
        if (definition.ClipPath != "")
        {
            definition.SetupActions.Add(o =>
            {
                var player = o.Add<AnimationPlayer>();
                player.Clip = Assets.LoadReferencedAsset<AnimationClip>(definition.ClipPath);
                player.PlayOnEnable = true;
            });
        }
        if (data.GetAssetPath<Sound>("sound") is { Length: > 0 } sound)
        {
            definition.SetupActions.Add(o =>
            {
                var source = o.Add<AudioSource>();
                source.Sound = Assets.LoadReferencedAsset<Sound>(sound);
                (source.Loop, source.PlayOnEnable, source.SpatialBlend, source.MinDistance, source.MaxDistance) = (true, true, 1, 3, 15);
            });
        }
        if (data.GetFloats("canvas", 2) is { } canvas)
        {
            if (canvas[0] <= 0 || canvas[1] <= 0)
                throw data.CreateError("canvas", "a width and a height above 0 are expected");
            definition.SetupActions.Add(o =>
            {
                // Two numbers, such as [1920, 1080], show the whole reference size. A third one,
                // as in [1920, 1080, 0.5], turns that off and becomes MatchWidthOrHeight.
                var added = o.Add<Canvas>();
                added.ReferenceSize = new Vec2(canvas[0], canvas[1]);
                (added.ShowsWholeReferenceSize, added.MatchWidthOrHeight) = canvas.Length > 2 ? (false, canvas[2]) : (true, 1);
            });
        }
        if (data.GetObject("camera") is { } camera)
            definition.SetupActions.Add(ReadCameraSetup(camera));
        foreach (JsonObjectReader component in definition.Components)
            definition.SetupActions.Add(ReadComponentSetup(component));
    }

    private static Action<SceneObject> ReadCameraSetup(JsonObjectReader data)
    {
        // A "flat" value above 0 makes the camera orthographic, and its coordinate conversions
        // then ignore "fov".
        float fov = data.GetFloat("fov", 28), flat = data.GetFloat("flat"), near = data.GetFloat("near", 0.3f), far = data.GetFloat("far", 100);
        int order = data.GetInt("order");
        uint cullingMask = data.Contains("sees") ? Layers.GetMask(data.GetStrings("sees")) : uint.MaxValue;
        data.WarnAboutUnreadKeys();
        return o =>
        {
            var camera = o.Add<Camera>();
            (camera.FieldOfView, camera.OrthographicSize, camera.Near, camera.Far, camera.SortOrder, camera.CullingMask) =
                (fov, flat, near, far, order, cullingMask);
        };
    }

    /// <summary>Returns an action that adds a game component and reads its settings.</summary>
    internal static Action<SceneObject> ReadComponentSetup(JsonObjectReader data)
    {
        string name = data.GetString("type");
        // Shared by all objects that this action sets up, so unread keys are reported once and not
        // for each repeated copy. It stays false while Read throws, because the keys after the
        // failure have not been read yet.
        bool isChecked = false;
        return o =>
        {
            // Look up the component type when the object is created, not when the file is read, because tools that only check files do not register game
            // components.
            if (!_componentTypesByName.TryGetValue(name, out Type? type))
            {
                // An unknown type is logged instead of thrown, so the object and its other
                // components are still created.
                Log.Error(data.CreateError("type", $"there is no component \"{name}\"").Message);
                return;
            }
            Component added = o.Add(type);
            try
            {
                added.Read(data);
                if (!isChecked)
                    data.WarnAboutUnreadKeys();
                isChecked = true;
            }
            catch (Exception e)
            {
                // The component stays on the object with whatever it had read before the failure,
                // and later setup actions still run. Exceptions other than InvalidDataException go
                // through CreateError, with the component's name as the key.
                Log.Error(e is InvalidDataException ? e.Message : data.CreateError(name, e.Message).Message);
            }
        };
    }

    /// <summary>
    /// A missing key gives the default, and a single number applies to all axes: 2 becomes (2, 2,
    /// 2). Any other length than one or three, including an empty list, is an error.
    /// </summary>
    private static Vec3 ReadVec3(JsonObjectReader data, string key, Vec3 defaultValue) =>
        data.GetFloats(key) is not { } v ? defaultValue
        : v.Length == 3 ? new Vec3(v[0], v[1], v[2])
        : v.Length == 1 ? Vec3.One * v[0]
        : throw data.CreateError(key, "one or three numbers are expected");
}
