/*
 * Builds a camera, a UI root and the battle presentation around an arena, so that tests can look
 * at what a player would see. The constructor leaves the arena one step call into the battle.
 * Tests then advance it, and read the UI either as objects or as drawn text. Wait rounds up to
 * whole steps: with a step of 50 ms, 120 ms gives 3.
 */
namespace Frameward.Presentation.Tests.Battle;

/// <summary>An arena with the whole presentation, a camera and an interface.</summary>
public sealed class Theatre
{
    public const int Barkling = 1001, Warden = 1101;

    public Theatre(MemorySource? files = null, ArenaSetup? setup = null)
    {
        // Camera and UI root are kept on scene changes, so they outlast the loading of the arena's
        // scene.
        Eye = new SceneObject("Main Camera") { Tag = "MainCamera", KeepOnSceneChange = true }.Add<Camera>();
        Interface = new SceneObject("UIRoot") { KeepOnSceneChange = true }.Add<UIRoot>().Trans;
        BattlePresentation.Install();
        MainLoop.Attach(new Watcher());
        files ??= new MemorySource();
        // Written into the caller's own source, replacing any entry with this path. The source
        // then takes the place of Files in the given setup.
        files["Config/LevelScene/Arena.json"] = """
            { "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "CameraXRange": [0, 30], "BirthPosition": [{ "Position": [5, 0, 0] }],
              "SceneVisibleType": "day", "SubSceneVisibleType": "night" }
            """;
        Arena = new Arena((setup ?? new ArenaSetup()) with { Files = files });
        Arena.Steps();
    }

    public Arena Arena { get; }
    public Camera Eye { get; }
    public SceneObject Interface { get; }

    public static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>The objects of a name that can be seen in the ornament.</summary>
    public List<SceneObject> Seen(string name)
    {
        var boxes = new List<LayoutBox>();
        Interface.Find("BattleUIOrnament")!.GetAll(boxes, includeChildren: true);
        return [.. boxes.Select(box => box.Object).Where(node => node.Name == name)];
    }

    /// <summary>
    /// Sorted, so that tests do not depend on the order of the objects.
    /// </summary>
    public string[] Signs() => [.. Seen("Sign").Select(sign => sign.Find("Text")!.Get<Label>()!.Text).Order()];

    /// <summary>All texts that a frame would show now.</summary>
    public List<string> Read()
    {
        var reader = new Reader();
        Interface.Get<Canvas>()!.Draw(reader);
        return reader.Texts;
    }

    /// <summary>Lets at least so much time pass.</summary>
    public void Wait(int ms) => Arena.Steps((ms + Arena.Step - 1) / Arena.Step);

    /// <summary>
    /// Stands in for a real renderer: it keeps the text of each draw call and ignores shapes and
    /// clipping.
    /// </summary>
    private sealed class Reader : IUiRenderer
    {
        public List<string> Texts { get; } = [];

        public void DrawTriangles(Sprite? picture, ReadOnlySpan<UiVertex> corners) { }
        public void DrawText(in TextDrawCall writing) => Texts.Add(writing.Text.ToString());
        public void SetClip(Rect? area) { }
    }
}
