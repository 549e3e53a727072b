namespace Frameward.Game.Battle.States.Motions;

/// <summary>Base class of purely visual motions, which do not affect the simulation.</summary>
public abstract class MotionSimple : Motion
{
    protected SceneObject? m_TargetObject;
}

/// <summary>Unused. Moves a scene object by an offset over time.</summary>
public sealed class MotionSimpleMoveBy : MotionSimple
{
    private Vec3 m_LerpPos;

    public static MotionSimpleMoveBy Create(SceneObject target, int duration, Vec3 offset, int delay) =>
        new() { m_TargetObject = target, m_Duration = duration, m_LerpPos = offset, m_Delay = delay };

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_TargetObject.Exists())
            m_TargetObject!.Position += m_LerpPos * ((float)deltaTime / m_Duration);
    }
}

/// <summary>Unused. Changes the scale of a scene object by a given amount over time.</summary>
public sealed class MotionSimpleScaleBy : MotionSimple
{
    private float m_DeltaScale;

    public static MotionSimpleScaleBy Create(SceneObject target, int duration, FInt change, int delay) =>
        new() { m_TargetObject = target, m_Duration = duration, m_DeltaScale = change.scalar, m_Delay = delay };

    protected override void OnProgress(int deltaTime, FFactor progress)
    {
        if (m_TargetObject.Exists())
            m_TargetObject!.Scale += Vec3.One * (m_DeltaScale * deltaTime / m_Duration);
    }
}
