namespace Frameward.Game.Tests.Config;

/// <summary>Tests the errors that the packer reports for files of the local server.</summary>
public sealed class BattleSetupTests : IDisposable
{
    private const string ValidSetup = """
        { "levelInfo": { "levelId": 1, "roomConfig": "Yard", "startRoomId": 5 },
          "seats": [{ "hero": "Man", "camp": 0 }],
          "drops": { "7": [{ "id": 4 }] }, "verify": true }
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("setups").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("true", "true", null)]
    [InlineData("verify", "verfy", "Yard.json:3: verfy: a setup has no such field")]
    [InlineData("\"id\"", "\"it\"", "Yard.json:3: drops.7: Unknown field: it")]
    [InlineData("Man", "Nobody", "Yard.json:2: seats[0]: there is no file \"Nobody\"")]
    [InlineData("0 }]", "0 }, { \"hero\": \"Man\" }]", "Yard.json:2: seats: the name of the file must end in Duo")]
    [InlineData("0 }]", "0 }, { \"hero\": \"Man\" }, { \"hero\": \"Man\" }]", "seats: the start room has birth points for 2 seats only")]
    [InlineData(": 5", ": 6", "Yard.json:1: levelInfo.startRoomId: Yard has no room 6")]
    [InlineData("\"levelId\": 1", "\"levelId\": 2", "levelInfo.levelId: there is no level 2")]
    [InlineData("\"jobId\": 3", "\"jobId\": 4", "Man.json:1: roleBaseInfo.jobId: there is no job 4")]
    [InlineData("\"jobId\": 3", "\n\"jbId\": 3", "Man.json:2: roleBaseInfo.jbId: ")]
    public void InvalidBattleSetupIsReportedWithFileAndLine(string validText, string invalidText, string? expectedError)
    {
        Write("Config/Server/Yard", ValidSetup.Replace(validText, invalidText));
        Write("Config/Server/Heroes/Man", """{ "roleBaseInfo": { "jobId": 3 } }""".Replace(validText, invalidText));
        Write("Config/Json/BattleGlobalConfig", "{}");
        Write("Config/Json/JobsConfig", """[{ "id": 3 }]""");
        Write("Config/Json/LevelsConfig", """[{ "id": 1 }]""");
        Write("Config/LevelRoom/Yard", """{ "Rooms": [{ "GlobalId": 5, "SceneJson": "Yard" }] }""");
        Write("Config/LevelScene/Yard", """{ "BirthPosition": [{}, {}] }""");

        var errors = ContentPacker.Pack(_folder + "/content", _folder + "/content.zip").Where(expectedError => !expectedError.IsWarning);

        if (expectedError == null)
            Assert.Empty(errors);
        else
            Assert.Contains(expectedError, Assert.Single(errors).ToString());
    }

    private void Write(string path, string text)
    {
        string file = $"{_folder}/content/{path}.json";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
