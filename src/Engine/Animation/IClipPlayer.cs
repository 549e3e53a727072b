namespace Frameward.Engine;

/// <summary>Provides the clip and playback time that determine a model's pose.</summary>
internal interface IClipPlayer
{
    AnimationClip? Clip { get; }

    /// <summary>The playback time of the clip in seconds.</summary>
    float Time { get; }

    /// <summary>The progress of the blend from the previous pose to this clip, from 0 to 1.</summary>
    float Blend { get; }

    /// <summary>Incremented each time a clip starts, so that restarts can be detected.</summary>
    int StartCount { get; }
}
