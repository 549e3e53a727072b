/*
 * Pins the Protobuf wire format by comparing serialized bytes with fixed hex text, then parsing
 * that text back into an equal message.
 */
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Tests.Session;

/// <summary>Tests the encoding of messages that other programs read. Schema changes must not alter this encoding.</summary>
public class MessageEncodingTests
{
    /// <summary>
    /// Varints store seven bits per byte, lowest first, so 1001 becomes E9 07, and -1 takes ten
    /// bytes. A submessage that is set but empty still writes its tag and a zero length.
    /// </summary>
    public static TheoryData<IMessage, string> Encodings => new()
    {
        { new TypeIdCount { Type = 1, Id = 1001, Count = 2 }, "080110E9071802" },
        { new MonsterInfo { BaseInfo = new EntityBaseInfo { Uid = 7 }, ConfigId = 1001, PreWordBuffList = { 5, 300 } }, "0A02080710E9071A0305AC02" },
        { new BattleLevelInfo { RankWeekAttr3V3 = 3 }, "800103" },
        { new BattleRoleBaseInfo { FashionOnSlotPartList = { 1, 2 } }, "B201020102" },
        { new FrameSyncFreeSkillNet { Joy = new DoubleInt32Net() }, "2200" },
        { new PackageNet { Id = -1 }, "08FFFFFFFFFFFFFFFFFF01" },
        { new EndLoadingReqNet(), "" },
    };

    [Theory]
    [MemberData(nameof(Encodings))]
    public void MessageEncodingIsUnchanged(IMessage message, string bytes)
    {
        Assert.Equal(bytes, Convert.ToHexString(message.ToByteArray()));
        Assert.Equal(message, message.Descriptor.Parser.ParseFrom(Convert.FromHexString(bytes)));
    }
}
