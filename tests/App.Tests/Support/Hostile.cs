/*
 * Builds random protocol messages from one seeded generator, so the same seed and the same order
 * of calls give the same messages. Command, ServersCommand and Answer roll for a kind of message
 * and fill it from AnyNumber, AnyText, AnyGrants or Gifts. Frame packs commands until it reaches a
 * count or a size. Job copies a sound request, replaces its recorded frames with such frames, and
 * may then change one more thing, such as the crowd, the buffs or the number of steps.
 */
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Well-formed messages that ask for too much, or for nonsense: what a peer says who knows the protocol and means harm.</summary>
public sealed class Hostile(int seed)
{
    /// <summary>
    /// MostBytes is 16,384. Frame stays below twice that, and Gifts goes up to 100 less before its
    /// prefix.
    /// </summary>
    private const int MostBytes = 16 << 10, Halo = 1501;

    /// <summary>As many as a verifier plays in one frame of its own. The last of these also clears the battle away, and is not measured.</summary>
    private const int StepsOfFrame = 55;

    /// <summary>
    /// The second argument of Range is a count, so this covers 1001 to 1034.
    /// </summary>
    private static readonly int[] Buffs = [.. Enumerable.Range(1001, 34), 1051, 1061, 1062, 1071, 1072, 1081, 1082, 1083, 1084, 1085, Halo];
    private static readonly int[] Scripts = [101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111, 201, 202, 203, 204];
    /// <summary>
    /// The numbers include both ends of int, and 99999999999, which fits in no int.
    /// </summary>
    private static readonly string[] Words = ["buff", "pandora", "x", "0", "1", "2147483647", "-2147483648", "1002", "102", "99999999999", "", " "];

    private readonly Random _dice = new(seed);

