namespace Frameward.Game.Shell.Common;

/// <summary>Runs coroutines for classes that are not components. Each coroutine runs on its own object.</summary>
public class CoroutineInstance : Component
{
    public static Coroutine BeginCoroutine(IEnumerator<Wait> routine) => BeginCoroutine(routine, "Coroutine", false);

    public static Coroutine BeginCoroutine(IEnumerator<Wait> routine, string routineName) => BeginCoroutine(routine, "Coroutine-" + routineName, false);

    /// <param name="routine">The coroutine to run.</param>
    /// <param name="routineName">The name of the object that is created to run the coroutine.</param>
    /// <param name="dontDestroyOnLoas">Whether the coroutine continues when the scene changes.</param>
    public static Coroutine BeginCoroutine(IEnumerator<Wait> routine, string routineName, bool dontDestroyOnLoas) =>
        new SceneObject(routineName) { KeepOnSceneChange = dontDestroyOnLoas }.Add<CoroutineInstance>().ProcessWork(routine);

    /// <summary>Runs a coroutine on this component and destroys the object when it ends.</summary>
    public Coroutine ProcessWork(IEnumerator<Wait> routine) => StartCoroutine(RunAndDestroyObject(routine));

    private IEnumerator<Wait> RunAndDestroyObject(IEnumerator<Wait> routine)
    {
        // The object must be destroyed even if the coroutine throws an exception.
        try
        {
            yield return Wait.For(routine);
        }
        finally
        {
            SceneObject.Destroy();
        }
    }
}
