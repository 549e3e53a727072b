using System.Text.Json;

namespace Frameward.Presentation.Gallery;

/// <summary>Plays the effect on its object again and again, with a pause in between: to look at it.</summary>
public sealed class Encore : Component
{
    private float _pause;

    public override void Read(JsonElement settings) => _pause = settings.TryGetProperty("pause", out JsonElement pause) ? pause.GetSingle() : 0;

    protected override void OnEnable() => Object.Get<EffectInstance>()?.Ended.Add(() => StartCoroutine(Again()));

    private IEnumerator<Wait> Again()
    {
        yield return Wait.Seconds(_pause);
        Object.Get<EffectInstance>()?.Restart();
    }
}
