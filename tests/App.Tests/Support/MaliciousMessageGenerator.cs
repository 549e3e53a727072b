/*
 * Generates random protocol messages for tests, with all choices drawn from one seeded Random, so
 * a result can be repeated only with the same seed and the same sequence of calls. CreateCommand
 * and CreateCommandForRecording produce single commands, which CreateFrame collects into a frame
 * within a count and a size limit. CreateVerificationRequest clones a valid request, fills its
 * recording with such frames and may then alter one further part. CreateServerMessage works
 * separately and returns encoded envelopes. The private methods at the end supply the numbers,
 * texts, buffs and arguments.
 */
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Creates messages that an attacker could send: well-formed, but with extreme or invalid values.</summary>
public sealed class MaliciousMessageGenerator(int seed)
{
    /// <summary>
    /// MaxBytes equals 16,384. It sets the scale for frames and argument strings, but the recording
    /// and its largest command use their own limit of 400 &lt;&lt; 10.
    /// </summary>
    private const int MaxBytes = 16 << 10, AuraBuffId = 1501;

    /// <summary>The number of logic steps to record after the last command, so that its effects are also measured.</summary>
    private const int StepsAfterLastCommand = 55;

    /// <summary>
    /// Range takes a start and a count, so the first 34 ids are 1001 to 1034.
    /// </summary>
    private static readonly int[] BuffIds = [.. Enumerable.Range(1001, 34), 1051, 1061, 1062, 1071, 1072, 1081, 1082, 1083, 1084, 1085, AuraBuffId];
    private static readonly int[] BattleScriptIds = [101, 102, 103, 104, 105, 106, 107, 108, 109, 110, 111, 201, 202, 203, 204];
    /// <summary>
    /// GetRandomText joins these with separators. They mix keywords that CreateBuffOrScriptArgs
    /// also uses with numbers at the limits of int and one beyond them.
    /// </summary>
    private static readonly string[] TextFragments = ["buff", "pandora", "x", "0", "1", "2147483647", "-2147483648", "1002", "102", "99999999999", "", " "];

    private readonly Random _random = new(seed);

