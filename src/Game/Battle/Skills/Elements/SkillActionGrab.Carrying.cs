using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills.Elements;

// Movement of the grabbed units.
public partial class SkillActionGrab
{
    /// <summary>The target position of each unit. It is relative to the caster for GRAB_TOPOS, and a world position for GRAB_TO_TAG_POS.</summary>
    private readonly Dictionary<BattleActor, FVector3> m_ToPosTargets = [];

    /// <summary>The units that have reached their target position.</summary>
    private readonly List<BattleActor> m_EndTargets = [];

    /// <summary>The initial offset of each grabbed unit from the start of the path along which the units are carried.</summary>
    private readonly Dictionary<BattleActor, FVector3> posToBindDic = [];

    private FVector3 bindStartDir;
    private int faceDirection;
    private FVector3 m_CasterGrabPos;

    private FVector3 ChooseTargetPosition()
    {
        var range = m_Data.randomRange;
        if (m_Data.type == FRAME_GRAB_OPTYPE.GRAB_TOPOS)
            return m_Data.relativePos + new FVector3(GetRandomOffset(range.x), GetRandomOffset(range.y), 0);
        m_Actor.GetTagPos(m_Data.grabToPosTag, out var tagged);
        return tagged + new FVector3(GetRandomOffset(range.x), GetRandomOffset(range.y), GetRandomOffset(range.z));

        static int GetRandomOffset(int width) => BattleRandom.RandomRange(-width, width);
    }

    private void MoveGrabbedUnits()
    {
        if (targets.Count == 0)
            return;
        int step = m_Data.grabSpeed.i * new FFactor(m_Data.delta);
        for (int i = 0; i < targets.Count; i++)
        {
            var unit = targets[i];
            if (!unit.IsExist() || unit.IsDead()) // dead units lie on the ground, but stay in the list until the release
                continue;
            if (m_Data.HasTargetPositions)
                MoveTowardsTargetPosition(unit, step);
            else if (FindDestination(unit) is { } destination)
                unit.SetPosition(MoveTowards(unit.GetPosition(), destination, step, out _), false);
        }
        if (m_Data.isSyncCasterMove)
            MoveGrabbedUnitsWithCaster();
    }

    private FVector3? FindDestination(BattleActor unit)
    {
        var at = unit.GetPosition();
        return m_Data.type switch
        {
            FRAME_GRAB_OPTYPE.GRAB_TOAREACENTER => ProjectOntoForwardAxis(at) with { y = at.y },
            FRAME_GRAB_OPTYPE.GRAB_TOAERIAL => at with { y = unit.GetCacheBirthHeight() + m_Data.grabHeight.i },
            FRAME_GRAB_OPTYPE.GRAB_TOBIND => m_Actor.GetPosition()
                + AttachmentPointOffsets.GetOffset(m_Actor, m_Data.grabBind) - AttachmentPointOffsets.GetOffset(unit, m_Data.beGrabBind),
            _ => default(FVector3?),
        };
    }

    private FVector3 ProjectOntoForwardAxis(FVector3 point)
    {
        FVector3 forward = m_Actor.GetFoward(), way = point - m_Actor.GetPosition();
        var along = new FInt(forward.fx * way.fx + forward.fy * way.fy + forward.fz * way.fz);
        return m_Actor.GetPosition() + forward * along.factor;
    }

    /// <summary>Moves a unit towards its target position, ignoring walls. Units inside a wall are moved out when they are released.</summary>
    private void MoveTowardsTargetPosition(BattleActor unit, int step)
    {
        if (!m_ToPosTargets.TryGetValue(unit, out var targetPosition))
            return;
        if (m_Data.type == FRAME_GRAB_OPTYPE.GRAB_TOPOS)
            targetPosition = m_Actor.GetPosition() + targetPosition with { x = targetPosition.x * m_Actor.GetFaceDirection() };

        var next = MoveTowards(unit.GetPosition(), targetPosition, step, out bool hasArrived);
        if (hasArrived && m_EndTargets.Contains(unit))
            return;
        unit.ForceSetPosition(next, false);
        if (!hasArrived)
            return;
        m_EndTargets.Add(unit);
        unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaBeGrabShake, m_Actor.EntityIndex);
    }

    private static FVector3 MoveTowards(FVector3 from, FVector3 to, int step, out bool hasArrived)
    {
        var way = to - from;
        hasArrived = way.magnitude < step;
        return hasArrived ? to : from + way.Normalized * new FInt(step).factor;
    }

    private void MoveGrabbedUnitsWithCaster()
    {
        var move = m_Actor.GetPosition() - m_CasterGrabPos;
        m_CasterGrabPos = m_Actor.GetPosition();
        foreach (var unit in targets)
            if (!m_NewCacheList.Contains(unit.EntityIndex))
                GetActiveGrabbedState(unit)?.SetGrabMoveDelta(move);
    }

    /// <summary>
    /// Moves the grabbed units along the grab curve as a group. The group is rotated to match the direction from the caster to the current point of the curve.
    /// </summary>
    private void FollowBindDoAction(int frame)
    {
        int sample = frame - m_Data.sampleStartFrame;
        if (sample < 0 || sample >= m_Data.grabCurve.Length || frame > m_Data.sampleEndFrame)
            return;
        var point = m_Data.grabCurve[sample];
        var dir = new FVector3(point.fx * faceDirection, point.fy, point.fz);
        if (dir == FVector3.zero)
            return;

        var centre = m_Actor.GetPosition() + dir;
        if (bindStartDir == FVector3.zero)
        {
            bindStartDir = dir;
            foreach (var unit in targets)
                posToBindDic[unit] = unit.GetPosition() - centre;
        }
        var angle = FVector3.AngleInt(bindStartDir, dir) * -faceDirection;
        for (int i = targets.Count - 1; i >= 0; i = Math.Min(i, targets.Count) - 1)
            MoveOrReleaseGrabbedUnit(targets[i], centre, angle);
    }

    private void MoveOrReleaseGrabbedUnit(BattleActor unit, FVector3 centre, FFactor angle)
    {
        if (!unit.CanBeGrabbed())
        {
            ForceReleaseActorGrabed(unit);
            return;
        }
        if (!posToBindDic.TryGetValue(unit, out var offset))
            return;
        var targetPosition = centre + BattleHelper.RotateZ(offset, angle);
        unit.SetPosition(targetPosition with { y = Math.Max(targetPosition.y, 0) }, false);
        if (targetPosition.y < 0)
            ForceReleaseActorGrabed(unit);
    }
}
