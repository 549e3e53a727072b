/*
 * Starts a test battle from config files held in memory, with one piece of level data missing, and
 * checks that entry stops with the expected error and leaves no battle or entrance behind. The
 * constructor collects error and exception log lines in _errors and sets static flags; Dispose
 * flips the flags back, because they outlive a test.
 */
namespace Frameward.Game.Tests.Battle.Flow;

public class BattleEntranceTests : IDisposable
{
    private const string GlobalConfigJson = """{ "battleEditorLevelId": 1, "battleEditorSceneConfig": "Yard", "battleEditorJobId": 1 }""";
    private const string LevelsJson = """[{ "id": 1, "battleType": 1, "rooms": [{ "roomConfig": "House" }] }]""";
    private const string RoomsJson = """{ "Rooms": [{ "GlobalId": 10001 }] }""";

    private readonly List<string> _errors = [];

    public BattleEntranceTests()
    {
        MainLoop.Reset();
        Log.Received += line =>
        {
            if (line.Severity is LogSeverity.Error or LogSeverity.Exception)
                _errors.Add(line.Text);
        };
        GameLog.IsDebugLogEnable = true;
        DataManager.IsUseDbLoad = GameUtil.ASSETBUNDLE_LOAD = false;
        new SceneObject("Application").Add<ApplicationHost>();
    }

    public void Dispose()
    {
        BattleManager.Instance.Dispose();
        GameLog.IsDebugLogEnable = false;
        GameUtil.ASSETBUNDLE_LOAD = true;
        MainLoop.Reset();
    }

    /// <summary>
    /// The rows fail at successive lookups: the level, its room file, the room in that file, and
    /// finally the scene config "Yard", which is not provided in any row.
    /// </summary>
    [Theory]
    [InlineData("[]", RoomsJson, "levelConfig is not exist! id: 1", 2)]
    [InlineData(LevelsJson, "", "level room database is null, roomConfig: House", 1)]
    [InlineData(LevelsJson, """{ "Rooms": [] }""", "Scene not exist! id: 10001", 2)]
    [InlineData(LevelsJson, RoomsJson, "load level scene config:Yard,error!", 1)]
    public void MissingLevelDataAbortsBattleEntry(string levels, string rooms, string error, int lines)
    {
        var files = new MemorySource();
        files["Config/Json/BattleGlobalConfig.json"] = GlobalConfigJson;
        files["Config/Json/JobsConfig.json"] = """[{ "id": 1 }]""";
        files["Config/Json/LevelsConfig.json"] = levels;
        // An empty string leaves the room file out altogether, unlike the third row, whose file
        // exists but lists no rooms.
        if (rooms != "")
            files["Config/LevelRoom/House.json"] = rooms;
        Assets.AddSource(files);

        BattleManager.Instance.EnterTestBattle();
        // Entry spans several frames and has ended once the entrance is null. The cap of 1000
        // frames turns a hang into a failed assertion.
        for (int i = 0; i < 1000 && BattleManager.Instance.m_BattleEntrance != null; i++)
            MainLoop.RunFrame(0.01);

        // Ignore load errors for tables that this test does not provide.
        _errors.RemoveAll(text => text.StartsWith("Config json load"));
        Assert.Equal(lines, _errors.Count);
        Assert.Contains(error, _errors[^1]);
        Assert.Null(BattleMain.Instance.Battle);
        Assert.Null(BattleManager.Instance.m_BattleEntrance);
    }
}
