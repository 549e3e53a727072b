/*
 * Sets up the presentation in a fixed order: camera and UI root first, then BattlePresentation,
 * the window and finally the arena, whose first step is run at once. Tests then advance the battle
 * through Arena or RunFor and read the result from the UI tree or from the texts that the canvas
 * draws.
 */
namespace Frameward.Presentation.Tests.Battle;

/// <summary>A battle in the test arena with models, camera and UI.</summary>
public sealed class PresentationTestBattle
{
    public const int BarklingMonsterId = 1001, WardenMonsterId = 1101;

    public PresentationTestBattle(MemorySource? files = null, ArenaSetup? setup = null)
    {
        // Camera and UI root are marked to outlive scene changes, since this object keeps
        // references to both.
        Camera = new SceneObject("Main Camera") { Tag = "MainCamera", KeepOnSceneChange = true }.Add<Camera>();
        UiRoot = new SceneObject("UIRoot") { KeepOnSceneChange = true }.Add<UIRoot>().Trans;
        BattlePresentation.Install();
        MainLoop.Attach(new FakeWindow());
        files ??= new MemorySource();
        // Written into the caller's own source, so an entry of the same path is replaced.
        files["Config/LevelScene/Arena.json"] = """
            { "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "CameraXRange": [0, 30], "BirthPosition": [{ "Position": [5, 0, 0] }],
              "SceneVisibleType": "day", "SubSceneVisibleType": "night" }
            """;
        // Files of a given setup are replaced too; extra files must come through the first
        // parameter.
        Arena = new Arena((setup ?? new ArenaSetup()) with { Files = files });
        Arena.RunSteps();
    }

    public Arena Arena { get; }
    public Camera Camera { get; }
    public SceneObject UiRoot { get; }

    public static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>Returns all visible objects in the battle UI that have the given name.</summary>
    public List<SceneObject> FindVisibleUiObjects(string name)
    {
        var boxes = new List<LayoutBox>();
        // Only objects with a LayoutBox below BattleUIOrnament can be found.
        UiRoot.Find("BattleUIOrnament")!.GetAll(boxes, includeChildren: true);
        return [.. boxes.Select(box => box.SceneObject).Where(node => node.Name == name)];
    }

    /// <summary>
    /// Sorted, so that expected values do not depend on the order of creation.
    /// </summary>
    public string[] GetFloatingTexts() => [.. FindVisibleUiObjects("Sign").Select(sign => sign.Find("Text")!.Get<Label>()!.Text).Order()];

    /// <summary>Returns all strings that are visible on the screen.</summary>
    public List<string> GetVisibleTexts()
    {
        var collector = new TextCollector();
        UiRoot.Get<Canvas>()!.Draw(collector);
        return collector.Texts;
    }

    /// <summary>Runs the battle for the given time, rounded up to whole logic steps.</summary>
    public void RunFor(int ms) => Arena.RunSteps((ms + Arena.StepMs - 1) / Arena.StepMs);

    private sealed class TextCollector : IUiRenderer
    {
        public List<string> Texts { get; } = [];

        public void DrawTriangles(Sprite? sprite, ReadOnlySpan<UiVertex> vertices) { }
        public void DrawText(in TextDrawCall drawCall) => Texts.Add(drawCall.Text.ToString());
        /// <summary>
        /// Clipping is ignored, so a text outside its clip area is still collected.
        /// </summary>
        public void SetClipArea(Rect? area) { }
    }
}
