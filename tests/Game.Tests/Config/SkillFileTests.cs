/*
 * Reads skill action records from JSON and MessagePack and checks the values, the rewritten output
 * or the error message. Most tests work in memory: Read parses a whole record, and
 * ReadTimelineElement wraps one element in a minimal record first. The packer tests instead write
 * a skill file through Pack and compare the errors it returns. The two routes differ in
 * strictness, since the packer refuses the element type 99 that the reader accepts.
 */
using MessagePack;

namespace Frameward.Game.Tests.Config;

/// <summary>Tests reading and writing skill action files as JSON and MessagePack, including invalid files.</summary>
public sealed class SkillFileTests : PackerTest
{
    public static TheoryData<SkillActionElementType> TimelineElementTypes => new(Enum.GetValues<SkillActionElementType>());

    private static SkillActionDataBase Read(string json) => RecordFile.Read<SkillActionDataBase>(json);

    private static ISkillActionElement ReadTimelineElement(string json) => Assert.Single(Read($$"""{ "elementList": [{{json}}] }""").elementList)!;

    [Theory]
    [MemberData(nameof(TimelineElementTypes))]
    public void TimelineElementSurvivesRoundTrip(SkillActionElementType kind)
    {
        // The type number is also the starting value of the generator's counter, so elements of
        // different kinds are filled with different series of values.
        int number = (int)kind;
        var type = ReadTimelineElement($$"""{ "type": {{number}} }""").GetType();
        var element = (ISkillActionElement)TestContentGenerator.CreateTestValue(type, ref number);
        // The type has to match the class, because the reader chooses the class from it.
        element.type = kind;
        var file = new SkillActionDataBase { fps = 60, elementList = [element] };

        string json = JsonConvert.SerializeObject(file);
        Assert.Equal(json, JsonConvert.SerializeObject(Read(json)));

        byte[] bytes = RecordCodec.Write(file);
        var copy = RecordFile.Read<SkillActionDataBase>(bytes);
        Assert.Equal(bytes, RecordCodec.Write(copy));
        // Counter and HaloBox elements come back from MessagePack as null. The byte comparison
        // above holds for them too, so they must already be written in the same way as a null
        // entry.
        Assert.Equal(kind is SkillActionElementType.Counter or SkillActionElementType.HaloBox ? null : type, copy.elementList[0]?.GetType());
    }

    [Fact]
    public void SkillHeaderSurvivesRoundTrip()
    {
        int number = 0;
        var weapons = (List<SkillActionPreviewWeaponItem>)TestContentGenerator.CreateTestValue(typeof(List<SkillActionPreviewWeaponItem>), ref number);
        var layers = (List<LayerChangeData>)TestContentGenerator.CreateTestValue(typeof(List<LayerChangeData>), ref number);
        string json = JsonConvert.SerializeObject(new SkillActionDataBase
        {
            name = "slash",
            airForceX = -100,
            airForceY = 200,
            defaultWeapons = weapons,
            layerChangeDatas = layers
        });

        Assert.Equal(json, JsonConvert.SerializeObject(Read(json)));
        // The record passes through both formats, so a field that MessagePack loses would change
        // the final text.
        Assert.Equal(json, JsonConvert.SerializeObject(RecordFile.Read<SkillActionDataBase>(RecordCodec.Write(Read(json)))));
    }

    [Fact]
    public void TimelineElementMessagePackFormatIsStable()
    {
        static string EncodeToHex<T>(T value) => Convert.ToHexString(RecordCodec.Write(value)).ToLowerInvariant();

        // The expected bytes are fixed text, because a round trip would still pass if the writer
        // and the reader changed together. ISkillActionElement is named as the type argument
        // because inference would pick the concrete class, while elementList holds its entries as
        // the interface.
        Assert.Equal("92d20000000789" + "aa6c696d6974436f756e7400" + "a47479706519" + "a3726573a0" + "aa73746172744672616d6500" + "a8656e644672616d6501"
            + "a9697350726576696577c3" + "ad63616e4d756c74694c61796572c3" + "a56c61796572ff" + "af6973446f416374696f6e4c61796572c2",
            EncodeToHex<ISkillActionElement>(new SkillActionBreakFreerItem()));
        Assert.StartsWith("de0024a46e616d65a0a464657363c0a36670731e", EncodeToHex(new SkillActionDataBase()));
        Assert.StartsWith("92d20000001cde0033", EncodeToHex<ISkillActionElement>(new SkillActionTrajectoryItem()));
        Assert.Contains("ae6d756c746956616c75654c697374" + "9292" + "0b1e" + "920c46",
            EncodeToHex(new SkillSummonData { multiValueList = [(11, 30), (12, 70)] }));
    }