    /// <summary>
    /// The cast in the first arm gives the whole switch its type. Two of the eight rolls lead to a
    /// skill, so skills come twice as often as any other single arm.
    /// </summary>
    public FrameSyncPackage Command() => (_dice.Next(8) switch
    {
        0 => (FrameSyncCmd)new MoveFrame { Degree = AnyNumber(), IsRun = OneIn(2) },
        1 or 2 => new FreeSkillFrame
        {
            SkillSlotId = AnyNumber(),
            Action = (FREE_SKILL_ACTION)(OneIn(3) ? AnyNumber() : _dice.Next(4)),
            Angle = AnyNumber(),
            JoyDir = new JoyVec(AnyNumber(), AnyNumber()),
        },
        3 => new UseItemFrame { ConfigId = AnyNumber(), Count = AnyNumber() },
        4 => new PlayerRebornFrame { TargetUid = (ulong)_dice.Next(10000, 10004) },
        5 => new ToggleAIFrame { IsToggle = OneIn(2) },
        6 => new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = Gifts() },
        _ => new CustomMsgFrame { MsgType = AnyMessage(), Args = AnyText() },
    }).ToPackage((uint)_dice.Next(3), 0);

    /// <summary>Also what only a server may give, as it can stand in a forged record.</summary>
    public FrameSyncPackage ServersCommand() => _dice.Next(20) switch
    {
        0 => new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.Tb80BreakTower, Args = AnyText() }.ToPackage(0, 0),
        1 => new FrameSyncPackage
        {
            Id = FRAMESYNC_CMD_ID.SystemAddBuff,
            Body = new FrameSyncAddBuffNet { BuffList = { AnyGrants() }, UniBuffList = { AnyGrants() } }.ToByteString(),
        },
        2 => new FrameSyncPackage { Id = (FRAMESYNC_CMD_ID)AnyNumber(), SeatPos = (uint)AnyNumber(), Body = ByteString.CopyFromUtf8(AnyText()) },
        _ => Command(),
    };

    /// <summary>Mostly a few commands, sometimes as many as a datagram holds.</summary>
    public FrameSyncRspNet Frame(uint id, Func<FrameSyncPackage> command)
    {
        var frame = new FrameSyncRspNet { Id = id };
        // One frame in fifty may take up to 5000 commands, so that the size can end it first. The
        // others take 1 to 5.
        int most = OneIn(50) ? 5000 : _dice.Next(1, 6);
        // The condition does the work: it draws a command and adds its size plus 3 to the sum. The
        // command that brings the sum to 32,768 or more is drawn but left out, and ends the frame.
        // The count is tested first, so a full frame draws nothing more.
        for (int bytes = 0; frame.Package.Count < most && command() is var next && (bytes += next.CalculateSize() + 3) < 2 * MostBytes;)
            frame.Package.Add(next);
        return frame;
    }

    /// <summary>
    /// Eight times in nine RetCode is plainly 0, so most of these reconnects report no error code.
    /// MaxFrameId lies 0 to 32,999 above lastFrame.
    /// </summary>
    public byte[] Answer(uint lastFrame) => _dice.Next(8) switch
    {
        0 or 1 => Envelope.ToBytes(CSMsgId.ScReconnectBattle,
            new ReconnectBattleRspNet { RetCode = OneIn(9) ? AnyNumber() : 0, SessionId = AnyNumber(), MaxFrameId = lastFrame + (uint)_dice.Next(33_000) }),
        2 => Envelope.ToBytes(CSMsgId.ScEndLoading, new EndLoadingRspNet { AllFinished = true }),
        3 => Envelope.ToBytes(CSMsgId.ScStartFrameSync, new StartFrameSyncRspNet { AllFinished = true }),
        4 => Envelope.ToBytes(CSMsgId.ScUseItemInBattle, new UseItemInBattleRspNet { ConfigId = AnyNumber(), Count = AnyNumber() }),
        5 => Envelope.ToBytes(CSMsgId.ScKillMonster, new KillMonsterRspNet { Uid = (ulong)AnyNumber(), IsRequire = true }),
        6 => Envelope.ToBytes(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = 10001, Progress = AnyNumber() }),
        _ => Envelope.ToBytes(CSMsgId.ScEnterLevel, new EnterLevelRspNet { LevelId = AnyNumber(), BattleInfo = new BattleInfo() }),
    };

    /// <summary>A job that has been changed in a few places, each to its worst.</summary>
    public BattleVerifyReqNet Job(BattleVerifyReqNet sound)
    {
        // Clone copies deeply, so the sound job stays as it was and can serve for many calls.
        // Record and level below point into the copy.
        var job = sound.Clone();
        var (record, level) = (job.RecordInfo, job.RecordInfo.BattleInfo.LevelInfo);
        uint lastCommand = (uint)_dice.Next(1, 100);
        // With lastCommand from 1 to 99, this gives 56 to 154 steps.
        record.MaxFrameId = lastCommand + StepsOfFrame;
        record.FrameList.Clear();
        // Ids start at 1, rise by 1 to 59 and stay below lastCommand, so a lastCommand of 1 leaves
        // no frames. The size is tested before a frame is added, so the last one may pass 409,600
        // bytes.
        for (uint id = 1; id < lastCommand && record.CalculateSize() < 400 << 10; id += (uint)_dice.Next(1, 60))
            record.FrameList.Add(Frame(id, ServersCommand));
        // Rolls 7 to 11 match no case, and neither does 6 when its condition fails, so many jobs
        // differ only in their frames.
        switch (_dice.Next(12))
        {
            case 0:
                // The cast turns negative numbers into huge ones: -1 becomes 4,294,967,295.
                record.MaxFrameId = OneIn(10) ? PeerBounds.MostSteps : (uint)AnyNumber();
                break;
            case 1:
                level.BuffList.Add(AnyGrants());
                break;
            case 2:
                (level.MonsterAtkFactor, level.MonsterHpFactor, level.StartHp, level.GuildActBufferId, level.GuildActBuffLv) =
                    (AnyNumber(), AnyNumber(), AnyNumber(), Any(Buffs), AnyNumber());
                break;
            case 3:
                AddCrowd(level, _dice.Next(2000));
                break;
            case 4:
                // Adds the first player up to 99 more times, as the same object, so the entries
                // agree in every field.
                record.BattleInfo.PlayerList.Add(Enumerable.Repeat(record.BattleInfo.PlayerList[0], _dice.Next(100)));
                break;
            case 5:
                // Goes in front of a frame that may also have the id 1, so the record can hold
                // that id twice.
                record.FrameList.Insert(0, new FrameSyncRspNet
                {
                    Id = 1,
                    Package = { new CustomMsgFrame
                { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = Gifts(400 << 10) }.ToPackage(0, 0) }
                });
                break;
            case 6 when OneIn(5): // it takes as long as a hundred others
                AddCrowd(level, PeerBounds.MostMonstersOfPhase * 9 / 10);
                level.BuffList.Add(new BattleBuffInfo { AttachType = (int)ServerBuffAttachType.AllMonster, BuffId = Halo, Count = PeerBounds.MostServerBuffs });
                break;
        }
        return job;
    }

    private static void AddCrowd(BattleLevelInfo level, int count)
    {
        var phases = level.RoomInfos.Select(room => room.SceneInfo).SelectMany(scene => scene.NormalList.Concat(scene.BossList));
        var groups = phases.SelectMany(phase => phase.EntityList).SelectMany(entity => entity.MonsterGroupList);
        // Only the first group that has a monster grows, by copies of its first one. Without such
        // a group nothing changes.
        if (groups.FirstOrDefault(group => group.MonsterList.Count > 0) is { } crowd)
            crowd.MonsterList.Add(Enumerable.Repeat(crowd.MonsterList[0], count));
    }

    /// <summary>As many buffs and scripts as the text holds, for all heroes or one unit.</summary>
    private string Gifts(int bytes = 0)
    {
        // 0 asks for a random length: 16,284 in one case of five, otherwise 0 to 199, which may be
        // too short for even one gift.
        if (bytes == 0)
            bytes = OneIn(5) ? MostBytes - 100 : _dice.Next(200);
        string gift = OneIn(3) ? "pandora:" + Any(Scripts) : "buff:" + Any(Buffs);
        // The 1 stands for the comma. "buff:1001" has 9 characters, so 199 bytes hold 199 / 10 =
        // 19 gifts. The prefix comes on top.
        return (OneIn(2) ? "a:1|" : $"a:0:{int.MinValue + _dice.Next(60)}|") + string.Join(',', Enumerable.Repeat(gift, bytes / (gift.Length + 1)));
    }

    /// <summary>
    /// The dice for the entries roll only when the list is read, so reading it twice would give
    /// different buffs.
    /// </summary>
    private IEnumerable<BattleBuffInfo> AnyGrants() => Enumerable.Range(0, _dice.Next(40)).Select(_ => new BattleBuffInfo
    {
        AttachType = _dice.Next(6),
        BuffId = Any(Buffs),
        BuffUid = _dice.Next(9),
        Count = OneIn(3) ? AnyNumber() : _dice.Next(30),
    });

    /// <summary>
    /// The upper bound is exclusive, so Tb80BreakTower never comes from here. ServersCommand adds
    /// it on its own.
    /// </summary>
    private FRAME_CUSTOM_TYPE AnyMessage() => (FRAME_CUSTOM_TYPE)_dice.Next(-1, (int)FRAME_CUSTOM_TYPE.Tb80BreakTower);

    private string AnyText() => string.Concat(Enumerable.Range(0, _dice.Next(12)).Select(_ => Any(Words) + ":|,=:"[_dice.Next(5)]));

    /// <summary>
    /// Half of the rolls give a fixed extreme, -1 or 0. The rest give small numbers, 360,001, or
    /// any int from 0 up to just below the greatest.
    /// </summary>
    private int AnyNumber() => _dice.Next(8) switch
    {
        0 => int.MinValue,
        1 => int.MaxValue,
        2 => -1,
        3 => 0,
        4 => _dice.Next(-20, 100),
        5 => 360_001,
        6 => _dice.Next(),
        _ => _dice.Next(1, 9),
    };

    private bool OneIn(int cases) => _dice.Next(cases) == 0;

    private T Any<T>(T[] choices) => choices[_dice.Next(choices.Length)];
}
