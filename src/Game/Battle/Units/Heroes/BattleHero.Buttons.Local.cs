using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units.Heroes;

// Sends the local player's skill button input as frame commands. The hero only reacts when a command is executed.
public partial class BattleHero
{
    private const int WishingPoolNpcType = 21, DodgeSlotId = 8, EditorDodgeSlotId = 80;

    // Slots of the skill buttons that the local player is holding. The corresponding commands may not have been executed yet.
    private readonly List<int> _pressedSkillSlots = [];

    /// <summary>The last aiming direction that was sent, its command, and the time at which the command is considered lost.</summary>
    private (JoyVec Direction, FrameSyncCmd Command, uint Until)? _pendingAim;

    private SkillPressBuffer SkillPresses => field ??= new(this);

    private uint? _lastMissedFrame;

    /// <summary>The game only sends the Attack command, which it uses for all skill buttons. The other handlers are unused.</summary>
    private (InputCmd Cmd, InputActionDelegate Handler)[] InputHandlers =>
    [
        (InputCmd.Left, OnMoveLeft), (InputCmd.Right, OnMoveRight), (InputCmd.Top, OnMoveUp), (InputCmd.Bottom, OnMoveDown),
        (InputCmd.Attack, OnAttack), (InputCmd.SkillSlot0, OnSkillSlot0), (InputCmd.SkillSlot1, OnSkillSlot1), (InputCmd.SkillSlot2, OnSkillSlot2),
        (InputCmd.SkillSlot3, OnSkillSlot3), (InputCmd.SkillSlot4, OnSkillSlot4), (InputCmd.Dodge, OnDodge), (InputCmd.Pickup, OnInteraction),
    ];

    public void InitPlayerControl()
    {
        if (!IsMainActor())
            return;
        foreach (var (cmd, handler) in InputHandlers)
            InputManager.Instance.AddBattleOnKeyEvent(cmd, handler);
    }

    public void ClearPlayerControl()
    {
        if (!IsMainActor())
            return;
        foreach (var (cmd, handler) in InputHandlers)
            InputManager.Instance.RemoveBattleOnKeyEvent(cmd, handler);
    }

    public void PressSkillJoystick(int slotId) => OnSkillButton(slotId, InputStatus.Down, 0);