    [Fact]
    public void MissingFieldsUseTimelineElementDefaults()
    {
        // Type and field names match here in spite of their different case, the null list becomes
        // an empty one, and absent fields take defaults. limitCount is special: the file says 5,
        // yet the element ends up with 1.
        var joystick = Assert.IsType<SkillActionJoystickItem>(
            ReadTimelineElement("""{ "type": "joystick", "limitCount": 5, "StartFrame": 3, "rangItems": null }"""));
        Assert.Equal((1, 3, 1, -90, "Joystick", -1),
            (joystick.limitCount, joystick.startFrame, joystick.endFrame, joystick.minAngle, joystick.res, joystick.layer));
        Assert.Empty(joystick.rangItems);

        // A type number may also be given as a string. The explicit null for res stays null,
        // unlike the null list above, and text that looks like a date must come back unchanged
        // instead of being parsed and reformatted.
        var projectile = Assert.IsType<SkillActionTrajectoryItem>(
            ReadTimelineElement("""{ "type": "6", "res": null, "desc": "2020-01-01T00:00:00", "flyAcc": [0, -9.8], "attackBox": { "Size": [2, 2, 2] } }"""));
        Assert.Equal((null, "2020-01-01T00:00:00"), (projectile.res, projectile.desc));
        Assert.Equal([0, 0, 0], projectile.attackBox.Offset);
        // A type number without a class of its own is kept in a plain SkillActionElementItem.
        Assert.Equal(99, (int)Assert.IsType<SkillActionElementItem>(ReadTimelineElement("""{ "type": 99 }""")).type);

        // In MessagePack files, a list can be nil, and elements of unknown types are read as null.
        var stored = RecordFile.Read<SkillActionDataBase>(
            Convert.FromHexString("81ab656c656d656e744c697374" + "92" + "927f80" + "92" + "09" + "81aa72656d6f76654c697374c0"));
        Assert.Null(stored.elementList[0]);
        Assert.Empty(((SkillActionBuffItem)stored.elementList[1]!).removeList);
    }

    [Fact]
    public void ScreenEffectAcceptsIncompleteVectors()
    {
        // These vectors keep the length they have in the file: [1] is not padded, and null stays
        // null. An attack box differs, as a Size of two numbers is an error there.
        var screen = Assert.IsType<SkillActionScreenEffectItem>(
            ReadTimelineElement("""{ "type": 16, "offset": [[1], null], "strength": [], "targetPos": [2] }"""));
        Assert.Equal([[1], null, [], [2]], [.. screen.offset, screen.strength, screen.targetPos]);
    }

    /// <summary>
    /// Each case pairs an invalid file with text that the error must contain. Usually this is the
    /// path to the value, with list indexes in brackets and dictionary keys after a dot, as in
    /// elementList[1].attackBoxes.7.Size. Other cases expect the misspelt name, the missing field,
    /// the number type that overflowed or, for an empty file, the record class.
    /// </summary>
    [Theory]
    [InlineData("""{ "fps": 0 }""", "fps")]
    [InlineData("""{ "fps": 1001 }""", "fps")]
    [InlineData("""{ "totalFrame": 2000000000 }""", "totalFrame")]
    [InlineData("""{ "elementList": [{ "type": 13, "data": { "3": { "swapNum": 2000000000 } } }] }""", "elementList[0].data.3.swapNum")]
    [InlineData("""{ "elementList": [{ "type": 2 }, { "type": 4, "attackBoxes": { "7": { "Size": [1, 1] } } }] }""", "elementList[1].attackBoxes.7.Size")]
    [InlineData("""{ "elementList": [{ "type": 9, "GrabCurve": [[1, 2, 3], [1]] }] }""", "elementList[0].GrabCurve[1]")]
    [InlineData("""{ "elementList": [{ "type": 9, "GrabCurve": [null] }] }""", "elementList[0].GrabCurve[0]")]
    [InlineData("""{ "layerChangeDatas": [{}, null] }""", "layerChangeDatas[1]")]
    [InlineData("""{ "elementList": [{ "type": 3, "audioID": 99999999999999999999 }] }""", "Int32")]
    [InlineData("""{ "elementList": [{ "type": "Efect" }] }""", "Efect")]
    [InlineData("""{ "elementList": [{ "res": "x" }] }""", "type")]
    [InlineData("""{ "elementList": 3 }""", "elementList")]
    [InlineData("", "SkillActionDataBase")]
    public void InvalidSkillFileExceptionDescribesError(string json, string place)
    {
        Assert.Contains(place, Assert.ThrowsAny<JsonException>(() => Read(json)).Message);
    }

