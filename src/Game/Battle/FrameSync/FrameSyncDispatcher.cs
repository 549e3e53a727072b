using Frameward.Game.Battle.FrameSync.Commands;
using Frameward.Game.Battle.Session;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>Deserializes the commands in a network frame.</summary>
public sealed class FrameSyncDispatcher : Singleton<FrameSyncDispatcher>
{
    private readonly record struct CommandEntry(Type CommandType, Func<FrameSyncCmd> Create, MessageParser? PayloadParser, Type? PayloadType);

    private readonly Dictionary<FRAMESYNC_CMD_ID, CommandEntry> m_CmdMapDic = [];

    public FrameSyncDispatcher()
    {
        Register<BattleStartFrame, FrameSyncBattleStartNet>(FRAMESYNC_CMD_ID.BattleStart);
        Register<BattlePauseFrame, FrameSyncBattlePauseNet>(FRAMESYNC_CMD_ID.BattlePause);
        Register<MoveFrame, FrameSyncMoveNet>(FRAMESYNC_CMD_ID.Move);
        Register<MoveStopFrame>(FRAMESYNC_CMD_ID.MoveStop);
        Register<FreeSkillFrame, FrameSyncFreeSkillNet>(FRAMESYNC_CMD_ID.FreeSkill);
        Register<PlayerRebornFrame, FrameSyncPlayerRebornNet>(FRAMESYNC_CMD_ID.PlayerReborn);
        Register<PlayerLeaveFrame, FrameSyncPlayerLeaveNet>(FRAMESYNC_CMD_ID.PlayerLeave);
        Register<PlayerQuitFrame>(FRAMESYNC_CMD_ID.PlayerQuit);
        Register<ReconnectBeginFrame, ReconnectBeginNet>(FRAMESYNC_CMD_ID.ReconnectBegin);
        Register<ReconnectEndFrame, ReconnectEndNet>(FRAMESYNC_CMD_ID.ReconnectEnd);
        Register<ShapeShiftFrame, FrameSyncShapeShiftNet>(FRAMESYNC_CMD_ID.ShapeShift);
        Register<ShapeShiftStopFrame>(FRAMESYNC_CMD_ID.ShapeShiftStop);
        Register<ToggleAIFrame, FrameSyncToggleAINet>(FRAMESYNC_CMD_ID.ToggleAi);
        Register<CheckSumFrame, FrameSyncCheckSumNet>(FRAMESYNC_CMD_ID.CheckSum);
        Register<UseItemFrame, FrameSyncUseItem>(FRAMESYNC_CMD_ID.UseItem);
        Register<CustomMsgFrame, FrameSyncSendCustomMsg>(FRAMESYNC_CMD_ID.SendCustomMsg);
        Register<SystemAddBuffFrame, FrameSyncAddBuffNet>(FRAMESYNC_CMD_ID.SystemAddBuff);
        Register<FinishBattleFrame, FrameSyncFinishBattleNet>(FRAMESYNC_CMD_ID.SrvReqFinishBattle);
    }

    public void Register<T>(FRAMESYNC_CMD_ID cmdId) where T : FrameSyncCmd, new() =>
        m_CmdMapDic.TryAdd(cmdId, new CommandEntry(typeof(T), () => new T(), null, null));

    public void Register<T, TPayload>(FRAMESYNC_CMD_ID cmdId) where T : FrameSyncCmd, new() where TPayload : IMessage<TPayload>, new() =>
        m_CmdMapDic.TryAdd(cmdId, new CommandEntry(typeof(T), () => new T(), new MessageParser<TPayload>(() => new TPayload()), typeof(TPayload)));

    public Type? GetCmdType(FRAMESYNC_CMD_ID id) => m_CmdMapDic.GetValueOrDefault(id).CommandType;
    public Type? GetCmdInputType(FRAMESYNC_CMD_ID id) => m_CmdMapDic.GetValueOrDefault(id).PayloadType;

    /// <summary>Returns whether the payload of a serialized command is within the size limit. Logs an error if it is not.</summary>
    internal static bool CheckPayloadSize(FrameSyncPackage package)
    {
        if (package.Body.Length <= BattleLimits.MaxCommandBytes)
            return true;
        GameLog.LogError($"FrameSync: {package.Id} is ignored because its payload is too large: {package.Body.Length} bytes");
        return false;
    }

    /// <summary>Deserializes a command. Returns null if the command is unknown, too large or corrupted.</summary>
    public FrameSyncCmd? CreateFrameSyncCmd(uint frame, FrameSyncPackage package)
    {
        if (!CheckPayloadSize(package))
            return null;
        if (!m_CmdMapDic.TryGetValue(package.Id, out var entry))
        {
            GameLog.LogError($"FrameSync cmd is not exist: {package.Id}");
            return null;
        }
        IMessage? payload;
        try
        {
            payload = entry.PayloadParser?.ParseFrom(package.Body);
        }
        catch (InvalidProtocolBufferException exception)
        {
            GameLog.LogError($"FrameSync: the payload of {package.Id} in frame {frame} is damaged: {exception.Message}");
            return null;
        }
        var command = entry.Create();
        command.SetInputData(frame, (int)package.SeatPos, payload);
        return command;
    }

    public void Dispose()
    {
        m_CmdMapDic.Clear();
        m_Instance = null;
    }
}