    /// <summary>
    /// The arms have different types, so the cast in the first one sets the common type that
    /// ToPackage is called on. FreeSkillFrame has two of the eight outcomes.
    /// </summary>
    public FrameSyncPackage CreateCommand() => (_random.Next(8) switch
    {
        0 => (FrameSyncCmd)new MoveFrame { Degree = GetRandomNumber(), IsRun = OneChanceIn(2) },
        1 or 2 => new FreeSkillFrame
        {
            SkillSlotId = GetRandomNumber(),
            Action = (FREE_SKILL_ACTION)(OneChanceIn(3) ? GetRandomNumber() : _random.Next(4)),
            Angle = GetRandomNumber(),
            JoyDir = new JoyVec(GetRandomNumber(), GetRandomNumber()),
        },
        3 => new UseItemFrame { ConfigId = GetRandomNumber(), Count = GetRandomNumber() },
        4 => new PlayerRebornFrame { TargetUid = (ulong)_random.Next(10000, 10004) },
        5 => new ToggleAIFrame { IsToggle = OneChanceIn(2) },
        6 => new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = CreateBuffOrScriptArgs() },
        _ => new CustomMsgFrame { MsgType = GetRandomMessageType(), Args = GetRandomText() },
    }).ToPackage((uint)_random.Next(3), 0);

    /// <summary>Creates a random player or server command for a tampered recording.</summary>
    public FrameSyncPackage CreateCommandForRecording() => _random.Next(20) switch
    {
        0 => new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.Tb80BreakTower, Args = GetRandomText() }.ToPackage(0, 0),
        1 => new FrameSyncPackage
        {
            Id = FRAMESYNC_CMD_ID.SystemAddBuff,
            Body = new FrameSyncAddBuffNet { BuffList = { CreateRandomBuffs() }, UniBuffList = { CreateRandomBuffs() } }.ToByteString(),
        },
        2 => new FrameSyncPackage
        {
            Id = (FRAMESYNC_CMD_ID)GetRandomNumber(),
            SeatPos = (uint)GetRandomNumber(),
            Body = ByteString.CopyFromUtf8(GetRandomText())
        },
        _ => CreateCommand(),
    };

    /// <summary>Creates a frame with random commands. Most frames contain only a few, but some are as large as possible.</summary>
    public FrameSyncRspNet CreateFrame(uint id, Func<FrameSyncPackage> command)
    {
        var frame = new FrameSyncRspNet { Id = id };
        // Usually 1 to 5 commands. The rare limit of 5000 leaves room for the size limit to end
        // the frame instead.
        int maxCommands = OneChanceIn(50) ? 5000 : _random.Next(1, 6);
        // All work happens in the loop condition. The count is checked before a command is
        // created, so no random numbers are used for a full frame. Then the size of the new
        // command plus 3 is added, and if the total reaches 32,768, that command is discarded and
        // the loop ends.
        for (int bytes = 0; frame.Package.Count < maxCommands && command() is var next && (bytes += next.CalculateSize() + 3) < 2 * MaxBytes;)
            frame.Package.Add(next);
        return frame;
    }

    /// <summary>
    /// Two of the eight outcomes are reconnect responses. Their MaxFrameId is at most 32,999 above
    /// lastFrame, and their RetCode is set to 0 directly in eight of nine cases.
    /// </summary>
    public byte[] CreateServerMessage(uint lastFrame) => _random.Next(8) switch
    {
        0 or 1 => EnvelopeCodec.ToBytes(CSMsgId.ScReconnectBattle,
            new ReconnectBattleRspNet
            {
                RetCode = OneChanceIn(9) ? GetRandomNumber() : 0,
                SessionId = GetRandomNumber(),
                MaxFrameId = lastFrame + (uint)_random.Next(33_000)
            }),
        2 => EnvelopeCodec.ToBytes(CSMsgId.ScEndLoading, new EndLoadingRspNet { AllFinished = true }),
        3 => EnvelopeCodec.ToBytes(CSMsgId.ScStartFrameSync, new StartFrameSyncRspNet { AllFinished = true }),
        4 => EnvelopeCodec.ToBytes(CSMsgId.ScUseItemInBattle, new UseItemInBattleRspNet { ConfigId = GetRandomNumber(), Count = GetRandomNumber() }),
        5 => EnvelopeCodec.ToBytes(CSMsgId.ScKillMonster, new KillMonsterRspNet { Uid = (ulong)GetRandomNumber(), IsRequire = true }),
        6 => EnvelopeCodec.ToBytes(CSMsgId.ScLoadingLevel, new LoadingLevelRspNet { RoleId = 10001, Progress = GetRandomNumber() }),
        _ => EnvelopeCodec.ToBytes(CSMsgId.ScEnterLevel, new EnterLevelRspNet { LevelId = GetRandomNumber(), BattleInfo = new BattleInfo() }),
    };

    /// <summary>Creates a verification request with random commands. Other fields sometimes contain extreme values.</summary>
    public BattleVerifyReqNet CreateVerificationRequest(BattleVerifyReqNet validRequest)
    {
        // The clone is deep, so the caller can reuse validRequest for any number of requests.
        var request = validRequest.Clone();
        // These are references into the clone, so every change below ends up in the returned
        // request.
        var (record, level) = (request.RecordInfo, request.RecordInfo.BattleInfo.LevelInfo);
        uint lastCommand = (uint)_random.Next(1, 100);
        // For example, if the last command is 40, the recording ends at step 95. Case 0 below can
        // overwrite this value.
        record.MaxFrameId = lastCommand + StepsAfterLastCommand;
        record.FrameList.Clear();
        // A frame is added at step 1 and then after gaps of 1 to 59 steps. If lastCommand is 40
        // and the gaps are 24 and 36, the frames have the ids 1 and 25, and 61 ends the loop. The
        // limit of 409,600 bytes is checked before each addition, so the final frame can exceed
        // it.
        for (uint id = 1; id < lastCommand && record.CalculateSize() < 400 << 10; id += (uint)_random.Next(1, 60))
            record.FrameList.Add(CreateFrame(id, CreateCommandForRecording));
        // Only 0 to 6 have a case, and 6 applies once in five times. In 29 of 60 requests on
        // average, nothing but the recording changes.
        switch (_random.Next(12))
        {
            case 0:
                // Negative numbers wrap around in the cast, so int.MinValue becomes 2,147,483,648
                // steps.
                record.MaxFrameId = OneChanceIn(10) ? BattleLimits.MaxLogicSteps : (uint)GetRandomNumber();
                break;
            case 1:
                level.BuffList.Add(CreateRandomBuffs());
                break;
            case 2:
                (level.MonsterAtkFactor, level.MonsterHpFactor, level.StartHp, level.GuildActBufferId, level.GuildActBuffLv) =
                    (GetRandomNumber(), GetRandomNumber(), GetRandomNumber(), PickRandom(BuffIds), GetRandomNumber());
                break;
            case 3:
                AddMonsters(level, _random.Next(2000));
                break;
            case 4:
                // The list receives the same player object up to 99 more times, so all fields of
                // the duplicates are identical, including any ids.
                record.BattleInfo.PlayerList.Add(Enumerable.Repeat(record.BattleInfo.PlayerList[0], _random.Next(100)));
                break;
            case 5:
                // If the loop above has already created a frame for step 1, the recording now
                // contains two frames with that id, and this one comes first.
                record.FrameList.Insert(0, new FrameSyncRspNet
                {
                    Id = 1,
                    Package = { new CustomMsgFrame
                { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = CreateBuffOrScriptArgs(400 << 10) }.ToPackage(0, 0) }
                });
                break;
            case 6 when OneChanceIn(5): // rare, because it takes as long as a hundred other jobs
                // Multiplying before dividing keeps the integer result close to nine tenths of the
                // limit. These monsters are added to those already in the group, and the buff
                // below is addressed to all monsters.
                AddMonsters(level, BattleLimits.MaxMonstersAtOnce * 9 / 10);
                level.BuffList.Add(new BattleBuffInfo
                {
                    AttachType = (int)ServerBuffAttachType.AllMonster,
                    BuffId = AuraBuffId,
                    Count = BattleLimits.MaxBuffsPerServerCommand
                });
                break;
        }
        return request;
    }

    private static void AddMonsters(BattleLevelInfo level, int count)
    {
        // The queries are lazy, so the search stops at the first group that contains a monster.
        // Normal phases come before boss phases within a scene.
        var phases = level.RoomInfos.Select(room => room.SceneInfo).SelectMany(scene => scene.NormalList.Concat(scene.BossList));
        var groups = phases.SelectMany(phase => phase.EntityList).SelectMany(entity => entity.MonsterGroupList);
        // The first monster serves as the template for the new ones. If all groups are empty, the
        // level stays unchanged.
        if (groups.FirstOrDefault(group => group.MonsterList.Count > 0) is { } monsterGroup)
            monsterGroup.MonsterList.Add(Enumerable.Repeat(monsterGroup.MonsterList[0], count));
    }

    /// <summary>Creates arguments for a command that adds the same random buff or battle script many times.</summary>
    /// <param name="bytes">The approximate length of the arguments, or 0 for a random length.</param>
    private string CreateBuffOrScriptArgs(int bytes = 0)
    {
        // The random length is 16,284 in one of five cases and otherwise below 200. A length
        // shorter than one entry yields only the prefix.
        if (bytes == 0)
            bytes = OneChanceIn(5) ? MaxBytes - 100 : _random.Next(200);
        string entry = OneChanceIn(3) ? "pandora:" + PickRandom(BattleScriptIds) : "buff:" + PickRandom(BuffIds);
        // Each entry needs one more character for its comma. "pandora:101" has 11 characters, so
        // 120 bytes give 120 / 12 = 10 entries. The second prefix contains one of the 60 lowest
        // int values.
        return (OneChanceIn(2) ? "a:1|" : $"a:0:{int.MinValue + _random.Next(60)}|") + string.Join(',', Enumerable.Repeat(entry, bytes / (entry.Length + 1)));
    }

    /// <summary>
    /// Evaluated lazily: the count of 0 to 39 is drawn at the call, but the fields only during
    /// enumeration. Enumerating the result again would create other buffs and advance the
    /// generator.
    /// </summary>
    private IEnumerable<BattleBuffInfo> CreateRandomBuffs() => Enumerable.Range(0, _random.Next(40)).Select(_ => new BattleBuffInfo
    {
        AttachType = _random.Next(6),
        BuffId = PickRandom(BuffIds),
        BuffUid = _random.Next(9),
        Count = OneChanceIn(3) ? GetRandomNumber() : _random.Next(30),
    });

    /// <summary>
    /// Next excludes its upper bound, so the range runs from -1 to the value before Tb80BreakTower.
    /// CreateCommandForRecording creates that type separately.
    /// </summary>
    private FRAME_CUSTOM_TYPE GetRandomMessageType() => (FRAME_CUSTOM_TYPE)_random.Next(-1, (int)FRAME_CUSTOM_TYPE.Tb80BreakTower);

    /// <summary>
    /// Joins up to 11 fragments, each followed by a separator. The colon appears twice in the
    /// string, so it is chosen in two of five cases.
    /// </summary>
    private string GetRandomText() => string.Concat(Enumerable.Range(0, _random.Next(12)).Select(_ => PickRandom(TextFragments) + ":|,=:"[_random.Next(5)]));

    /// <summary>
    /// Limits and ordinary values are mixed, so that some messages get past simple range checks.
    /// Where the caller casts to an unsigned type, the negative results become very large.
    /// </summary>
    private int GetRandomNumber() => _random.Next(8) switch
    {
        0 => int.MinValue,
        1 => int.MaxValue,
        2 => -1,
        3 => 0,
        4 => _random.Next(-20, 100),
        5 => 360_001,
        6 => _random.Next(),
        _ => _random.Next(1, 9),
    };

    private bool OneChanceIn(int cases) => _random.Next(cases) == 0;

    /// <summary>
    /// The array must not be empty, because index 0 would then be out of range.
    /// </summary>
    private T PickRandom<T>(T[] choices) => choices[_random.Next(choices.Length)];
}
