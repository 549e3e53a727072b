/*
 * Pins down the bytes that RecordCodec writes and what it accepts when reading. Most tests go
 * through EncodeToHex and DecodeFromHex, so expected data can be spelled out as hex and compared
 * byte by byte. The private Vehicle and Part classes form a small object graph with nesting,
 * polymorphism, an enum, a dictionary and nulls. The later tests feed in unusual, corrupt or
 * hostile data, which must either be skipped exactly or end in a
 * MessagePackSerializationException.
 */
using MessagePack;

namespace Frameward.Game.Tests.Config;

/// <summary>Tests the exact MessagePack format of records and the handling of corrupt data.</summary>
public class RecordCodecTests
{
    /// <summary>
    /// Enums are stored as their integer values. These two need different encodings: -1 becomes ff
    /// and 300 becomes cd012c.
    /// </summary>
    private enum Color { Red = -1, Green = 300 }

    /// <summary>
    /// The position in this list is the class tag in the data: 0 for Wheel, 1 for Sail. Reordering
    /// the list changes the format and breaks the expected hex below.
    /// </summary>
    [KnownTypes(typeof(Wheel), typeof(Sail))]
    private abstract class Part
    {
        /// <summary>
        /// Written like a field but ignored when reading, so a decoded object has whatever its
        /// constructor set.
        /// </summary>
        public int limit { get; protected set; }
        public int place = 1;
        public string? name;
    }

    private sealed class Wheel : Part
    {
        public float size;
        /// <summary>
        /// Left out of the MessagePack data: the round trip sets it to 9, yet the expected map of a
        /// wheel has only four entries.
        /// </summary>
        [JsonOnly] public int note;
        public Wheel() => limit = 5;
    }

    private sealed class Sail : Part
    {
        public Dictionary<int, Color> colours = [];
    }

    /// <summary>
    /// Deliberately absent from the KnownTypes of Part, so it has no tag and is written as nil
    /// (c0).
    /// </summary>
    private sealed class Anchor : Part;

    private sealed class Vehicle
    {
        public List<Part?> parts = [];
        public int[]? loads;
        public Vehicle? trailer;
    }

    private static string EncodeToHex<T>(T value) => Convert.ToHexString(RecordCodec.Write(value)).ToLowerInvariant();

    /// <summary>
    /// Spaces only group the bytes for the reader; Convert.FromHexString would reject them.
    /// </summary>
    private static T DecodeFromHex<T>(string hex) => RecordCodec.Read<T>(Convert.FromHexString(hex.Replace(" ", "")));

    [Fact]
    public void RecordIsWrittenAsMapInFieldOrder()
    {
        // 82 starts a map of two entries, a2 6964 is the key "id" and cd012c is 300. Then aa
        // starts the ten-byte key "fixedGreed", and d0df is -33.
        Assert.Equal("82a26964cd012caa6669786564477265656" + "4d0df", EncodeToHex(new GreedCountConfigConfig { id = 300, fixedGreed = -33 }));
        Assert.Equal("c0", EncodeToHex<GreedCountConfigConfig?>(null));
    }

    /// <summary>
    /// The numbers lie at the borders between formats: 127 and -32 still fit in one byte, while 128
    /// and -33 need a type code in front.
    /// </summary>
    [Theory]
    [InlineData(127, "7f"), InlineData(128, "cc80"), InlineData(256, "cd0100"), InlineData(65536, "ce00010000")]
    [InlineData(-32, "e0"), InlineData(-33, "d0df"), InlineData(-129, "d1ff7f"), InlineData(-32769, "d2ffff7fff"), InlineData(int.MinValue, "d280000000")]
    public void IntegersUseShortestEncoding(int number, string hex)
    {
        Assert.Equal(hex, EncodeToHex(number));
        Assert.Equal(number, DecodeFromHex<int>(hex));
    }

