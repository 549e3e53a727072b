/*
 * Checks how singletons and coroutine runners attach to objects in the world, and how scene
 * objects are searched and moved to another parent. Frames advances the world, which lets
 * coroutines finish and their runner objects disappear.
 */
namespace Frameward.Game.Tests.Shell;

public class HostTests : ShellTest
{
    private sealed class Only : MonoSingleton<Only>;

    [Fact]
    public void SingleInstancesLiveOnTheApplicationObject()
    {
        Only first = Only.Instance;
        Assert.Same(Host.Object, first.Object);
        World.Load("Another");
        Frames(2);
        Assert.Same(first, Only.Instance);
        first.Dispose();
        Assert.NotSame(first, Only.Instance);

        // With the application object gone, a new instance gets an object of its own, named after
        // the type.
        Host.Object.DestroyNow();
        Assert.Equal(typeof(Only).FullName, Only.Instance.Object.Name);
    }

    [Fact]
    public void ARunnerLivesAsLongAsItsTask()
    {
        // The first step waits a frame, so both runners still exist when the roots are listed. The
        // failing runner must disappear just like the successful one.
        static IEnumerator<Wait> Steps(bool fail)
        {
            yield return Wait.NextFrame;
            if (fail)
                throw new InvalidOperationException("on purpose");
        }
        Coroutine task = CoroutineInstance.BeginCoroutine(Steps(false));
        CoroutineInstance.BeginCoroutine(Steps(true), "Load");
        Assert.Equal(["Application", "Coroutine", "Coroutine-Load"], World.Roots.Select(o => o.Name));
        Frames(1);
        Assert.True(task.IsDone);
        Assert.Equal([Host.Object], World.Roots);
    }

    [Fact]
    public void NamesAreFoundAmongActiveDescendants()
    {
        var root = new SceneObject("root");
        // This anchor comes first but has an inactive parent, so the search must pass over it.
        var first = new SceneObject("anchor", new SceneObject("hidden", root) { Active = false });
        var second = new SceneObject("anchor", new SceneObject("shown", root));
        Assert.Same(second, root.GetChildWithName("anchor"));
        Assert.Same(root, root.GetChildWithName("root"));
        Assert.Null(second.GetChildWithName("anchor"));
        second.Position = Vec3.One;
        // False keeps the local position under the new parent, and true resets it to zero.
        second.ResetParent(first, false);
        Assert.Equal(Vec3.One, second.Position);
        second.ResetParent(root, true);
        Assert.Equal(Vec3.Zero, second.Position);
    }
}
