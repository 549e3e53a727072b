/*
 * Checks how scene objects and components are switched, destroyed, cloned, found, placed and
 * replaced with their scene. Note and Counted write their lifecycle calls to the static list
 * Note.Lines, whose order the tests compare, while Actor runs a given action inside a callback to
 * change the tree in the middle of an operation. The list outlives a test, so the constructor
 * clears it, and tests clear it again after set-up to drop the lines of creation.
 */
namespace Frameward.Engine.Tests.Objects;

public class SceneObjectTests : EngineTest
{
    private sealed class Note : Component
    {
        public static readonly List<string> Lines = [];

        public int Setting;

        public override void CopyFrom(Component source) => Setting = ((Note)source).Setting;

        /// <summary>
        /// The child count shows whether the children were already in place when the component was
        /// created.
        /// </summary>
        protected override void WhenCreated() => Lines.Add($"+{Object.Name} {Object.Children.Count}");
        protected override void WhenEnabled() => Lines.Add($"{Object.Name} on");
        protected override void WhenDisabled() => Lines.Add($"{Object.Name} off");
        protected override void WhenDestroyed() => Lines.Add($"-{Object.Name} {Alive}");
    }

    public SceneObjectTests() => Note.Lines.Clear();

    [Fact]
    public void SwitchingAndDestroyingReachWhatLiesBelow()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        child.Add<Note>();
        parent.Add<Note>();
        Note.Lines.Clear();

        child.Active = false;
        // The child is already off by its own switch, so this logs only the parent. Switching the
        // parent on again doesn't wake the child either, because its own Active is still false.
        parent.Active = false;
        parent.Active = true;
        Assert.False(child.ActiveInScene);
        child.Active = true;
        Assert.Equal(["child off", "parent off", "parent on", "child on"], Note.Lines);

