namespace Frameward.Game.Battle.States.Motions;

/// <summary>Runs motions one after another.</summary>
public sealed class MotionSequence : Motion
{
    private Queue<Motion> m_MotionQueue = new();
    private Motion? m_Running;

    private MotionSequence() => m_Duration = int.MaxValue;

    public static MotionSequence Create(List<Motion> motions) => new() { m_MotionQueue = new Queue<Motion>(motions) };

    protected override void OnStart() => StartNextMotion();

    protected override void onUpdate(int deltaTime)
    {
        if (m_Running is not { } motion || !motion.IsRunning())
            StartNextMotion();
    }

    private void StartNextMotion()
    {
        if (m_MotionQueue.TryDequeue(out m_Running))
            m_Control.RunMotion(m_Running);
        else
            Stop();
    }
}
