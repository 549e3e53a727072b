namespace Frameward.Engine;

/// <summary>Mixes all playing sounds.</summary>
public sealed class SoundMix;
