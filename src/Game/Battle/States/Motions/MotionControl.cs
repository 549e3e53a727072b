using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States.Motions;

/// <summary>Updates the active motions of a unit, such as interpolated movement and scaling.</summary>
public sealed class MotionControl(BattleUnit owner) : UnitControl(owner)
{
    private readonly List<Motion> m_MotionList = [];

    public void RunMotion(Motion motion)
    {
        motion.Start(this);
        m_MotionList.Add(motion);
    }

    public void Update(int deltaTime)
    {
        // A motion that ends during this update stays in the list until the next update.
        int stoppedCount = 0;
        for (int i = 0; i < m_MotionList.Count; i++)
        {
            var motion = m_MotionList[i];
            if (!motion.IsRunning())
            {
                stoppedCount++;
                continue;
            }
            if (!motion.IsPause())
                motion.Update((FFactor.NewVFactor(deltaTime * 1000L, 1000L) * motion.GetSpeed()).integer);
            if (stoppedCount > 0)
                m_MotionList[i - stoppedCount] = motion;
        }
        if (stoppedCount > 0)
            m_MotionList.RemoveRange(m_MotionList.Count - stoppedCount, stoppedCount);
    }

    public void Pause()
    {
        foreach (var motion in m_MotionList)
            if (motion.IsRunning())
                motion.Pause();
    }

    public void Resume()
    {
        foreach (var motion in m_MotionList)
            if (motion.IsRunning() && motion.IsPause())
                motion.Resume();
    }

    public void StopAll()
    {
        foreach (var motion in m_MotionList)
            motion.Stop();
    }

    public Motion? GetRunningMotion() => m_MotionList.Find(motion => motion.IsRunning());
    public List<Motion> GetMotionList() => m_MotionList;
    public static bool CanRemove(Motion motion) => !motion.IsRunning();

    public override void Dispose()
    {
        base.Dispose();
        foreach (var motion in m_MotionList)
            motion.Dispose();
        m_MotionList.Clear();
    }
}