    /// <summary>Handles input from the aiming stick of a skill button. If the direction is zero, the target cursor stops moving.</summary>
    public void UpdateSkillJoyDir(int slotId, JoyVec dir, int angle)
    {
        var frames = FrameSyncMgr.Instance;
        uint now = FrameSyncDefine.GetRealtimeSincStartup();
        if (_pendingAim is { } pending && (frames.HasExecuted(pending.Command) || now >= pending.Until))
            _pendingAim = null;
        if (dir == (_pendingAim?.Direction ?? m_SkillJoyMoveDir) || !frames.CanAcceptCommands)
            return;
        FrameSyncCmd command = dir == JoyVec.zero ? new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.StopSkillJoyMove }
            : new FreeSkillFrame { SkillSlotId = slotId, Action = FREE_SKILL_ACTION.Drag, Angle = angle, JoyDir = dir };
        _pendingAim = (dir, command, now + CommandTimeoutMs);
        frames.SendFrameCommand(command);
    }

    /// <summary>Sends the buffered presses of skill buttons that have an effect in the next logic step. Called before each logic step.</summary>
    internal void SendSkillPresses() => SkillPresses.Update();

    /// <summary>Sends the joystick settings of the first skill in each slot to the skill buttons.</summary>
    public void InitSkillJoystick()
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.NotifySkillJoystick(0);
    }

    /// <summary>Tells the UI which of the skill buttons in m_SlotIds are enabled.</summary>
    public void UpdateSkillSlots()
    {
        if (IsMainActor())
            GameLuaBridge.UpdateSlotSkillStatus(m_SlotIds, m_SlotStatusList);
    }

    public void SetSlotVisibleWithSlotId(int slotId, bool isShow, int duration)
    {
        if (IsMainActor() && m_ComboSkills.ContainsKey(slotId))
            GameLuaBridge.BattleViewSetSlotVisible(slotId, isShow, duration);
    }

    public void SetSlotVisibleWithSkillId(int skillId, bool isShow)
    {
        foreach (var (slotId, slot) in m_ComboSkills)
            if (slot.GetSkill(skillId, true, true) != null)
                SetSlotVisibleWithSlotId(slotId, isShow, -1);
    }

    /// <summary>
    /// Resends button releases that were lost while the client was disconnected. Waits until the missed frames have been executed, because they may already
    /// contain these releases.
    /// </summary>
    private void ResendLostButtonReleasesIfNeeded()
    {
        if (_lastMissedFrame is not { } frame || FrameSyncMgr.Instance.GetCurRunFrame < frame)
            return;
        _lastMissedFrame = null;
        foreach (var (slotId, slot) in m_ComboSkills)
            if (slot.IsPressing && !_pressedSkillSlots.Contains(slotId))
                SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Up, slot.DragAngle);
    }

    private FreeSkillFrame SendFreeSkillCommand(int slotId, FREE_SKILL_ACTION action, int angle)
    {
        var command = new FreeSkillFrame { SkillSlotId = slotId, Action = action, Angle = angle };
        FrameSyncMgr.Instance.SendFrameCommand(command);
        return command;
    }

    /// <summary>Updates the displayed positions of the target cursors.</summary>
    private void UpdateSkillGraphic(int delta, float lerpValue)
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.UpdateGraphic(delta, lerpValue);
    }

    private void OnMoveLeft(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnMoveKey(status, new Vec2(-1, 0));
    private void OnMoveRight(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnMoveKey(status, new Vec2(1, 0));
    private void OnMoveUp(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnMoveKey(status, new Vec2(0, 1));
    private void OnMoveDown(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnMoveKey(status, new Vec2(0, -1));

    private void OnSkillSlot0(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnSkillButton(0, status, data);
    private void OnSkillSlot1(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnSkillButton(1, status, data);
    private void OnSkillSlot2(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnSkillButton(2, status, data);
    private void OnSkillSlot3(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnSkillButton(3, status, data);
    private void OnSkillSlot4(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnSkillButton(4, status, data);
    private void OnDodge(InputStatus status, int data, ReadOnlySpan<EventArg> args) => OnSkillButton(DodgeSlotId, status, data);

    /// <summary>Handles all skill buttons, not only the basic attack. args[0] is the slot id.</summary>
    private void OnAttack(InputStatus status, int data, ReadOnlySpan<EventArg> args)
    {
        if (!args.IsEmpty)
            OnSkillButton(args[0].Int, status, data);
    }

    // Logs an error if the nearby wishing pool has reached its interaction limit. Has no other effect.
    private void OnInteraction(InputStatus status, int data, ReadOnlySpan<EventArg> args)
    {
        if (status == InputStatus.Up && IsAlive() && nearNpc is { NpcData.config.functionType: WishingPoolNpcType })
            nearNpc.CanInteractive();
    }

    private void OnSkillButton(int slotId, InputStatus status, int angle)
    {
        bool isSent = true; // whether the simulation has received the press
        if (status == InputStatus.Up)
        {
            _pressedSkillSlots.Remove(slotId);
            isSent = SkillPresses.Release(slotId, angle);
        }
        else if (status == InputStatus.Down && !_pressedSkillSlots.Contains(slotId))
        {
            _pressedSkillSlots.Add(slotId);
        }
        else if (status == InputStatus.LongPress && slotId == (int)SKILL_SLOT.Normal)
        {
            SkillPresses.HoldAttack();
        }
        if (status == InputStatus.Down && GetComboSkill(slotId) is { } slot)
            SkillPresses.Add(slot, angle); // a dead hero casts the skill if he is revived in time
        if (!IsAlive())
            return;
        switch (status)
        {
            case InputStatus.Up when isSent:
                SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Up, angle);
                break;
            case InputStatus.Up:
                AIOperationCheck(); // the player takes control from the AI agent, even if the press is never sent
                break;
            case InputStatus.Drag:
                SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.Drag, angle);
                break;
            case InputStatus.ManualBreak:
                SendFreeSkillCommand(slotId, FREE_SKILL_ACTION.ManualBreak, angle);
                break;
        }
    }
}
