/*
 * Steps tweens first, so that the values they set are in place before players, animators and
 * effects advance in the same frame.
 */
namespace Frameward.Engine;

/// <summary>Updates tweens, animation players, animators and effects once per frame.</summary>
internal static class AnimationSystem
{
    public static List<Animator> Animators { get; } = [];
    public static List<AnimationPlayer> Players { get; } = [];
    public static List<EffectInstance> Effects { get; } = [];

    /// <summary>Advances all animations and raises their end events.</summary>
    public static void Advance()
    {
        Tweens.Advance();
        foreach (AnimationPlayer player in new SnapshotEnumerator<AnimationPlayer>(Players))
            player.Advance(Clock.DeltaTime);
        // Animator.OnEnable and OnDisable change this list, so nothing that Animator.Advance calls
        // may enable or disable an animator, or the enumeration throws.
        foreach (Animator animator in Animators)
            animator.Advance(Clock.DeltaTime);
        foreach (EffectInstance effect in new SnapshotEnumerator<EffectInstance>(Effects))
            effect.Advance(Clock.DeltaTime);
    }

    public static void Reset()
    {
        Tweens.Reset();
        Animators.Clear();
        Players.Clear();
        Effects.Clear();
    }
}
