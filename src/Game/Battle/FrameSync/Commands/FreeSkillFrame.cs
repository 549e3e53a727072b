using Frameward.Game.Battle.Units.Heroes;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent when the player presses, drags or releases a skill button, or interrupts the current skill.</summary>
public sealed class FreeSkillFrame : FrameSyncCmd
{
    private static readonly FrameSyncFreeSkillNet _reusedPayload = new();

    public int SkillSlotId;
    public FREE_SKILL_ACTION Action;

    /// <summary>The angle in whole degrees.</summary>
    public int Angle;
    /// <summary>
    /// The coarse direction of the aiming stick: -1, 0 or 1 per axis. The aiming cursor moves only while this is not zero, but Angle determines its direction.
    /// </summary>
    public JoyVec JoyDir;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.FreeSkill;

    public override IMessage GetInputData() => FillPayload(new FrameSyncFreeSkillNet());

    internal override IMessage GetInputDataNonAlloc() => FillPayload(_reusedPayload);

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncFreeSkillNet)message!;
        SkillSlotId = payload.SkillSlotId;
        Action = (FREE_SKILL_ACTION)payload.Action;
        Angle = DecodeAngle(payload.Angle);
        JoyDir = payload.Joy is { } joy ? new JoyVec(joy.Key, joy.Value) : default;
    }

    public override void ResetValue() => (SkillSlotId, Action, Angle, JoyDir) = (0, FREE_SKILL_ACTION.Press, 0, default);

    public override void FireCommand() => GetHero()?.OnFreeSkillCommand(SkillSlotId, JoyDir, Action, Angle);

    public override string ToString() => $"{GetCmdId()}_skillSlotId:{SkillSlotId}_action:{Action}_angle:{Angle}";

    private FrameSyncFreeSkillNet FillPayload(FrameSyncFreeSkillNet payload)
    {
        (payload.SkillSlotId, payload.Action, payload.Angle) = (SkillSlotId, (int)Action, EncodeAngle(Angle));
        payload.Joy ??= new DoubleInt32Net();
        (payload.Joy.Key, payload.Joy.Value) = (JoyDir.x, JoyDir.y);
        return payload;
    }
}

public enum FREE_SKILL_ACTION
{
    Press = 0,
    Up = 1,
    Drag = 2,
    ManualBreak = 3,
}
