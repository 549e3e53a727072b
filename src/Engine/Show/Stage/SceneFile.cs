/*
 * Reads a scene file once into a tree of plans, then makes objects from these plans each time the
 * template is made. ReadPlan takes one object and calls itself for the children; what stands on an
 * object becomes a list of actions, the fittings, which run only when it is built. Numbers are
 * parsed while reading, whereas other templates, clips, sounds and component types are looked up
 * during Build. Build puts everything under one top object and sets layers last. Plans are shared
 * by all that is made from the file, so a fitting must not change its plan.
 */
namespace Frameward.Engine;

/// <summary>
/// A scene file: objects with all that stands on them. It is a scene of its own, or a template for a part of one,
/// such as a room.
/// </summary>
[Scripted]
public sealed class SceneFile : Template
{
    /// <summary>An object as the file describes it. Each fitting puts one thing on it.</summary>
    private sealed class Plan
    {
        public string Name = "", Use = "", Tag = "", Effect = "", Clip = "";
        public Vec3 At, Turn, Scale = Vec3.One, Step;
        public int Layer = -1, Count = 1;

        /// <summary>How many objects it makes, without those of other files.</summary>
        public long Size;
        public bool Off, Keep, Still;

        public Fields[] Added = [];
        public readonly List<Action<SceneObject>> Fittings = [];
        public List<Plan> Children = [];

        /// <param name="layers">Collects who names a layer, parents first.</param>
        public void Build(SceneObject parent, List<(SceneObject, int)> layers)
        {
            // Each round makes a whole copy with its own children and fittings, moved on by one
            // more step: At.X = 1 and Step.X = 2 with a Count of 3 give 1, 3 and 5.
            for (int i = 0; i < Count; i++)
            {
                // Nested.Make gives null when the template is missing, contains itself or would
                // exceed the limit. A plain object then takes its place, so that children and
                // fittings still have something to stand on.
                SceneObject o = (Use != "" ? Nested.Make(Use, parent) : null) ?? new SceneObject(Name, parent);
                if (Name != "")
                    o.Name = Name;
                (o.At, o.Euler, o.Scale) = (At + Step * i, Turn, Scale);
                (o.KeepOnSceneChange, o.Still) = (Keep, Still);
                if (Tag != "")
                    o.Tag = Tag;
                // Only noted here: a layer spreads to everything below, and children and fittings
                // have not been added yet.
                if (Layer >= 0)
                    layers.Add((o, Layer));
                foreach (Plan child in Children)
                    child.Build(o, layers);
                foreach (Action<SceneObject> fit in Fittings)
                    fit(o);
                // Comes last, so this plan does not switch its object off before children and
                // fittings are on it.
                o.Active = !Off;
            }
        }
    }

    /// <summary>
    /// Keyed by the bare type name, so a second type of the same name replaces the first. It is
    /// searched when objects are built, so Know must have been called by then, not before the file
    /// is read.
    /// </summary>
    private static readonly Dictionary<string, Type> _componentTypes = [];

    private readonly List<Plan> _plans;
    private readonly Look? _look;
    /// <summary>
    /// Path of the backdrop, empty without one. It is linked in Build, not when the file is read.
    /// </summary>
    private readonly string _backdrop;

    private SceneFile(List<Plan> plans, Look? look, string backdrop) => (_plans, _look, _backdrop) = (plans, look, backdrop);

    /// <summary>The ground that it brings; null without one.</summary>
    public Floor? Floor => _look?.Floor;

    /// <summary>All that it names, parents first.</summary>
    internal IEnumerable<StageObject> Objects => _plans.SelectMany(plan => ObjectsIn(plan, ""));

    /// <summary>Lets scene files put a component of the game on their objects: {"type": its name, ...settings}.</summary>
    public static void Know<T>() where T : Component => _componentTypes[typeof(T).Name] = typeof(T);