    [Theory]
    [InlineData(31, "bf"), InlineData(32, "d920"), InlineData(255, "d9ff"), InlineData(256, "da0100"), InlineData(65536, "db00010000")]
    public void StringsUseShortestHeader(int length, string header)
    {
        // 61 is the letter "a", so the check also proves that the text starts right after the
        // header. Of these lengths only 255 is divisible by three: 85 Chinese characters must give
        // the same d9ff header as 255 letters.
        Assert.StartsWith(header + "61", EncodeToHex(new string('a', length)));
        Assert.Equal(length, DecodeFromHex<string>(EncodeToHex(new string('a', length))).Length);
        // The header stores the length in bytes, not in characters. Each Chinese character takes three bytes.
        if (length % 3 == 0)
            Assert.StartsWith(header + "e78eab", EncodeToHex(new string('玫', length / 3)));
    }

    [Fact]
    public void NestedRecordSurvivesRoundTrip()
    {
        var vehicle = new Vehicle
        {
            parts = [new Wheel { size = 3, note = 9, name = "w" }, null, new Sail { colours = { [7] = Color.Green, [1] = Color.Red } }, new Anchor()],
            trailer = new Vehicle { loads = [] },
        };
        string hex = EncodeToHex(vehicle);
        // A polymorphic value is a pair (92) of class tag and map. The tag is written in the
        // five-byte d2 form, not the shortest one. Inside the map the property comes first, then
        // the fields of the subclass, then those of Part.
        string wheel = "92d200000000" + "84" + "a56c696d697405" + "a473697a65ca40400000" + "a5706c61636501" + "a46e616d65a177";
        // Dictionary entries keep the order in which they were added, 7 before 1, and a null name
        // is written as c0 instead of being omitted.
        string sail = "92d200000001" + "84" + "a56c696d697400" + "a7636f6c6f7572738207cd012c01ff" + "a5706c61636501" + "a46e616d65c0";
        Assert.Equal("83" + "a570617274739" + "4" + wheel + "c0" + sail + "c0" + "a56c6f616473c0"
            + "a7747261696c657283a5706172747390a56c6f61647390a7747261696c6572c0", hex);

        var read = DecodeFromHex<Vehicle>(hex);
        // Vehicle has no value equality, so encoding the result again compares the whole graph.
        // The anchor was already nil in the data and stays null.
        Assert.Equal(hex, EncodeToHex(read));
        Assert.Equal(3f, Assert.IsType<Wheel>(read.parts[0]).size);
        Assert.Empty(read.trailer!.loads!);
    }

    [Fact]
    public void ReaderToleratesUnexpectedKeys()
    {
        // The keys are "fixedGreed", "x", "Id" and "id" (twice). Keys are case-sensitive, so "Id" is unknown.
        var record = DecodeFromHex<GreedCountConfigConfig>("85 aa66697865644772656564 05 a178 8101 93010203 a24964 01 a26964 02 a26964 03");
        // The last of the two "id" entries wins, hence 3. The value of "x" is a map that contains
        // an array and must be skipped as a whole.
        Assert.Equal((3, 5), (record.id, record.fixedGreed));
        // Properties are not deserialized, so the "limit" property keeps its initial value of 5.
        Assert.Equal(5, Assert.IsType<Wheel>(DecodeFromHex<Part>("92 00 81 a56c696d6974 07")).limit);
        // Values with an unknown class tag are read as null.
        Assert.Equal([null, "s"], DecodeFromHex<List<Part?>>("92 92 1f 80 92 01 81 a46e616d65 a173").Select(p => p?.name));
    }

    [Theory]
    [InlineData("03", 3), InlineData("ff", -1), InlineData("cc03", 3), InlineData("cd0003", 3), InlineData("ce00000003", 3),
    InlineData("cf0000000000000003", 3)]
    [InlineData("d0fd", -3), InlineData("d1fffd", -3), InlineData("d2fffffffd", -3), InlineData("d3fffffffffffffffd", -3)]
    public void IntegersAreReadFromAnyEncoding(string hex, int number)
    {
        Assert.Equal(number, DecodeFromHex<int>(hex));
        // Float fields accept integer encodings too.
        Assert.Equal(number, DecodeFromHex<float>(hex));
    }

    [Fact]
    public void FloatIsReadFromDouble() => Assert.Equal(0.5f, DecodeFromHex<float>("cb3fe0000000000000"));

