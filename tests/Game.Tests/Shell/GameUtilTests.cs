/*
 * Checks the static helpers of GameUtil for text, hashing, type lookup, Lua tables, compression,
 * time, files and server addresses, and the Bundle parameter container. Most tests call a helper
 * and compare its result directly. Others also watch state around it: log lines, files in the
 * application folders or stored preferences.
 */
using System.ComponentModel;
using Lua;
using SharpCompress.Compressors.LZMA;

namespace Frameward.Game.Tests.Shell;

public class GameUtilTests : ShellTest
{
    /// <summary>
    /// One member has a description and the other has none, which covers the fallback to the member
    /// name.
    /// </summary>
    private enum LabeledEnum
    {
        [Description("the cold one")] Winter,
        Summer,
    }

    private sealed class SelfReferencingObject
    {
        public int Size = 1;
        public SelfReferencingObject? Self;
    }

    [Fact]
    public void Md5HasExpectedFormat()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", GameUtil.GetStrMd5(""));
        Assert.Equal("D41D8CD98F00B204E9800998ECF8427E", GameUtil.CreateMd5(""));
        // C3 BC is "ü" in UTF-8, so text is hashed as UTF-8 bytes.
        Assert.Equal(GameUtil.GetMd5([0xC3, 0xBC]), GameUtil.GetStrMd5("ü"));
    }

    [Fact]
    public void StringHelpersFormatAndFilterText()
    {
        Assert.Equal("1,2,3", GameUtil.Join(",", [1, 2, 3]));
        Assert.Equal("12", GameUtil.InpuRestrictions("a1b2", "[0-9]"));
        Assert.Equal("the cold one", GameUtil.ToDescription(LabeledEnum.Winter));
        Assert.Equal("Summer", GameUtil.ToDescription(LabeledEnum.Summer));
        Assert.Equal("7 of 9", GameUtil.FormatLanguageText("{0} of {1}", 7, 9));
        // Without arguments the text is returned as it is and nothing is logged. A placeholder
        // without a matching argument also returns the text, but logs one line. LogLines
        // accumulates, so the check for no lines must come first.
        Assert.Equal("{0}", GameUtil.FormatLanguageText("{0}"));
        Assert.Empty(LogLines);
        Assert.Equal("{1}", GameUtil.FormatLanguageText("{1}", 7));
        Assert.Single(LogLines);
        var loop = new SelfReferencingObject();
        loop.Self = loop;
        // The reference back to the object itself is left out instead of causing endless recursion
        // or an exception.
        Assert.Equal("{\"Size\":1}", GameUtil.JsonConvertToString(loop));
    }

    [Fact]
    public void GetTypeAcceptsShortAndFullNames()
    {
        Assert.Equal(typeof(GameUtil), GameUtil.GetType("GameUtil"));
        Assert.Equal(typeof(SceneObject), GameUtil.GetType("Frameward.Engine.SceneObject"));
        Assert.Equal(typeof(Uri), GameUtil.GetType("System.Uri"));
        // Unknown, malformed and empty names give null, not an exception.
        Assert.All(["Nothing.Of.This", "\0.NoModule", ""], name => Assert.Null(GameUtil.GetType(name)));
    }

    [Fact]
    public void LuaTableConvertsToStringDictionary()
    {
        // The third key holds the UTF-8 bytes of "größe" as one character per byte, and the
        // conversion must decode them. The large number must keep all its digits, where the
        // default double format would use an exponent.
        var table = new LuaTable { [1] = "one", ["gr\u00C3\u00B6\u00C3\u009Fe"] = 2.5, ["yes"] = true, ["id"] = 2024010112345678d };
        Assert.Equal(new Dictionary<string, string> { ["1"] = "one", ["größe"] = "2.5", ["yes"] = "true", ["id"] = "2024010112345678" }, GameUtil.TableToDict(table));
    }

    [Fact]
    public void LzmaDecompressionRejectsInvalidSizeAndData()
    {
        byte[] plain = [.. Enumerable.Range(0, 5000).Select(i => (byte)(i / 50))];
        using var packed = new MemoryStream();
        byte[] properties;
        // The encoder must be closed before packed is read, because closing writes the remaining
        // compressed data.
        using (var stream = LzmaStream.Create(new LzmaEncoderProperties(), false, packed))
        {
            properties = stream.Properties;
            stream.Write(plain);
        }
        // The layout is the LZMA properties, eight bytes of unpacked size, then the compressed
        // data.
        byte[] CreateLzmaFile(long size) => [.. properties, .. BitConverter.GetBytes(size), .. packed.ToArray()];

        byte[] data = CreateLzmaFile(plain.Length);
        Assert.Equal(plain, GameUtil.DeCompressBytesLZMA(ref data));
        // A declared size of 0 gives an empty result even though compressed data follows.
        data = CreateLzmaFile(0);
        Assert.Empty(GameUtil.DeCompressBytesLZMA(ref data));
        data = CreateLzmaFile(long.MaxValue);
        Assert.Throws<InvalidDataException>(() => GameUtil.DeCompressBytesLZMA(ref data));
        data = CreateLzmaFile(plain.Length);
        // The properties take five bytes and the size eight, so the header and the first seven
        // compressed bytes stay intact and the failure must come from decoding.
        data.AsSpan(20).Fill(0xFF);
        Assert.Throws<InvalidDataException>(() => GameUtil.DeCompressBytesLZMA(ref data));
    }

    /// <summary>
    /// 90000 seconds are 25 hours, and the full day is dropped. Negative values give 00:00:00
    /// whatever the format.
    /// </summary>
    [Theory]
    [InlineData(3661, "HH:mm:ss", "01:01:01")]
    [InlineData(90000, "HH:mm:ss", "01:00:00")]
    [InlineData(65, "mm:ss", "01:05")]
    [InlineData(-5, "mm:ss", "00:00:00")]
    public void SecondsAreFormattedAsTime(int value, string format, string expected) => Assert.Equal(expected, GameUtil.TimeParse(value, format));

    [Fact]
    public void TimeMeasurementsAreSortedByDuration()
    {
        Assert.Equal("", GameUtil.StopTimeAnalysis("never started", true));
        // The slower entry is added last, so the expected log order can only come from sorting.
        GameUtil.AnalysisTagDic = new() { ["low"] = (0, 1), ["high"] = (0, 2) };
        GameUtil.SortTimeAnalysis();
        Assert.Equal(["[SortTimeAnalysis], tag: high, timeCost: 2", "[SortTimeAnalysis], tag: low, timeCost: 1"], LogLines);
        Assert.InRange(GameUtil.GetCurrentTimeStamp() - GameUtil.GetMsTimestamp() / 1000, 0, 1);
    }

    [Fact]
    public void SavedFileStartsWithByteOrderMark()
    {
        Directory.CreateDirectory(Application.UserDataFolder);
        string file = Application.UserDataFolder + "/text";
        Assert.Null(GameUtil.GetFileString(file));
        GameUtil.SaveFile("", file);
        // Empty text still writes the three bytes of the UTF-8 byte order mark.
        Assert.Equal(3, new FileInfo(file).Length);
        GameUtil.SaveFile("  ü", file);
        // Both readers drop the mark, but only ReadFile trims the spaces.
        Assert.Equal(("  ü", "ü"), (GameUtil.GetFileString(file), GameUtil.ReadFile(file)));
    }

    [Fact]
    public void PackagedFileCanBeCopied()
    {
        Directory.CreateDirectory(Application.ContentPath + "/assets/abfiles");
        File.WriteAllText(Application.ContentPath + "/assets/abfiles/a.w", "packaged");
        Assert.True(GameUtil.CopyFromPackagedAssets("abfiles/a.w"));
        // The copy lands directly in the runtime folder, without the abfiles part of its path.
        Assert.Equal("packaged", GameUtil.GetFileString(GameUtil.GetRuntimeResPath() + "/a.w"));
        Assert.False(GameUtil.CopyFromPackagedAssets("abfiles/none.w"));
        Assert.False(GameUtil.CopyFromPackagedAssets("../a.w"));
    }

    [Fact]
    public void DownloadStatusDependsOnSilentPatchState()
    {
        Assert.Equal(ResourcesUpdater.SilentState.None, GameUtil.GetSilentState());
        foreach (int state in new[] { 3, 4, 5 })
        {
            // States 4 and 5 count as finished, 3 does not. The preference changes between calls,
            // so it must be read afresh.
            Preferences.Set("SilentState", state);
            Assert.Equal(state > 3, GameUtil.HasDownloadFinish());
        }
    }

    [Fact]
    public void InvalidServerAddressIsRejected()
    {
        var answers = new List<int>();
        foreach (string? address in new[] { null, "", "host", "host:1:2" })
            GameUtil.DetectBattleNetwork(address, answers.Add);
        // A missing address answers -1, and one that is not a single host and port answers -2. The
        // answers must arrive before each call returns.
        Assert.Equal([-1, -1, -2, -2], answers);
    }

    [Fact]
    public void ParameterBundleReturnsValueOnlyForExactType()
    {
        // The second uid replaces the first. Asking for it as int gives 0, because a stored long
        // is not converted. A null value counts as present, but matches no type.
        Bundle first = new Bundle().SetValue("uid", 5L).SetValue("uid", 6L).SetValue("none", null).SetValue("list", new[] { 1, 2 });
        Assert.Equal((6L, 0, true, false),
            (first.GetValue<long>("uid"), first.GetValue<int>("uid"), first.ContainsKey("none"), first.ContainsKey<object>("none")));
        Assert.Equal("[Bundle]{uid:6, none:, list:[1, 2]}", first.ToString());
        // The code rises by one per bundle, so creating another bundle between these two would
        // break the test.
        Assert.Equal(first.m_HashCode + 1, new Bundle().m_HashCode);
    }
}
