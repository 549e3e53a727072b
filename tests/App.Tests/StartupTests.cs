/*
 * Checks how the game starts, restarts and shuts down, and how the content packer judges scripts.
 * The game tests first put their files in place, such as a replaced script bundle or a settings
 * file, because StartGame and the frames after it act on what is there. They then advance frames
 * through RunUntil or MainLoop.Run and compare game state, exit code or captured log lines. The
 * two packer tests skip the game and read the list that ContentPacker.Pack returns for a small
 * content folder.
 */
namespace Frameward.App.Tests;

public class StartupTests : AppTest
{
    /// <summary>
    /// While no battle exists the null-conditional call yields null, which compares as false, so
    /// this can be polled from the first frame on.
    /// </summary>
    private static bool IsInBattle => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    /// <summary>
    /// The first row has no interrupted battle, so the restart falls back to Causeway from the
    /// command line. In the second row Duel must win over that same option, and the content comes
    /// from the source folder instead of the package.
    /// </summary>
    [Theory]
    [InlineData(false, null, "Causeway")]
    [InlineData(true, "Duel", "Duel")]
    public void InterruptedOrCommandLineBattleStartsAgainOnRestart(bool fromSources, string? interruptedBattle, string expectedBattle)
    {
        // Overrides the package path set by the base constructor, so it has to come before
        // StartGame.
        if (fromSources)
            Application.SetPaths(UserDataFolder, ContentPackage.FindContentSourceFolder());
        StartGame("--battle", "Causeway");
        // Waiting for the launcher first proves that it was shown; the next wait alone would also
        // pass if it had never appeared.
        RunUntil(() => World.Find("UI/UIRoot/LauncherUI") != null);
        RunUntil(() => IsInBattle && World.Find("UI/UIRoot/LauncherUI") == null);
        Assert.Equal("Barkling", DataManager.GetContainer<LanguagesConfig>().GetText("Monster_Barkling"));

        // Keeps the objects of the first run, so that the end of the test can tell a real restart
        // from a battle that merely began again in the old environment.
        var (lua, manager) = (GameMain.Instance!.GetLua(), BattleManager.Instance);
        GameMain.Instance.LaunchOptions.InterruptedBattle = interruptedBattle;
        lua!.DoString("GameMain.Instance:RestartGameMain()");
        // The old battle must be gone as soon as the restart call returns. Otherwise the following
        // wait could succeed at once on that battle and prove nothing.
        Assert.False(IsInBattle);
        RunUntil(() => IsInBattle, maxFrames: 2000);
        Assert.Equal(GameApi.GetSetupLevelId(expectedBattle), BattleManager.Instance.GetLevelConfigId());
        Assert.NotSame(lua, GameMain.Instance.GetLua());
        Assert.NotSame(manager, BattleManager.Instance);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("Other.lua", "", "Main.lua cannot start the game: script 'Main.lua' not found")]
    [InlineData("Main.lua", "Main = {}\nfunction (", "Main.lua cannot start the game: Main.lua:2")]
    [InlineData("Main.lua", "Main = {}", "Main.lua cannot start the game: it has no function Main.Start")]
    [InlineData("Main.lua", "Main = { Start = function() error('no') end }", "Main.lua cannot start the game: Main.lua:1: no")]
    [InlineData(null, null, "Init LuaScript Bundle error.")]
    public void InvalidMainScriptExitsWithError(string? name, string? text, string line)
    {
        ReplaceScriptsWith(name ?? "Main.lua", text ?? "");
        // Overwrites the valid bundle just written with plain text, so loading fails at the bundle
        // itself and not at a script inside it.
        if (name == null)
            File.WriteAllText($"{GameUtil.GetRuntimeResPath()}/{LuaLoader.BundleFileName}", "damaged");
        StartGame();
        Assert.Equal(4, MainLoop.Run(FrameTiming.FixedStep(60, 100)));
        // Looks at the last error only, so earlier ones may precede the message that explains the
        // exit.
        Assert.StartsWith(line, Errors[^1]);
    }

