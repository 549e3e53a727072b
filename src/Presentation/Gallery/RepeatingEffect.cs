namespace Frameward.Presentation.Gallery;

/// <summary>Repeats the effect on this object, with a pause after each run.</summary>
public sealed class RepeatingEffect : Component
{
    private float _pauseSeconds;

    public override void Read(JsonObjectReader settings) => _pauseSeconds = settings.GetFloat("pause");

    protected override void OnEnable() => SceneObject.Get<EffectInstance>()?.Ended.Add(() => StartCoroutine(RestartAfterDelay()));

    private IEnumerator<Wait> RestartAfterDelay()
    {
        yield return Wait.Seconds(_pauseSeconds);
        SceneObject.Get<EffectInstance>()?.Restart();
    }
}