        Note.Lines.Clear();
        // Destroy takes effect in the next frame, so the parent still exists right after the call.
        // The parent's callbacks then run before the child's.
        parent.Destroy();
        Assert.True(parent.Exists());
        Frames(1);
        Assert.Equal(["parent off", "-parent True", "child off", "-child True"], Note.Lines);
        Assert.False(parent.Exists() || child.Exists());
        Assert.Empty(World.Roots);
    }

    [Fact]
    public void ACloneStandsWholeBeforeItsComponentsLive()
    {
        var parent = new SceneObject("a") { At = new Vec3(1, 2, 3) };
        new SceneObject("b", parent).Add<Note>().Setting = 5;
        parent.Add<Note>();
        Note.Lines.Clear();
        // The copy goes below its own source, so its local place (1, 2, 3) adds to the parent's
        // and gives (2, 4, 6). "+a 1" shows that the copied child stood before the first component
        // was created, and that the copy didn't take itself in.
        SceneObject copy = parent.Clone(parent);
        Assert.Equal(["+a 1", "a on", "+b 0", "b on"], Note.Lines);
        Assert.Equal((5, new Vec3(2, 4, 6)), (copy.Find("b")!.Get<Note>()!.Setting, copy.WorldAt));
    }

    [Fact]
    public void ObjectsAreFoundByPathTagAndKind()
    {
        var ui = new SceneObject("UI");
        var button = new SceneObject("btn", new SceneObject("view", ui)) { Tag = "marked" };
        // A second root of the same name, switched off, must not hide the path through the first.
        new SceneObject("UI").Active = false;
        var note = button.Add<Note>();
        Assert.Same(button, World.Find("UI/view/btn"));
        Assert.Same(note, World.FindAny<Note>());
        // Lookups through World skip inactive objects, while Find on an object still reaches them.
        button.Active = false;
        Assert.Null(World.Find("UI/view/btn"));
        Assert.Null(World.Tagged("marked"));
        Assert.Same(button, ui.Find("view/btn"));
        var found = new List<Component>();
        ui.GetAll(found, withChildren: true);
        Assert.Empty(found);
        ui.GetAll(found, withChildren: true, alsoInactive: true);
        Assert.Equal([note], found);
    }

    [Fact]
    public void WorldPlacesFollowParentsAndMirrors()
    {
        var parent = new SceneObject("parent") { At = new Vec3(10, 0, 0), Euler = new Vec3(0, 90, 0), Scale = new Vec3(2, 2, 2) };
        var child = new SceneObject("child", parent) { At = new Vec3(0, 0, 1) };
        // The local (0, 0, 1) is scaled to (0, 0, 2), turned by 90 degrees to (2, 0, 0) and moved
        // by 10 to (12, 0, 0).
        AssertNear(new Vec3(12, 0, 0), child.WorldAt);
        AssertNear(Vec3.Right, child.Ahead);
        parent.At = Vec3.Zero;
        AssertNear(new Vec3(2, 0, 0), child.WorldAt);

        // The child's turn points it along +X, and the parent's mirrored X axis flips that to -X.
        parent.Scale = new Vec3(-1, 1, 1);
        parent.Euler = Vec3.Zero;
        child.Euler = new Vec3(0, 90, 0);
        AssertNear(new Vec3(-1, 0, 0), child.Ahead);

        (Vec3 at, Vec3 ahead) = (child.WorldAt, child.Ahead);
        var other = new SceneObject("other") { At = new Vec3(3, 4, 5), Euler = new Vec3(20, 30, 40), Scale = new Vec3(3, 3, 3) };
        child.SetParent(other, keepWorldPlace: true);
        AssertNear(at, child.WorldAt);
        AssertNear(ahead, child.Ahead);
        // The child already lies below this object, so the move would close a loop and is refused.
        other.SetParent(child);
        Assert.Null(other.Parent);
    }

    [Fact]
    public void ASceneIsReplacedAfterAFrame()
    {
        // The loader ignores the text and returns Rooms, which is why the source below can be
        // empty.
        Assets.Register(".test", (_, _) => new Rooms());
        Assets.AddSource(new MemorySource { ["Scene/Yard.test"] = "" });
        string? change = null;
        World.SceneChanged += (old, now) => change = $"{old}>{now} {World.Find("Gate") != null}";
        new SceneObject("old").Add<Note>();
        var kept = new SceneObject("kept") { KeepOnSceneChange = true }.Add<Note>();
        IEnumerator<Wait> Load()
        {
            World.Load("Yard");
            yield return Wait.Frame;
            Note.Lines.Add("next: " + World.SceneName);
            yield return Wait.Frame;
            Note.Lines.Add("done");
        }
        Note.Lines.Clear();
        // Start runs Load up to its first yield, so the scene change is requested but nothing has
        // been torn down yet. The switch comes in the next frame, before the task goes on, hence
        // "next: Yard" after the old object's lines.
        FrameTask task = kept.Start(Load());
        Assert.Empty(Note.Lines);
        Frames(1);
        Assert.Equal(["old off", "-old True", "next: Yard"], Note.Lines);
        Assert.Equal(">Yard True", change);
        Assert.False(task.Done);
        Frames(1);
        Assert.True(task.Done);
        // Gate is a root itself: the "scene" object that Rooms builds around it doesn't appear.
        Assert.Equal(["kept", "Gate"], World.Roots.Select(o => o.Name));

        SceneLoad load = World.LoadSlowly("Yard");
        // Holds the load at 0.9 however many frames pass, until the switch is allowed.
        load.MaySwitch = false;
        Assert.Equal(0, load.Progress);
        Frames(3);
        Assert.Equal((0.9f, false), (load.Progress, load.Done));
        load.MaySwitch = true;
        Frames(1);
        Assert.True(load.Done);
    }

    private sealed class Actor : Component
    {
        public Action? Entered, Left;

        protected override void WhenEnabled() => Entered?.Invoke();
        protected override void WhenDestroyed() => Left?.Invoke();
    }

    [Fact]
    public void WhatIsDestroyedStaysSo()
    {
        var parent = new SceneObject("parent") { Active = false };
        SceneObject first = new("first", parent), second = new("second", parent);
        // Enabling the first child destroys its sibling while the parent is still being switched
        // on. The sibling must not be enabled afterwards, and a component added to it doesn't
        // exist.
        first.Add<Actor>().Entered = second.DestroyNow;
        parent.Active = true;
        Assert.False(second.ActiveInScene);
        Assert.False(second.Add<Actor>().Exists());

        // Tries to leave the parent from inside its own destruction, which must not save it.
        first.Get<Actor>()!.Left = () => first.SetParent(null);
        parent.DestroyNow();
        Assert.False(first.Exists());
        Assert.Empty(World.Roots);
    }

    [Fact]
    public void WhatIsTakenOutBeforeItsTurnLivesOn()
    {
        var parent = new SceneObject("parent");
        SceneObject first = new("first", parent), second = new("second", parent);
        // The reverse case: the second child is moved out before destruction gets to it, so it and
        // its component stay alive.
        first.Add<Actor>().Left = () => second.SetParent(null);
        Note note = second.Add<Note>();
        parent.DestroyNow();
        Assert.True(note.Running);
    }

    private sealed class Counted : Component
    {
        protected override void WhenCreated() => Note.Lines.Add($"{Object.Name} created");
        protected override void BeforeFirstFrame() => Note.Lines.Add($"{Object.Name} first");
        protected override void EachFrame() => Note.Lines.Add($"{Object.Name} frame");
        /// <summary>
        /// GetInt32 throws when the value is a string, which is how "none" becomes the mistake in
        /// the scene below.
        /// </summary>
        public override void Read(System.Text.Json.JsonElement settings) => settings.GetProperty("count").GetInt32();
    }

    [Fact]
    public void ASceneWithAMistakeStandsAllTheSameAndParentsComeFirst()
    {
        SceneFile.Know<Counted>();
        Assets.AddSource(new MemorySource
        {
            ["Scene/Yard.scene.json"] = """
                {"objects": [{"name": "a", "add": [{"type": "Counted", "count": "none"}],
                  "children": [{"name": "b", "add": [{"type": "Counted", "count": 1}]}]}]}
                """,
        });
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        World.Load("Yard");
        Frames(1);
        // The component whose settings failed to be read still gets its calls. Both objects are
        // created before either has its first frame, with the parent ahead of the child.
        Assert.Equal(["a created", "b created", "a first", "b first", "a frame", "b frame"], Note.Lines);
        Assert.StartsWith("Scene/Yard.scene.json, objects 1, add 1, Counted:", Assert.Single(lines).Text);
    }

    private sealed class Rooms : Template
    {
        protected override SceneObject Build(SceneObject? parent)
        {
            var scene = new SceneObject("scene", parent);
            new SceneObject("Gate", scene);
            return scene;
        }
    }

    /// <summary>
    /// Allows for the rounding of turns and inverse transforms, which exact equality would reject.
    /// </summary>
    private static void AssertNear(Vec3 expected, Vec3 actual) => Assert.True(Vec3.Distance(expected, actual) < 1e-4f, $"{expected} {actual}");
}
