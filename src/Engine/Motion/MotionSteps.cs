namespace Frameward.Engine;

/// <summary>What tweens, clip players, animators and effects do in a frame.</summary>
internal static class MotionSteps
{
    public static List<Animator> Animators { get; } = [];
    public static List<ClipPlayer> Players { get; } = [];
    public static List<EffectView> Effects { get; } = [];

    /// <summary>Their clocks advance and ends are reported.</summary>
    public static void Advance()
    {
        Tweens.Advance();
        foreach (ClipPlayer player in new Walk<ClipPlayer>(Players))
            player.Advance(Clock.Delta);
        foreach (Animator animator in Animators)
            animator.Advance(Clock.Delta);
        foreach (EffectView effect in new Walk<EffectView>(Effects))
            effect.Advance(Clock.Delta);
    }

    public static void Reset()
    {
        Tweens.Reset();
        Animators.Clear();
        Players.Clear();
        Effects.Clear();
    }
}