    [Fact]
    public void InvalidMessagePackSkillFileIsRejected()
    {
        // 0 lies just below the allowed range of 1 to 1000, which therefore applies to MessagePack
        // files too. The second input is a single nil, which can replace a list but not the whole
        // record.
        Assert.Throws<MessagePackSerializationException>(() => RecordFile.Read<SkillActionDataBase>(RecordCodec.Write(new SkillActionDataBase { fps = 0 })));
        Assert.Throws<MessagePackSerializationException>(() => RecordFile.Read<SkillActionDataBase>(new byte[] { 0xc0 }));
    }

    /// <summary>
    /// Writes the skill as Slash.json, packs it with the inherited overload and returns the errors
    /// as text. Warnings are dropped, so an empty result does not mean that nothing was reported.
    /// </summary>
    private IEnumerable<string> Pack(string skill, SkillActionSerializeType format)
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/SkillAction/Slash.json", skill);
        return Pack(format).Where(error => !error.IsWarning).Select(error => error.ToString());
    }

    [Fact]
    public void PackerReportsSkillFileErrors()
    {
        Assert.Equal(
        [
            "Config/SkillAction/Slash.json:2: fps: 0 is not between 1 and 1000",
            "Config/SkillAction/Slash.json:4: elementList[0].scale: 3 numbers are expected here, not 2",
        ], Pack("""
            {
              "fps": 0,
              "elementList": [
                { "type": "Effect", "scale": [1, 1] }
              ]
            }
            """, SkillActionSerializeType.Json));
        Assert.Equal(
        [
            "Config/SkillAction/Slash.json:2: speed: a number is expected here, not 1E+40",
            "Config/SkillAction/Slash.json:3: elementList[0].startFrame: an integer is expected here, not 1.5",
            "Config/SkillAction/Slash.json:4: elementList[0].attachPoint: a value of AttachPoint is expected here, not \"Bind_Foot\""
                + ": the values are 0 Orign, 1 Bind_LWeapon, 2 Bind_RWeapon, 3 Bind_Back, 4 Bind_Head, 5 Bind_Chest, 6 Bind_LFloatWeapon, 7 Bind_RFloatWeapon",
            "Config/SkillAction/Slash.json:4: elementList[0].color: SkillActionEffectItem has no such field",
            "Config/SkillAction/Slash.json:5: elementList[1]: There is no element of the type \"Efect\"",
            "Config/SkillAction/Slash.json:6: elementList[2].type: a value of SkillActionElementType is expected here, not 99",
        ], Pack("""
            {
              "speed": 1e40, "elementList": [
                { "type": "Effect", "startFrame": 1.5,
                  "attachPoint": "Bind_Foot", "color": 3 },
                { "type": "Efect" },
                { "type": 99 }
              ]
            }
            """, SkillActionSerializeType.Json));
    }

    [Theory]
    [MemberData(nameof(TimelineElementTypes))]
    public void PackerAcceptsSerializedTimelineElement(SkillActionElementType kind)
    {
        // The reader fills an element that has only a type with defaults, so this checks that the
        // defaults of each kind satisfy the packer.
        var file = new SkillActionDataBase { elementList = [ReadTimelineElement($$"""{ "type": {{(int)kind}} }""")] };
        Assert.Empty(Pack(JsonConvert.SerializeObject(file), SkillActionSerializeType.Json));
    }

    [Fact]
    public void MessagePackFormatRejectsJsonOnlyFields()
    {
        // Both a whole element and a single field can be limited to JSON. The field is refused
        // only when it holds data, so the empty countEvents list below is accepted.
        Assert.Equal(
        [
            "Config/SkillAction/Slash.json:1: elementList[0]: a SkillCounterItem can only be stored as JSON, not as MessagePack",
            "Config/SkillAction/Slash.json:1: elementList[1].countEvents: this field can only be stored as JSON, not as MessagePack",
        ], Pack("""{ "elementList": [{ "type": "Counter" }, { "type": "Combo", "countEvents": [79] }] }""", SkillActionSerializeType.MsgPack));

        Assert.Empty(Pack("""{ "name": "slash", "elementList": [{ "type": "Combo", "countEvents": [] }] }""", SkillActionSerializeType.MsgPack));
        // This opens the result of the last, successful run, where the skill is stored under
        // another folder and extension.
        using var package = new ArchiveSource(PackageFile);
        Assert.False(package.Contains("Config/SkillAction/Slash.json"));
        Assert.Equal("slash", RecordFile.Read<SkillActionDataBase>(package.Read("Config/SkillActionBytes/Slash.bytes")).name);
    }
}