    internal static SceneFile Read(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        // With none of these keys the scene brings no SceneLook and leaves the world's look as it
        // is. A backdrop alone counts too, since it needs a Look to hold it.
        bool hasLook = file.Has("sky") || file.Has("sun") || file.Has("fog") || file.Has("floor") || file.Has("backdrop");
        Look? look = hasLook ? Look.Read(file) : null;
        // The list is filled at once, so a mistake in an object throws here and not when the scene
        // is made.
        var scene = new SceneFile([.. file.Objects("objects").Select(ReadPlan)], look, file.Link<Backdrop>("backdrop"));
        file.Done();
        return scene;
    }

    protected override SceneObject Build(SceneObject? parent)
    {
        var top = new SceneObject(Name, parent);
        if (_look != null)
        {
            if (_backdrop != "")
                _look.Backdrop = Assets.Link<Backdrop>(_backdrop);
            top.Add<SceneLook>().Look = _look;
        }
        var layers = new List<(SceneObject, int)>();
        foreach (Plan plan in _plans)
            plan.Build(top, layers);
        // Parents stand first in the list, so a child's own layer overwrites what its parent
        // spread: a room on layer 3 with a lamp on 5 first sets both to 3, then the lamp to 5.
        foreach ((SceneObject o, int layer) in layers)
            o.SetLayer(layer, withChildren: true);
        return top;
    }

    /// <summary>
    /// Joins names with slashes, so "door" inside "room" becomes "room/door". A repeated object is
    /// listed once, whatever its count.
    /// </summary>
    private static IEnumerable<StageObject> ObjectsIn(Plan plan, string above)
    {
        string path = above + plan.Name;
        return plan.Children.SelectMany(child => ObjectsIn(child, path + "/"))
            .Prepend(new StageObject(path, plan.Use, plan.Clip, plan.Added));
    }

    private static Plan ReadPlan(Fields data)
    {
        var plan = new Plan
        {
            Name = data.Text("name"),
            Use = data.Link<Template>("use"),
            Tag = data.Text("tag"),
            At = Vec(data, "at", Vec3.Zero),
            Turn = Vec(data, "turn", Vec3.Zero),
            Scale = Vec(data, "scale", Vec3.One),
            Off = data.Flag("off"),
            Keep = data.Flag("keep"),
            Still = data.Flag("still"),
            Layer = data.Has("layer") ? Layers.Number(data.Text("layer")) : -1,
            Effect = data.Link<Template>("effect"),
            Clip = data.Link<Clip>("clip"),
            Added = [.. data.Objects("add")],
        };
        ReadRepeat(data, plan);
        // Needs the name, effect, clip and added components that the plan already holds.
        ReadFittings(data, plan);
        plan.Children = [.. data.Objects("children").Select(ReadPlan)];
        // Needs the count from ReadRepeat and the finished children, each of which has passed the
        // limit itself. An object with 250 children, repeated 400 times, makes 400 * 251 = 100400
        // and is refused; with 249 children it makes exactly 100000 and passes.
        plan.Size = plan.Count * (1 + plan.Children.Sum(c => c.Size));
        if (plan.Size > Nested.MostObjects)
            throw data.Wrong("repeat", $"it makes more than {Nested.MostObjects} objects");
        data.Done();
        return plan;
    }

    private static void ReadRepeat(Fields data, Plan plan)
    {
        // Without "repeat" the plan keeps its count of 1 and a step of zero.
        if (data.Tuple("repeat", "count", "step") is not { } repeat)
            return;
        plan.Count = repeat.Whole("count");
        plan.Step = Vec(repeat, "step", Vec3.Zero);
        if (plan.Count < 1)
            throw repeat.Wrong("count", "a number from 1 up is expected");
    }

