/*
 * Checks how scene objects and their components live: activation, destruction, cloning, searching,
 * transforms, scene loading and reading settings. Components append text to one static list, so a
 * test can compare the order of callbacks across several objects. The constructor empties that
 * list, and tests clear it again after their set-up, so that only the steps under test are
 * compared. Deferred work, such as Destroy or a scene change, happens only when RunFrames advances
 * the loop, so the checks before and after that call matter.
 */
namespace Frameward.Engine.Tests.Scene;

public class SceneObjectTests : EngineTest
{
    private sealed class RecordingComponent : Component
    {
        /// <summary>
        /// Static, so that callbacks of different objects land in one list in the order they
        /// happen.
        /// </summary>
        public static readonly List<string> Lines = [];

        public int Setting;

        /// <summary>
        /// Clone has to go through this for Setting to reach the copy; the cast requires a source
        /// of the same type.
        /// </summary>
        public override void CopyFrom(Component source) => Setting = ((RecordingComponent)source).Setting;

        /// <summary>
        /// The child count tells whether the subtree was already in place when the component was
        /// created.
        /// </summary>
        protected override void OnCreate() => Lines.Add($"+{SceneObject.Name} {SceneObject.Children.Count}");
        protected override void OnEnable() => Lines.Add($"{SceneObject.Name} on");
        protected override void OnDisable() => Lines.Add($"{SceneObject.Name} off");
        /// <summary>
        /// IsAlive is logged to show that a component still counts as alive inside its own
        /// OnDestroy.
        /// </summary>
        protected override void OnDestroy() => Lines.Add($"-{SceneObject.Name} {IsAlive}");
    }

    /// <summary>
    /// The list outlives the test instance, so entries of the previous test have to go first.
    /// </summary>
    public SceneObjectTests() => RecordingComponent.Lines.Clear();

    [Fact]
    public void ChildrenAreDisabledAndDestroyedWithParent()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        child.Add<RecordingComponent>();
        parent.Add<RecordingComponent>();
        RecordingComponent.Lines.Clear();

        // Each object is reported only when its effective state changes. The child is already off
        // when the parent goes off, and its own flag keeps it off when the parent returns, so
        // those two steps log the parent alone.
        child.Active = false;
        parent.Active = false;
        parent.Active = true;
        Assert.False(child.ActiveInScene);
        child.Active = true;
        Assert.Equal(["child off", "parent off", "parent on", "child on"], RecordingComponent.Lines);