    [Fact]
    public void ScriptShutdownCallbacksRunInOrder()
    {
        // The script runs twice, and the stored "restarted" preference tells the runs apart: the
        // first restarts, the second quits. Two behaviours share the name "Twin" to show that one
        // removal takes just the first. The restart is requested twice in a row, yet Destroy may
        // appear only once in the result.
        ReplaceScriptsWith("Main.lua", """
            local function say(word) return function(...) print("said", word, select("#", ...)) end end
            Main = { Destroy = say "Destroy", OnQuit = say "OnQuit", RemoveResUpdater = say "RemoveResUpdater" }
            function Main.Start()
              local app = GameMain.Instance
              app:AddLuaBehaviour():Bind({ OnDestroy = say "first" }, "Twin")
              app:AddLuaBehaviour():Bind({ OnDestroy = say "second", OnApplicationQuit = say "OnApplicationQuit" }, "Twin")
              app:RemoveLuaBehavious("Twin")
              app:EndLateUpdate()
              local isRestarted = Preferences.Has("restarted")
              Preferences.Set("restarted", 1)
              Frames:Run(function() coroutine.yield() if isRestarted then return app:QuitGame() end app:RestartGameMain() app:RestartGameMain() end)
            end
            """);
        StartGame();
        Assert.Equal(0, MainLoop.Run(FrameTiming.FixedStep(60, 100)));
        // Lua's print separates values with tabs, so "said\tfirst\t1" loses its first five
        // characters and becomes "first 1", where 1 is the number of arguments received. The first
        // four entries belong to the run that restarts, the last four to the run that quits, where
        // neither Destroy nor the second OnDestroy is called.
        Assert.Equal("RemoveResUpdater 0, first 1, Destroy 0, second 1, RemoveResUpdater 0, first 1, OnApplicationQuit 0, OnQuit 0",
            string.Join(", ", NonErrorLogLines.Where(line => line.StartsWith("said")).Select(line => line[5..].Replace('\t', ' '))));
    }

    /// <summary>
    /// Logging stays on without a settings file and also with a malformed one, as the lone brace
    /// shows; only an explicit false turns it off.
    /// </summary>
    [Theory]
    [InlineData(null, true)]
    [InlineData("""{ "IsGameLogEnable": false }""", false)]
    [InlineData("{", true)]
    public void DebugLogCanBeDisabledInSettingsFile(string? settings, bool isOn)
    {
        if (settings != null)
            File.WriteAllText(Directory.CreateDirectory(UserDataFolder + "/GameDebug").FullName + "/GameDebug.json", settings);
        StartGame();
        RunUntil(() => GameMain.Instance?.GetLua() != null);
        Assert.Equal(isOn, GameLog.IsDebugLogEnable);
    }

    [Fact]
    public void DatabaseMatchesJsonFiles()
    {
        ReplaceScriptsWith("Main.lua", "Main = { Start = function() GameUtil.CheckBattleConfig() GameMain.Instance:CheckBattleDB() end }");
        StartGame();
        // Contains compares whole lines, so the wait ends only when the logged total equals the
        // number of entries in InitList.
        RunUntil(() => NonErrorLogLines.Contains($"共检查文件数 {DataManager.InitList.Count}"));
        Assert.Contains("MonstersConfig, OK", NonErrorLogLines);
        Assert.Empty(Errors);
    }

