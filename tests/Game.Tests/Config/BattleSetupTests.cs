/*
 * Packs a tiny set of battle files, each time with one detail broken, and checks the file, line
 * and field path named in the error. The files refer to each other: the setup names a hero, a
 * level and a room, the room names a scene with spawn positions, and the hero names a job. A wrong
 * reference is therefore reported where it is written, not in the file it points to.
 */
using System.Text;

namespace Frameward.Game.Tests.Config;

/// <summary>Tests the errors that the packer reports for the battle setups of the local server.</summary>
public sealed class BattleSetupTests : PackerTest
{
    private const string ValidSetup = """
        { "levelInfo": { "levelId": 1, "roomConfig": "Yard", "startRoomId": 5 },
          "seats": [{ "hero": "Man", "camp": 0 }],
          "drops": { "7": [{ "id": 4 }] }, "verify": true }
        """;

    [Theory]
    [InlineData("true", "true", null)]
    [InlineData("verify", "verfy", "Yard.json:3: verfy: battle setups have no such field")]
    [InlineData("\"id\"", "\"it\"", "Yard.json:3: drops.7: Unknown field: it")]
    [InlineData("Man", "Nobody", "Yard.json:2: seats[0]: there is no file \"Nobody\"")]
    [InlineData("Man", "Man - Copy", "Yard.json:2: seats[0]: the name \"Man - Copy\" is invalid: only the letters A to Z, digits, \"_\" and \"-\" are allowed")]
    [InlineData("[{ \"hero\": \"Man\", \"camp\": 0 }]", "[]", "Yard.json:2: seats: at least one seat must be for a player")]
    [InlineData("0 }]", "0 }, { \"hero\": \"Man\" }, { \"hero\": \"Man\" }]", "seats: the start room has only 2 spawn positions")]
    [InlineData(": 5", ": 6", "Yard.json:1: levelInfo.startRoomId: Yard has no room 6")]
    [InlineData("\"levelId\": 1", "\"levelId\": 2", "levelInfo.levelId: there is no level 2")]
    [InlineData("\"jobId\": 3", "\"jobId\": 4", "Man.json:1: roleBaseInfo.jobId: there is no job 4")]
    [InlineData("\"jobId\": 3", "\n\"jbId\": 3", "Man.json:2: roleBaseInfo.jbId: ")]
    public void PackerReportsBattleSetupErrors(string validText, string invalidText, string? expectedError)
    {
        // The same replacement runs on the setup and on the hero, but each text occurs in only one
        // of them, so a case breaks a single file.
        Write("Config/Server/Yard.json", ValidSetup.Replace(validText, invalidText));
        Write("Config/Server/Heroes/Man.json", """{ "roleBaseInfo": { "jobId": 3 } }""".Replace(validText, invalidText));
        // The packer reports an error if the global constants are missing, so even an empty object
        // has to be there.
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/Json/JobsConfig.json", """[{ "id": 3 }]""");
        Write("Config/Json/LevelsConfig.json", """[{ "id": 1 }]""");
        Write("Config/LevelRoom/Yard.json", """{ "Rooms": [{ "GlobalId": 5, "SceneJson": "Yard" }] }""");
        Write("Config/LevelScene/Yard.json", """{ "BirthPosition": [{}, {}] }""");

        var errors = Pack().Where(error => !error.IsWarning);

        if (expectedError == null)
            Assert.Empty(errors);
        else
            Assert.Contains(expectedError, Assert.Single(errors).ToString());
    }

    /// <summary>The game reads all texts as UTF-8, but some editors save them as UTF-16.</summary>
    [Fact]
    public void PackerReportsFilesInOtherEncodings()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Config/LevelScene/Yard.json", """{ "BirthPosition": [{}, {}] }""", Encoding.Unicode);
        Write("Config/LevelScene/Gate.json", """{ "BirthPosition": [{}, {}] }""", Encoding.UTF8);
        // Warnings are not filtered out here, so the UTF-8 file must pass without any message.
        Assert.Equal("Config/LevelScene/Yard.json:1: the file must be saved as UTF-8", Assert.Single(Pack()).ToString());
    }
}