        RecordingComponent.Lines.Clear();
        // Destroy only marks the object: it still exists until the next frame, which then disables
        // and destroys the parent before the child.
        parent.Destroy();
        Assert.True(parent.Exists());
        RunFrames(1);
        Assert.Equal(["parent off", "-parent True", "child off", "-child True"], RecordingComponent.Lines);
        Assert.False(parent.Exists() || child.Exists());
        Assert.Empty(World.Roots);
    }

    [Fact]
    public void CloneIsCompleteBeforeComponentsAreInitialized()
    {
        var parent = new SceneObject("a") { Position = new Vec3(1, 2, 3) };
        new SceneObject("b", parent).Add<RecordingComponent>().Setting = 5;
        parent.Add<RecordingComponent>();
        RecordingComponent.Lines.Clear();
        // The copy is placed under the object being copied. "+a 1" shows that it already has its
        // child b, and no more than that, when its first component is created.
        SceneObject copy = parent.Clone(parent);
        Assert.Equal(["+a 1", "a on", "+b 0", "b on"], RecordingComponent.Lines);
        // The copy keeps its local position (1, 2, 3) below a parent at (1, 2, 3), which gives (2,
        // 4, 6) in the world.
        Assert.Equal((5, new Vec3(2, 4, 6)), (copy.Find("b")!.Get<RecordingComponent>()!.Setting, copy.WorldPosition));
    }

    [Fact]
    public void ObjectSearchRespectsActiveState()
    {
        var ui = new SceneObject("UI");
        var button = new SceneObject("btn", new SceneObject("view", ui)) { Tag = "marked" };
        // A second root of the same name, inactive and without the path, must not get in the way
        // of the search.
        new SceneObject("UI").Active = false;
        var note = button.Add<RecordingComponent>();
        Assert.Same(button, World.Find("UI/view/btn"));
        Assert.Same(note, World.FindComponent<RecordingComponent>());
        button.Active = false;
        Assert.Null(World.Find("UI/view/btn"));
        Assert.Null(World.FindByTag("marked"));
        // A search that starts at an object still reaches inactive children, unlike the searches
        // through World.
        Assert.Same(button, ui.Find("view/btn"));
        var found = new List<Component>();
        ui.GetAll(found, includeChildren: true);
        Assert.Empty(found);
        ui.GetAll(found, includeChildren: true, includeInactive: true);
        Assert.Equal([note], found);
    }

    [Fact]
    public void ParentTransformAndMirroringApplyToChildren()
    {
        var parent = new SceneObject("parent") { Position = new Vec3(10, 0, 0), EulerAngles = new Vec3(0, 90, 0), Scale = new Vec3(2, 2, 2) };
        var child = new SceneObject("child", parent) { Position = new Vec3(0, 0, 1) };
        // The local (0, 0, 1) is scaled to (0, 0, 2), turned by 90 degrees about Y to (2, 0, 0)
        // and moved by 10 to (12, 0, 0).
        AssertNear(new Vec3(12, 0, 0), child.WorldPosition);
        AssertNear(Vec3.Right, child.Forward);
        parent.Position = Vec3.Zero;
        // The position was already read once above, so this fails if the earlier result is kept
        // after the parent moves.
        AssertNear(new Vec3(2, 0, 0), child.WorldPosition);

        parent.Scale = new Vec3(-1, 1, 1);
        parent.EulerAngles = Vec3.Zero;
        child.EulerAngles = new Vec3(0, 90, 0);
        // Turned by 90 degrees the child looks along +X, and the parent's scale of -1 flips that
        // to -X.
        AssertNear(new Vec3(-1, 0, 0), child.Forward);

        (Vec3 at, Vec3 ahead) = (child.WorldPosition, child.Forward);
        var other = new SceneObject("other") { Position = new Vec3(3, 4, 5), EulerAngles = new Vec3(20, 30, 40), Scale = new Vec3(3, 3, 3) };
        // The local transform must be worked out anew so that place and direction stay the same,
        // although the old parent mirrors and the new one is turned and scaled.
        child.SetParent(other, keepWorldTransform: true);
        AssertNear(at, child.WorldPosition);
        AssertNear(ahead, child.Forward);
        // This would close a loop, as the child is already below other, so the call must leave
        // other without a parent.
        other.SetParent(child);
        Assert.Null(other.Parent);
    }

    [Fact]
    public void SceneChangesInNextFrame()
    {
        Assets.Register(".test", (_, _) => new TestScene());
        Assets.AddSource(new MemorySource { ["Scene/Yard.test"] = "" });
        string? change = null;
        // Looking for Gate inside the handler shows that the new scene is already built when the
        // event is raised.
        World.SceneChanged += (old, now) => change = $"{old}>{now} {World.Find("Gate") != null}";
        new SceneObject("old").Add<RecordingComponent>();
        // The coroutine runs on this object, which survives the change and can therefore log what
        // follows it.
        var kept = new SceneObject("kept") { KeepOnSceneChange = true }.Add<RecordingComponent>();
        IEnumerator<Wait> Load()
        {
            World.Load("Yard");
            yield return Wait.NextFrame;
            RecordingComponent.Lines.Add("next: " + World.SceneName);
            yield return Wait.NextFrame;
            RecordingComponent.Lines.Add("done");
        }
        RecordingComponent.Lines.Clear();
        Coroutine task = kept.StartCoroutine(Load());
        // Load only requests the change, so the old scene is still untouched here.
        Assert.Empty(RecordingComponent.Lines);
        RunFrames(1);
        // Within one frame the old scene is torn down first and the coroutine resumes afterwards,
        // when SceneName is already the new one.
        Assert.Equal(["old off", "-old True", "next: Yard"], RecordingComponent.Lines);
        Assert.Equal(">Yard True", change);
        Assert.False(task.IsDone);
        RunFrames(1);
        Assert.True(task.IsDone);
        // The object "scene" that the prefab builds is not among the roots; its child Gate takes
        // that place, after the kept object.
        Assert.Equal(["kept", "Gate"], World.Roots.Select(o => o.Name));

        SceneLoadRequest load = World.LoadAsync("Yard");
        load.AllowSceneActivation = false;
        Assert.Equal(0, load.Progress);
        RunFrames(3);
        // While activation is withheld, progress stops at 0.9 however many frames pass; once it is
        // allowed, one frame completes the load.
        Assert.Equal((0.9f, false), (load.Progress, load.IsDone));
        load.AllowSceneActivation = true;
        RunFrames(1);
        Assert.True(load.IsDone);
    }

    /// <summary>
    /// Lets a test run its own code inside a callback, to change the hierarchy while the engine is
    /// walking through it.
    /// </summary>
    private sealed class CallbackComponent : Component
    {
        public Action? OnEnabled, OnDestroyed;

        protected override void OnEnable() => OnEnabled?.Invoke();
        protected override void OnDestroy() => OnDestroyed?.Invoke();
    }

    [Fact]
    public void DestroyedObjectsStayDestroyed()
    {
        // Starts inactive so that the handler is attached before OnEnable is raised.
        var parent = new SceneObject("parent") { Active = false };
        SceneObject first = new("first", parent), second = new("second", parent);
        // The first child destroys its sibling while the parent's activation is still passing
        // through the children.
        first.Add<CallbackComponent>().OnEnabled = second.DestroyNow;
        parent.Active = true;
        Assert.False(second.ActiveInScene);
        Assert.False(second.Add<CallbackComponent>().Exists());

        // An object that is already being destroyed must not escape by moving to the root.
        first.Get<CallbackComponent>()!.OnDestroyed = () => first.SetParent(null);
        parent.DestroyNow();
        Assert.False(first.Exists());
        Assert.Empty(World.Roots);
    }

    [Fact]
    public void ChildReparentedDuringDestroySurvives()
    {
        var parent = new SceneObject("parent");
        SceneObject first = new("first", parent), second = new("second", parent);
        // Destruction has not reached the second child yet when it is moved out, so it stays alive
        // and enabled.
        first.Add<CallbackComponent>().OnDestroyed = () => second.SetParent(null);
        RecordingComponent note = second.Add<RecordingComponent>();
        parent.DestroyNow();
        Assert.True(note.EnabledInScene);
    }

    private sealed class ComponentWithSetting : Component
    {
        protected override void OnCreate() => RecordingComponent.Lines.Add($"{SceneObject.Name} created");
        protected override void OnStart() => RecordingComponent.Lines.Add($"{SceneObject.Name} first");
        protected override void OnUpdate() => RecordingComponent.Lines.Add($"{SceneObject.Name} frame");
        /// <summary>
        /// Reads "count" alone, so another key in the settings is reported as unknown.
        /// </summary>
        public override void Read(JsonObjectReader settings) => settings.GetInt("count");
    }

    [Fact]
    public void InvalidAndUnknownComponentSettingsAreReported()
    {
        SceneFile.RegisterComponent<ComponentWithSetting>();
        Assets.AddSource(new MemorySource
        {
            ["Scene/Yard.scene.json"] = """
                {"objects": [{"name": "a", "add": [{"type": "ComponentWithSetting", "count": "none"}],
                  "children": [{"name": "b", "add": [{"type": "ComponentWithSetting", "count": 1, "cuont": 2}]}]}]}
                """,
        });
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        World.Load("Yard");
        RunFrames(1);
        // Faulty settings do not stop the components from running. Both are started before either
        // gets its first update.
        Assert.Equal(["a created", "b created", "a first", "b first", "a frame", "b frame"], RecordingComponent.Lines);
        // Positions in the messages count from 1, and the child's message comes before that of its
        // parent.
        Assert.Equal(["Scene/Yard.scene.json, objects 1, children 1, add 1: unknown keys: cuont",
            "Scene/Yard.scene.json, objects 1, add 1, count: an integer is expected"], lines.Select(line => line.Text));
    }

    private sealed class TestScene : Prefab
    {
        protected override SceneObject Build(SceneObject? parent)
        {
            var scene = new SceneObject("scene", parent);
            new SceneObject("Gate", scene);
            return scene;
        }
    }

    /// <summary>
    /// Rotations leave small rounding errors, so the points need only be closer than 0.0001.
    /// </summary>
    private static void AssertNear(Vec3 expected, Vec3 actual) => Assert.True(Vec3.Distance(expected, actual) < 1e-4f, $"{expected} {actual}");
}
