namespace Frameward.Game.Shell.Common;

/// <summary>Runs a task for code that has no component of its own, on an object that lives as long as the task.</summary>
public class CoroutineInstance : Component
{
    public static Coroutine BeginCoroutine(IEnumerator<Wait> routine) => BeginCoroutine(routine, "Coroutine", false);

    public static Coroutine BeginCoroutine(IEnumerator<Wait> routine, string routineName) => BeginCoroutine(routine, "Coroutine-" + routineName, false);

    /// <param name="routine">What it does.</param>
    /// <param name="routineName">The name of the object, as it stands.</param>
    /// <param name="dontDestroyOnLoas">Go on when the scene changes.</param>
    public static Coroutine BeginCoroutine(IEnumerator<Wait> routine, string routineName, bool dontDestroyOnLoas) =>
        new SceneObject(routineName) { KeepOnSceneChange = dontDestroyOnLoas }.Add<CoroutineInstance>().ProcessWork(routine);

    /// <summary>Runs a task here; its end destroys this object.</summary>
    public Coroutine ProcessWork(IEnumerator<Wait> routine) => StartCoroutine(RunAndDestroy(routine));

    private IEnumerator<Wait> RunAndDestroy(IEnumerator<Wait> routine)
    {
        // An error in the routine ends this too, and the object must still go.
        try
        {
            yield return Wait.For(routine);
        }
        finally
        {
            Object.Destroy();
        }
    }
}
