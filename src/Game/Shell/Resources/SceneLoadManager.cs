/*
 * Changes scenes in two stages run as coroutines: load the new scene, then clean up after the old
 * one. LoadScene starts LoadSceneSync, which calls World.Load and reports no progress, while
 * LoadSceneAsync first waits for AsyncLoading, which raises percentages along the way. Both end in
 * FinishLoading, which drops the progress listeners, unloads the bundles and only then runs the
 * callback. Listeners must therefore be added again before each asynchronous load.
 */
namespace Frameward.Game.Shell.Resources;

/// <summary>Switches to another scene, then unloads the asset bundles of the previous one.</summary>
public class SceneLoadManager : MonoSingleton<SceneLoadManager>
{
    /// <summary>Raised with the value 100 when <see cref="LoadSceneAsync"/> has loaded a scene. All listeners are removed after loading.</summary>
    public event Action<float>? LoadSceneProgressEvent;

    public void LoadScene(string sceneName, Action<object?[]>? loadCallback, object?[] args)
    {
        GameLog.Log("Load Scene: " + sceneName);
        StartCoroutine(LoadSceneSync(sceneName, loadCallback, args));
    }

    public IEnumerator<Wait> LoadSceneSync(string sceneName, Action<object?[]>? loadCallback, object?[] args)
    {
        World.Load(sceneName);
        yield return Wait.NextFrame;
        yield return Wait.For(FinishLoading(sceneName, loadCallback, args));
    }

    public IEnumerator<Wait> LoadSceneAsync(string sceneName, Action<object?[]>? loadCallback, object?[] args)
    {
        yield return Wait.For(AsyncLoading(World.LoadAsync(sceneName)));
        yield return Wait.For(FinishLoading(sceneName, loadCallback, args));
    }

    /// <summary>Waits until the scene has loaded, activates it and then raises <see cref="LoadSceneProgressEvent"/> with the value 100.</summary>
    public IEnumerator<Wait> AsyncLoading(SceneLoadRequest operation)
    {
        const float readyProgress = 0.89f;
        const int step = 5;
        int reportedPercent = 0;
        operation.AllowSceneActivation = false;
        // Activation is held back here, so the loop also ends at 0.89 instead of relying on IsDone
        // alone.
        while (!operation.IsDone && operation.Progress < readyProgress)
        {
            int target = (int)(operation.Progress * 100);
            // Catches up by at most 5 per frame and raises the value from before each step. With a
            // progress of 0.12 the target is 12: listeners get 0, 5 and 10, then reportedPercent
            // stops at 12, which is raised only if a later target is higher.
            while (reportedPercent < target)
            {
                LoadSceneProgressEvent?.Invoke(reportedPercent);
                reportedPercent = Math.Min(reportedPercent + step, target);
                yield return Wait.EndOfFrame;
            }
            yield return Wait.EndOfFrame;
        }
        operation.AllowSceneActivation = true;
        yield return Wait.EndOfFrame;
        LoadSceneProgressEvent?.Invoke(100);
        yield return Wait.EndOfFrame;
    }

    public override void Dispose()
    {
        base.Dispose();
        LoadSceneProgressEvent = null;
    }

    private IEnumerator<Wait> FinishLoading(string sceneName, Action<object?[]>? loadCallback, object?[] args)
    {
        // Must come after AsyncLoading has raised 100, or listeners would miss the final value.
        LoadSceneProgressEvent = null;
        AssetBundleManager.Instance.UnloadAll();
        yield return Wait.NextFrame;
        GameLog.Log("Load Scene Finished: " + sceneName);
        loadCallback?.Invoke(args);
    }
}
