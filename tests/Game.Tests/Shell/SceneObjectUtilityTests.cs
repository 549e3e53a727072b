/*
 * Checks the scene helpers: where singletons and coroutines get their host objects, how children
 * are found by name, and what a change of parent does to the position.
 */
namespace Frameward.Game.Tests.Shell;

public class SceneObjectUtilityTests : ShellTest
{
    private sealed class SampleSingleton : MonoSingleton<SampleSingleton>;

    [Fact]
    public void MonoSingletonsAreAddedToApplicationObject()
    {
        SampleSingleton first = SampleSingleton.Instance;
        Assert.Same(Host.SceneObject, first.SceneObject);
        // The singleton sits on the application object, so a scene change must not replace it.
        World.Load("Another");
        RunFrames(2);
        Assert.Same(first, SampleSingleton.Instance);
        first.Dispose();
        Assert.NotSame(first, SampleSingleton.Instance);

        Host.SceneObject.DestroyNow();
        // Without an application object, the singleton gets an object of its own, named after its
        // full type name.
        Assert.Equal(typeof(SampleSingleton).FullName, SampleSingleton.Instance.SceneObject.Name);
    }

    [Fact]
    public void CoroutineObjectIsDestroyedWhenRoutineEnds()
    {
        static IEnumerator<Wait> WaitOneFrame(bool throws)
        {
            yield return Wait.NextFrame;
            if (throws)
                throw new InvalidOperationException("on purpose");
        }
        Coroutine task = CoroutineInstance.BeginCoroutine(WaitOneFrame(false));
        // The routine that throws must lose its object just like the one that ends normally.
        CoroutineInstance.BeginCoroutine(WaitOneFrame(true), "Load");
        Assert.Equal(["Application", "Coroutine", "Coroutine-Load"], World.Roots.Select(o => o.Name));
        RunFrames(1);
        Assert.True(task.IsDone);
        Assert.Equal([Host.SceneObject], World.Roots);
    }

    [Fact]
    public void ChildSearchSkipsInactiveObjects()
    {
        var root = new SceneObject("root");
        // The hidden anchor is created first, so a search that ignored Active would return it.
        _ = new SceneObject("anchor", new SceneObject("hidden", root) { Active = false });
        var anchor = new SceneObject("anchor", new SceneObject("shown", root));
        Assert.Same(anchor, root.GetChildWithName("anchor"));
        Assert.Same(root, root.GetChildWithName("root"));
        // An object without a parent finds itself by name; this one, which has a parent, does not.
        Assert.Null(anchor.GetChildWithName("anchor"));
    }

    [Fact]
    public void ParentChangeCanResetPosition()
    {
        var child = new SceneObject("child") { Position = Vec3.One };
        child.ResetParent(new SceneObject("first"), false);
        Assert.Equal(Vec3.One, child.Position);
        child.ResetParent(new SceneObject("second"), true);
        Assert.Equal(Vec3.Zero, child.Position);
    }
}
