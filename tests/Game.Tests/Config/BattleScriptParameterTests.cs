/*
 * Checks which battle values a script parameter selects and what is logged for a list of
 * parameters. A parameter starts at the 1-based site, advances by arrayLength and takes at most
 * arrayLengthSite values.
 */
using Frameward.Game.Tests.Shell;
using ParamAnalysis = Frameward.Game.Config.Tables.Skills.BattlePandoraScriptConfig.ParamAnalysis;

namespace Frameward.Game.Tests.Config;

/// <summary>Tests how the parameters of battle scripts are parsed and logged.</summary>
public sealed class BattleScriptParameterTests : ShellTest
{
    /// <summary>
    /// Each value is 10 plus its index, so a result shows directly which positions were read.
    /// </summary>
    private static readonly int[] _values = [10, 11, 12, 13, 14];

    /// <summary>
    /// Site -1 with step 3 visits the indices -2, 1 and 4: the invalid start is skipped, not
    /// treated as the end. A step of 0 reads a single value whatever the count, and a count of
    /// int.MaxValue must still end at the edge of the array.
    /// </summary>
    [Theory]
    [InlineData(2, 0, 9, new[] { 11 })]
    [InlineData(6, 0, 0, new int[0])]
    [InlineData(1, 2, 0, new int[0])]
    [InlineData(1, 2, 2, new[] { 10, 12 })]
    [InlineData(-1, 3, int.MaxValue, new[] { 11, 14 })]
    [InlineData(7, -2, int.MaxValue, new[] { 14, 12, 10 })]
    public void ParameterSelectionSkipsInvalidIndices(int site, int step, int count, int[] expected) =>
        Assert.Equal(expected, ParsePandoraConfig.ParsePandoraValue(_values, new() { site = site, arrayLength = step, arrayLengthSite = count }));

    [Fact]
    public void ParameterLoggingStopsAtFirstSkillId()
    {
        Host.CreateLua().DoString("function CsharpBridge.ParsePandoraConfig(id) note(id) end");
        // Drops what was logged while Lua was set up, so that the last assertion sees only the
        // lines of the two calls below.
        LogLines.Clear();
        string[] resources = ParsePandoraConfig.GetAllRes(new() { id = 7, resNames = [new() { res = "Spark", type = 2, resType = 1 }] });
        ParsePandoraConfig.ParsePandora(_values,
        [
            CreateParameter(1, PandoraValueType.Buff), CreateParameter(2, PandoraValueType.AttrFour), CreateParameter(3, PandoraValueType.Monster),
            CreateParameter(4, PandoraValueType.SkillId), CreateParameter(5, PandoraValueType.Buff),
        ]);

        Assert.Equal("7", Host.TakeRecordedCalls());
        Assert.Equal(["[ Spark ]  type  :2   resType : 1  isForceShow :0"], resources);
        // AttrFour adds no line but lets the loop go on, while SkillId ends it, so the Buff at
        // site 5 is missing.
        Assert.Equal([resources[0], "Buff  -- id : 10", "怪物  -- id : 12"], LogLines);
    }

    private static ParamAnalysis CreateParameter(int site, PandoraValueType kind) => new() { site = site, type = (int)kind };
}
