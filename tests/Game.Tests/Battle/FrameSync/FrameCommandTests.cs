using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Tests.Battle.FrameSync;

public class FrameCommandTests
{
    public static TheoryData<FrameSyncCmd, string> Commands => new()
    {
        { new MoveFrame { Degree = -90000, IsRun = true }, "Move_degree:-90000_isRun:True" },
        { new MoveFrame { Degree = 360000 }, "Move_degree:360000_isRun:False" },
        { new FreeSkillFrame { SkillSlotId = 8, Action = FREE_SKILL_ACTION.Drag, Angle = -45, JoyDir = new JoyVec(1, -1) },
        "FreeSkill_skillSlotId:8_action:Drag_angle:-45" },
        { new BattlePauseFrame { IsPaused = true }, "BattlePause_isPause:True" },
        { new ToggleAIFrame { IsToggle = true }, "ToggleAi_isAiEnable:True" },
        { new UseItemFrame { ConfigId = 5, Count = 2 }, "UseItem_configId:5_count:2" },
        { new PlayerRebornFrame { TargetUid = ulong.MaxValue }, "PlayerReborn_rebornUid:18446744073709551615" },
        { new MoveStopFrame(), "MoveStop" },
    };

    [Theory]
    [MemberData(nameof(Commands))]
    public void CommandSurvivesPackageRoundTrip(FrameSyncCmd command, string text)
    {
        var parsed = FrameSyncDispatcher.Instance.CreateFrameSyncCmd(7, command.ToPackage(3, 0));
        Assert.Equal((text, 7u, 3), (parsed!.ToString(), parsed.GetFrameId(), parsed.GetSeat()));
        Assert.Equal(command.GetInputData(), parsed.GetInputData());
    }

    [Fact]
    public void UnknownOrMalformedPackageCreatesNoCommand()
    {
        Assert.Null(FrameSyncDispatcher.Instance.CreateFrameSyncCmd(1, new FrameSyncPackage { Id = (FRAMESYNC_CMD_ID)99 }));
        Assert.Null(FrameSyncDispatcher.Instance.CreateFrameSyncCmd(1, new FrameSyncPackage { Id = FRAMESYNC_CMD_ID.Move, Body = ByteString.CopyFrom(0xff) }));
    }
}