    /// <summary>
    /// The unknown value stands before "id", so 9 is found only if skipping ends on the right byte.
    /// Stopping one byte early in cc01, for example, would leave 01 as the next key, and a key that
    /// is not a string is an error.
    /// </summary>
    [Theory]
    [InlineData("07"), InlineData("e0"), InlineData("c0"), InlineData("c2"), InlineData("c3"), InlineData("cc01"),
    InlineData("cd0101"), InlineData("ce01010101")]
    [InlineData("cf0101010101010101"), InlineData("d001"), InlineData("d10101"), InlineData("d201010101"), InlineData("d30101010101010101")]
    [InlineData("ca01010101"), InlineData("cb0101010101010101"), InlineData("a161"), InlineData("d90161"), InlineData("da000161"), InlineData("db0000000161")]
    [InlineData("c40101"), InlineData("c5000101"), InlineData("c60000000101"), InlineData("c7010501"), InlineData("c800010501"), InlineData("c9000000010501")]
    [InlineData("d40501"), InlineData("d5050101"), InlineData("d60501010101"), InlineData("d7050101010101010101"),
    InlineData("d80501010101010101010101010101010101")]
    [InlineData("9201c0"), InlineData("dc000201c0"), InlineData("dd0000000201c0"), InlineData("8101a161"),
    InlineData("de00010102"), InlineData("df000000010102")]
    public void UnknownFieldsOfAllTypesAreSkipped(string value) => Assert.Equal(9, DecodeFromHex<GreedCountConfigConfig>("82a178" + value + "a2696409").id);

    /// <summary>
    /// 80000000 is 2147483648, one more than int.MaxValue; it must fail instead of wrapping to a
    /// negative number.
    /// </summary>
    [Theory]
    [InlineData("82a26964")] // incomplete data
    [InlineData("81a26964a161")] // string instead of a number
    [InlineData("81a26964ce80000000")] // number above 32 bits
    [InlineData("df7fffffff")] // more entries than bytes
    [InlineData("8107")] // key that is not a string
    [InlineData("81a178c1")] // invalid type code
    [InlineData("c2")]
    public void ExceptionForCorruptDataContainsRecordName(string hex)
    {
        var exception = Assert.Throws<MessagePackSerializationException>(() => DecodeFromHex<GreedCountConfigConfig>(hex));
        Assert.Contains(nameof(GreedCountConfigConfig), exception.Message);
    }

    /// <summary>
    /// The headers announce up to 2147483647 items with no data behind them. Reserving space for
    /// that many ints alone would take about 8 GB.
    /// </summary>
    [Theory]
    [InlineData("a56c6f616473 dd7fffffff")]
    [InlineData("a57061727473 dd7fffffff")]
    [InlineData("a57061727473 91 92 01 81 a7636f6c6f757273 df3fffffff")]
    public void OversizedItemCountDoesNotAllocateMemory(string hex)
    {
        // This counter includes memory that has already been collected, so a large temporary
        // buffer would show up as well. The limit of 1 MiB leaves room for the exception.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Throws<MessagePackSerializationException>(() => DecodeFromHex<Vehicle>("81" + hex));
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1 << 20);
    }

    [Fact]
    public void TooDeeplyNestedRecordsAreRejected()
    {
        string level = "81a7747261696c6572"; // a vehicle with a trailer
        // The closing c0 makes the data complete, so depth is the only reason to fail. Unlimited
        // recursion would overflow the stack, which .NET cannot catch and which would end the test
        // process.
        Assert.Throws<MessagePackSerializationException>(() => DecodeFromHex<Vehicle>(string.Concat(Enumerable.Repeat(level, 100_000)) + "c0"));
        // skipped values can have any nesting depth
        Assert.Empty(DecodeFromHex<Vehicle>("81a178" + string.Concat(Enumerable.Repeat("91", 1_000_000)) + "c0").parts);
        // A polymorphic value must have exactly two items, so an array of three (93) is refused
        // even though its tag is known.
        Assert.Throws<MessagePackSerializationException>(() => DecodeFromHex<Part>("9301c001"));
    }
}