    [Fact]
    public void LuaBindingsAreAvailableToFirstScript()
    {
        // The checks run while the script loads, and Main is assigned last, so a failed assert
        // leaves no Main to start. Passing the path as the assert message names the binding that
        // is not a table.
        ReplaceScriptsWith("Main.lua", """
            for path in ([[
              GameMain LuaBehaviour LuaFunctionCaller GameUtil GameSdkManager LogReportManager LoggerMono LauncherUI AssetBundleManager
              AudioManager InputManager InputCmd InputStatus ScreenTool UIRoot
              ResourcesUpdater ResourcesUpdater.ResState ResourcesUpdater.ErrorState ResourcesUpdater.SilentState InstalledFiles
              BattleHelper GameStatistics PlayerStatistics BattleStatistics BattleManager BattlePlayerUiInfo BattleCritData BattlePropSolt
              BATTLE_BACKTYPE BATTLE_SCORE BATTLE_PROP_SLOT LOGICEVENT_TYPE MONSTER_TYPE UNIT_ABILITY_TYPE HUD_TYPE
              BATTLE_ATTR_TYPE BATTLE_BASE_ATTR BATTLE_HIGH_ATTR BATTLE_ELEMENT_ATTR BATTLE_EXTRA_ATTR BATTLE_ABNORMAL_ATTR BATTLE_ANGRY_ATTR
              ATTR_OVERLAY_TYPE DAMAGE_TYPE DAMAGE_ELEMENT_TYPE SKILLPAGE_MODE SKILL_SLOT SKILL_EXTRA_TYPE ACTION_STATE BUFF_TYPE BUFF_EXTRA_TYPE
              ShieldCreatorSourceType PandoraSystem FFactor BattleRandom FRAMESYNC_MODE NetLinkManager NetLink NetChannel NetAddress NetBuffer NetStatus
              UIAtlasSettings UICircularScrollView ExpandCircularScrollView ExpandTipsCircularScrollView FlipPageCircularScrollView
              EventTriggerListener LinkTextListener GameGraphicRaycaster EffectDot EquipDot RadarMap DropdownExpand UIClickEffect QualityShared
              UIParticle UIParticleScale UISkewImage UISpriteAnimation JumpingNumberTextComponent AnimationClipOverrides Ui.ScrollRectLoop
              SceneObject Camera Sprite Animator AudioSource Canvas Button World Http VideoPlayer PostProcessingProfile Preferences Application Clock Screen Input Key
              Tweens PointerEvents Joystick System.Version System.Convert System.File System.Directory System.Path System.TextMap System.IntList
            ]]):gmatch("%S+") do
              assert(type(loadstring("return " .. path)()) == "table", path)
            end
            for _, single in ipairs { BattleManager, InputManager, LoggerMono, NetLinkManager } do
              assert(single.Instance == single.Instance and single.Instance.Dispose)
            end
            assert(ResourcesUpdater.ErrorState.NetError == 6 and InputStatus.LongPress == 2 and require "cjson.safe" and require "pb")
            Main = { Start = function() end }
            """);
        StartGame();
        // The collected errors serve as the failure message, because the exit code alone would not
        // tell which binding is missing.
        Assert.True(MainLoop.Run(FrameTiming.FixedStep(60, 20)) == 0, string.Join('\n', Errors));
        Assert.Contains(NonErrorLogLines, line => line.StartsWith("Init lua env const: "));
    }

    [Fact]
    public void PackerReportsUnknownNamesInScripts()
    {
        WriteContent(("Config/Json/BattleGlobalConfig.json", "{}"),
            ("Lua/Den.lua", "GameApi.Lod('x')\nContnt.Load('x')\nGameMain.Instance.LaunchOptions.OpenEdtor = true\nGameMain.Instance.LaunchOptions.AutoFight = true"));
        // Four script lines give three warnings: AutoFight is a known member, so the last line
        // must stay unreported. This guards against false alarms on nested members as well as
        // missed typos.
        Assert.Equal(["Lua/Den.lua:1: GameApi has no member Lod", "Lua/Den.lua:2: there is no variable Contnt",
            "Lua/Den.lua:3: GameMain.Instance.LaunchOptions has no member OpenEdtor"],
            ContentPacker.Pack(UserDataFolder + "/content", UserDataFolder + "/content.zip").Select(warning => warning.ToString()));
    }

    [Fact]
    public void PackerReportsInvalidScripts()
    {
        WriteContent(("Config/Json/BattleGlobalConfig.json", "{}"), ("Lua/View.lua", "local a = 1\n\nif a then else else end"), ("Lua/ui/View.lua", ""));
        Assert.Collection(ContentPacker.Pack(UserDataFolder + "/content", UserDataFolder + "/content.zip").Where(contentError => !contentError.IsWarning),
            contentError => Assert.Matches("^Lua/View.lua:3: .*else", contentError.ToString()),
            contentError => Assert.StartsWith("Lua/ui/View.lua:1: Lua/View.lua has the same name", contentError.ToString()));
    }

    private void WriteContent(params (string Name, string Text)[] files)
    {
        foreach (var (name, text) in files)
        {
            // Names may contain folders, such as "Lua/ui/View.lua", and writing a file does not
            // create them; a folder that already exists is left as it is.
            Directory.CreateDirectory(Path.GetDirectoryName($"{UserDataFolder}/content/{name}")!);
            File.WriteAllText($"{UserDataFolder}/content/{name}", text);
        }
    }
}
