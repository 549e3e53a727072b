namespace Frameward.Engine;

/// <summary>Whoever tells a model how to stand.</summary>
internal interface IPoseSource
{
    AnimationClip? Clip { get; }

    /// <summary>Seconds that the clip has played.</summary>
    float Time { get; }

    /// <summary>How far the change from the pose before to this clip has come, from 0 to 1.</summary>
    float Blend { get; }

    /// <summary>Another number after each start of a clip.</summary>
    int StartCount { get; }
}
