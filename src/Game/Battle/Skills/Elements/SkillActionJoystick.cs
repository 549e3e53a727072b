using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Selects the active layer of the timeline based on the angle of the skill joystick.</summary>
public sealed class SkillActionJoystick : SkillAction<SkillActionJoystickData>
{
    private int m_JoystickSetLayer = 1;

    /// <summary>Selects the timeline layer that matches the joystick angle at the start of the cast.</summary>
    public override void StartAction(int frameIndex) => OnDragSkillJoystick(m_Actor.SkillController.CurFreeAngle);

    /// <summary>Resets the layer stored by this element, but does not change the active layer of the timeline.</summary>
    public override void ResetState() => m_JoystickSetLayer = 1;

    public void OnDragSkillJoystick(int angle)
    {
        if (!IsPlaying || !IsEnabled)
            return;
        if (m_Data.joystickType == JOYSTICK_TYPE.FixedForward && m_Actor.GetFaceDirection() < 0)
            angle = (angle >= 0 ? 180 : -180) - angle;
        if (angle < m_Data.minAngle || angle > m_Data.maxAngle)
            return;
        foreach (var band in m_Data.rangeList)
        {
            if (angle < band.fromAngle || angle >= band.toAngle)
                continue;
            ChangeSkillActionLayer(band.saLayer);
            return;
        }
    }

    public void ChangeSkillActionLayer(int layerMask)
    {
        if (layerMask == m_JoystickSetLayer)
            return;
        m_JoystickSetLayer = layerMask;
        m_Actor.SkillController.SetSkillActionPlayLayer(layerMask);
    }
}

/// <summary>
/// The settings of the skill joystick, which are also used by the skill button and the cursor. Distances are in ten-thousandths of a world unit.
/// </summary>
public sealed class SkillActionJoystickData(SkillActionJoystickItem item) : ISkillActionData
{
    public readonly JOYSTICK_TYPE joystickType = (JOYSTICK_TYPE)item.joystickType;
    public readonly int minAngle = item.minAngle;
    public readonly int maxAngle = item.maxAngle;
    public readonly FFactor moveSpeed = FFactor.NewVFactorF(item.moveSpeed, 1000); // world units per second
    /// <summary>The maximum distance between the cursor and its initial position in front of the caster.</summary>
    public readonly int moveRang = (int)(item.moveRang * FVector3.FloatPrecision);
    public readonly int initDistance = (int)(item.initDistance * FVector3.FloatPrecision);
    /// <summary>Whether to prevent the caster from turning while the player aims before the cast.</summary>
    public readonly bool isMovingDontTurn = item.isMovingDontTurn;
    public readonly string? cursorPreRes = item.cursorPreRes;
    /// <summary>How long the cursor remains visible after the player stops aiming, in ms.</summary>
    public readonly int cursorDeathDelay = item.cursorDeathDelay;
    public readonly JoystickRange[] rangeList = [.. item.rangItems.Select(band => new JoystickRange(band.fromAngle, band.toAngle, band.saLayer))];

    internal override void CollectPreloads(in PreloadCollector list) => list.AddEffect(cursorPreRes);
}

/// <summary>The timeline layer to play for a range of joystick angles. The end angle is exclusive.</summary>
public readonly record struct JoystickRange(int fromAngle, int toAngle, int saLayer);

public enum JOYSTICK_TYPE
{
    /// <summary>Joystick angles are relative to the caster's facing direction: 0 degrees is forward.</summary>
    FixedForward = 0,
    /// <summary>Joystick angles do not depend on the caster's facing direction: 0 degrees always points to the right.</summary>
    Free = 1,
    Cursor = 2,
}
