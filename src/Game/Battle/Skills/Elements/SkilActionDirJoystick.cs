using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Allows the player to move the caster during the skill, limited to the configured directions.</summary>
public sealed class SkilActionDirJoystick : SkillAction<SkillActionDirJoystickData>
{
    private bool m_ChangeDirAbility; // whether this element has enabled turning

    public override void StartAction(int frameIndex)
    {
        var control = m_Actor.SkillController;
        control.ClearResponDirJoyMask();
        control.SetResponDirJoyMask((m_Data.canMoveZ ? 1 : 0) | (m_Data.canMoveForward ? 2 : 0) | (m_Data.canMoveBack ? 4 : 0));
        control.SetResponseDirJoystick(true, m_Data.moveLayer, m_Data.stopMoveLayer);
        if (m_Data.isMovingCanTurn && control.GetDisableAbility(UNIT_ABILITY_TYPE.ChangeDirection))
        {
            control.RecoverAbility(UNIT_ABILITY_TYPE.ChangeDirection);
            m_ChangeDirAbility = true;
        }
        // Apply the movement restriction only while the skill controls the caster's movement. At other times, the restriction could force the caster to run
        // backwards.
        if (!m_Data.canMoveZ && control.IsComboSkillAction)
            ConstrainMovement();
    }

    public override void EndAction(int frameIndex)
    {
        var control = m_Actor.SkillController;
        control.SetResponseDirJoystick(false, 0, 0);
        // Only disable turning while the cast is still running. Otherwise, turning would stay disabled after the cast.
        if (m_ChangeDirAbility && control.IsComboSkillAction)
            control.DisableAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        m_ChangeDirAbility = false;
    }

    /// <summary>Redirects or stops the current movement if its direction is not allowed.</summary>
    private void ConstrainMovement()
    {
        int direction = MoveAngleDefine.GetHorizontalDirection(m_Actor.Angle.integer * 1000);
        bool isInDepth = direction == 0;
        if (m_Data.canMoveForward == m_Data.canMoveBack)
        {
            if (m_Data.canMoveForward && isInDepth)
                m_Actor.ClearMoveSpeed();
            return;
        }
        int allowedDirection = m_Data.canMoveForward ? m_Actor.GetFaceDirection() : -m_Actor.GetFaceDirection();
        if (isInDepth || direction == allowedDirection)
            m_Actor.Angle = new FFactor(90000 * allowedDirection, 1000);
        else
            m_Actor.StopMove();
    }
}

public sealed class SkillActionDirJoystickData(SkillActionDirJoystickItem item) : ISkillActionData
{
    /// <summary>Whether the caster can move in all directions. If true, canMoveForward and canMoveBack are ignored.</summary>
    public readonly bool canMoveZ = item.canMoveZ;
    /// <summary>Whether the caster can move forwards. If canMoveForward and canMoveBack are both false, all directions are allowed.</summary>
    public readonly bool canMoveForward = item.canMoveForward;
    /// <summary>Whether the caster can move backwards.</summary>
    public readonly bool canMoveBack = item.canMoveBack;
    /// <summary>
    /// The bit mask of the timeline layers that become active when a hero starts moving. If moveLayer or stopMoveLayer is 0, the active layers do not change.
    /// </summary>
    public readonly int moveLayer = item.moveLayer;
    /// <summary>The bit mask of the timeline layers that become active when a hero stops moving.</summary>
    public readonly int stopMoveLayer = item.stopMoveLayer;
    public readonly bool isMovingCanTurn = item.isMovingCanTurn;
}