    private static void ReadFittings(Fields data, Plan plan)
    {
        if (data.Has("parts"))
        {
            // Made once and shared by all copies. GetOrAdd below replaces the model of a view that
            // a used template already brought, instead of adding a second view.
            var model = new Model { Joints = ModelReader.OneJoint(), Shapes = ModelReader.ReadParts(data), Path = plan.Name };
            plan.Fittings.Add(o => o.GetOrAdd<ModelView>().Model = model);
        }
        if (data.Tuple("light", "color", "reach") is { } light)
        {
            (Tint color, float reach) = (light.Color("color", Tint.White), light.Number("reach"));
            plan.Fittings.Add(o =>
            {
                var lamp = o.Add<Lamp>();
                (lamp.Color, lamp.Reach) = (color, reach);
            });
        }
        // Effect and layout become objects below this one. If Nested refuses them, the object
        // simply stays without.
        if (plan.Effect != "")
            plan.Fittings.Add(o => Nested.Make(plan.Effect, o));
        if (data.Link<Template>("ui") is { Length: > 0 } layout)
            plan.Fittings.Add(o => Nested.Make(layout, o));
        if (plan.Clip != "")
        {
            plan.Fittings.Add(o =>
            {
                var player = o.Add<ClipPlayer>();
                player.Clip = Assets.Link<Clip>(plan.Clip);
                player.PlayOnStart = true;
            });
        }
        if (data.Link<Sound>("sound") is { Length: > 0 } sound)
        {
            // Loops from the start and is placed in the world: full volume up to a distance of 3,
            // half at 9, silent from 15.
            plan.Fittings.Add(o =>
            {
                var source = o.Add<SoundSource>();
                source.Sound = Assets.Link<Sound>(sound);
                (source.Loop, source.PlayOnStart, source.Space, source.Near, source.Far) = (true, true, 1, 3, 15);
            });
        }
        if (data.Numbers("canvas", 2) is { } canvas)
        {
            if (canvas[0] <= 0 || canvas[1] <= 0)
                throw data.Wrong("canvas", "a width and a height are expected");
            plan.Fittings.Add(o =>
            {
                var added = o.Add<Canvas>();
                added.Reference = new Vec2(canvas[0], canvas[1]);
                // The third number is optional: 1920, 1080 gives a match of 1, and 1920, 1080, 0.5
                // gives 0.5.
                added.Match = canvas.Length > 2 ? canvas[2] : 1;
            });
        }
        if (data.Object("camera") is { } camera)
            plan.Fittings.Add(ReadCamera(camera));
        foreach (Fields component in plan.Added)
            plan.Fittings.Add(ReadComponent(component));
    }

    private static Action<SceneObject> ReadCamera(Fields data)
    {
        float fov = data.Number("fov", 28), flat = data.Number("flat"), near = data.Number("near", 0.3f), far = data.Number("far", 100);
        int order = data.Whole("order");
        // Without "sees" all bits are set, so no layer is left out.
        uint sees = data.Has("sees") ? Layers.Mask(data.Texts("sees")) : uint.MaxValue;
        data.Done();
        return o =>
        {
            var camera = o.Add<Camera>();
            (camera.FieldOfView, camera.Flat, camera.Near, camera.Far, camera.Order, camera.Sees) = (fov, flat, near, far, order, sees);
        };
    }

    /// <summary>A component of the game with its settings.</summary>
    internal static Action<SceneObject> ReadComponent(Fields data)
    {
        string name = data.Text("type");
        return o =>
        {
            // The game that a file is made for knows them, and not whoever only checks it.
            if (!_componentTypes.TryGetValue(name, out Type? type))
            {
                // Wrong only builds the exception; its message is logged and nothing is thrown, so
                // the object is still made, without this component.
                Log.Error(data.Wrong("type", $"no component \"{name}\" is known").Message);
                return;
            }
            Component added = o.Add(type);
            try
            {
                // Settings are read anew for each object. If that throws, the component stays on
                // the object with what it had taken so far, and the rest of the scene is still
                // built.
                added.Read(data.Data);
            }
            catch (Exception e)
            {
                Log.Error(data.Wrong(name, e.Message).Message);
            }
        };
    }

    /// <summary>
    /// One number stands for all three axes, so a scale of 2 becomes (2, 2, 2). A missing key gives
    /// the caller's default, and two numbers are refused.
    /// </summary>
    private static Vec3 Vec(Fields data, string key, Vec3 missing) =>
        data.Numbers(key) is not { } v ? missing
        : v.Length == 3 ? new Vec3(v[0], v[1], v[2])
        : v.Length == 1 ? Vec3.One * v[0]
        : throw data.Wrong(key, "three numbers are expected");
}
