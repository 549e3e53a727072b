/*
 * Feeds JSON asset files to the loader and checks the objects that come out or the lines that get
 * logged. The constructor hooks _log to the log and registers _files as a source, so a test only
 * has to put text under a file name and load it by the name without its extension. Most tests then
 * instantiate the prefab and look at its tree, its models or World.Environment, which reflects the
 * scenes that are currently active.
 */
namespace Frameward.Engine.Tests.Rendering;

/// <summary>Tests that errors in JSON asset files are reported with the file name.</summary>
public sealed class AssetFormatTests : EngineTest
{
    private readonly List<LogLine> _log = [];
    private readonly MemorySource _files = new();

    public AssetFormatTests()
    {
        Log.Received += _log.Add;
        Assets.AddSource(_files);
    }

    /// <summary>
    /// The rows are valid JSON whose content is wrong: a parent joint that isn't defined, a key
    /// given twice, key times that run backwards. Some are about size: two nested repeats of 9999
    /// would make about 100 million objects.
    /// </summary>
    [Theory]
    [InlineData("Wolf.figure.json", """{ "joints": [ { "name": "hip", "parent": "chest" } ] }""", typeof(Prefab))]
    [InlineData("Gate.model.json", """{ "parts": [ { "box": [1, 2] } ] }""", typeof(Prefab))]
    [InlineData("Gate.model.json", """{ "joints": [ [ "wing", "", [0, 1, "high"] ] ] }""", typeof(Prefab))]
    [InlineData("Gate.model.json", """{ "binds": { "Top": null } }""", typeof(Prefab))]
    [InlineData("Hit.effect.json", """{ "parts": [ { "burst": 1e9 } ] }""", typeof(Prefab))]
    [InlineData("Hit.effect.json", """{ "ms": 1, "loop": true, "parts": [ { "burst": 100, "life": [9000, 9000] } ] }""", typeof(Prefab))]
    [InlineData("Yard.scene.json", """{ "objects": [ { "repeat": [9999, [1, 0, 0]], "children": [ { "repeat": [9999, [0, 0, 1]] } ] } ] }""", typeof(Prefab))]
    [InlineData("Yard.scene.json", """{ "objects": [ { "light": ["#fff"] } ] }""", typeof(Prefab))]
    [InlineData("Dusk.backdrop.json", """{ "layers": [ { "paint": [ { "width": 3 } ] } ] }""", typeof(Backdrop))]
    [InlineData("Dim.look.json", """{ "vignette": 3 }""", typeof(PostProcessingProfile))]
    [InlineData("Unit.states.json", """{ "states": [] }""", typeof(AnimationStateSet))]
    [InlineData("Opens.clip.json", """{ "ms": 500, "tracks": { "": { "move": [[0, 1]] } } }""", typeof(AnimationClip))]
    [InlineData("Opens.clip.json", """{ "ms": 0, "loop": true, "marks": [[0, "creak"]] }""", typeof(AnimationClip))]
    [InlineData("unit.clips.json", """{ "run": { "length": 1, "length": 2 } }""", typeof(AnimationClip))]
    [InlineData("unit.clips.json", """{ "run": { "length": 1, "keys": [ { "at": 0.5 }, { "at": 0.2 } ] } }""", typeof(AnimationClip))]
    [InlineData("Menu.ui.json", """{ "children": [ { "name": "Ok", "pin": "middle left" } ] }""", typeof(Prefab))]
    [InlineData("Panel.sprite.json", """{ "size": [48, 48], "shapes": [ { "box": [0, 0, 48] } ] }""", typeof(Sprite))]
    [InlineData("Face.sprite.json", """{ "size": [48, 48], "portrait": { "model": "Wolf", "height": 0 } }""", typeof(Sprite))]
    [InlineData("Icons.sheet.json", """{ "Icon_1": 5 }""", typeof(SpriteSet))]
    [InlineData("Cut.sound.json", """{ "ms": 90, "layers": [ { "loud": [[0, 0], [50, 1], [20, 0]] } ] }""", typeof(Sound))]
    [InlineData("Game.mixer.json", """{ "groups": ["Master/Music"] }""", typeof(Mixer))]
    public void InvalidFileIsReportedWithItsName(string file, string text, Type kind)
    {
        // Cuts at the first dot, so "Wolf.figure.json" loads as "Broken/Wolf". A .clips.json file
        // holds several clips by name, so the clip is added to the path: "Broken/unit/run".
        string path = file[..file.IndexOf('.')];
        _files["Broken/" + file] = text;
        Assert.Null(Assets.Load("Broken/" + path + (file.EndsWith(".clips.json") ? "/run" : ""), kind));
        // Exactly one line: a mistake must not be reported again on its way up through the loader.
        // The line has to name the file with its extension, which the load call didn't give.
        LogLine line = Assert.Single(_log);
        Assert.True(line.Severity == LogSeverity.Error && line.Text.Contains("Broken/" + file));
    }

    [Fact]
    public void RecursivePrefabIsSkippedAndReportedOnce()
    {
        // The files form two loops: Room shows Fire, whose parts use Room again, and Room also
        // uses Hall, which uses Room.
        _files["Hall.scene.json"] = """{ "objects": [ { "name": "Room", "use": "Room", "repeat": [9, [4, 0, 0]] } ] }""";
        _files["Room.scene.json"] = """{ "objects": [ { "name": "Niche", "effect": "Fire" }, { "name": "Way", "use": "Hall" } ] }""";
        _files["Fire.effect.json"] = """{ "parts": [ { "model": "Room" }, { "model": "Room" } ] }""";
        SceneObject hall = Assets.Load<Prefab>("Hall")!.Instantiate();
        // Only the use that closes a loop is left out, so all nine rooms still stand with their
        // "Way" object.
        Assert.Equal(9, hall.Children.Count(room => room.Find("Way") != null));
        // Fire names Room twice and Room is repeated nine times, yet each loop is logged once.
        // Room comes first because its effect is listed before "Way".
        Assert.Equal(["\"Room\" contains itself.", "\"Hall\" contains itself."], _log.Select(l => l.Text));
    }

    /// <summary>
    /// "A" gets the default of its file kind, "C" takes "Scene" from its parent and "D" keeps its
    /// own layer.
    /// </summary>
    [Theory]
    [InlineData("Hall.scene.json", "objects", "Default")]
    [InlineData("Hall.ui.json", "children", "UI")]
    public void ChildrenInheritLayerUnlessOverridden(string file, string list, string defaultLayer)
    {
        // With two dollar signs only double braces insert a value, so the single braces of the
        // JSON can stay as they are.
        _files[file] = $$"""
            { "{{list}}": [ { "name": "A" }, { "name": "B", "layer": "Scene", "children": [ { "name": "C" }, { "name": "D", "layer": "Model" } ] } ] }
            """;
        SceneObject hall = Assets.Load<Prefab>("Hall")!.Instantiate();
        Assert.Equal([defaultLayer, "Scene", "Model"], new[] { "A", "B/C", "B/D" }.Select(path => Layers.GetName(hall.Find(path)!.Layer)));
    }

    [Fact]
    public void SceneOverridesOnlyGivenSettingsOfNestedScene()
    {
        _files["Yard.scene.json"] = """{ "sky": "#102030", "fog": ["#405060", 5, 20], "sun": { "color": "gold", "shade": "plum" } }""";
        _files["Night.scene.json"] = """{ "sky": "#000000", "sun": { "color": "ink" }, "objects": [ { "use": "Yard" } ] }""";
        Assets.Load<Prefab>("Night")!.Instantiate();
        SceneEnvironment night = World.Environment;
        // Night gives the sky and the sun's colour, while the fog and the sun's "shade" come from
        // Yard. The merge thus goes down to the single entries of "sun" instead of replacing it
        // whole.
        Assert.Equal((new Color(0, 0, 0), 20f, Palette.Ink, Palette.Plum), (night.SkyColor, night.FogEnd, night.SunColor, night.AmbientColor));
        // Night's values must not have been written into the loaded Yard, so Yard on its own
        // doesn't show the ink sun.
        Assets.Load<Prefab>("Yard")!.Instantiate();
        Assert.NotEqual(Palette.Ink, World.Environment.SunColor);
    }

    [Fact]
    public void EnvironmentOfHiddenSceneDoesNotAffectOthers()
    {
        _files["Yard.scene.json"] = """{ "sky": "#102030", "fog": ["#405060", 5, 20], "floor": { "area": [0, 9, 0, 9], "paint": { "kind": "stones" } } }""";
        _files["YardView.scene.json"] = """{ "objects": [ { "use": "Yard" } ] }""";
        _files["Void.scene.json"] = """{ "objects": [ { "name": "Stone" } ] }""";
        // YardView has no settings of its own and gets them from the nested Yard. Void comes later
        // but sets nothing, so it doesn't displace them.
        SceneObject yard = Assets.Load<Prefab>("YardView")!.Instantiate(), otherRoom = Assets.Load<Prefab>("Void")!.Instantiate();
        Assert.Equal(new Color(0x10 / 255f, 0x20 / 255f, 0x30 / 255f), World.Environment.SkyColor);
        yard.Active = false;
        Assert.True(otherRoom.ActiveInScene);
        // With the yard hidden, the defaults return: mauve sky, no fog and no floor.
        Assert.Equal((Palette.Mauve, false, null), (World.Environment.SkyColor, World.Environment.FogEnabled, World.Environment.Floor));
        yard.Active = true;
        Assert.True(World.Environment.FogEnabled);
    }

    [Fact]
    public void PartsAreAddedToUsedModel()
    {
        _files["Crystal.model.json"] = """{ "parts": [ { "box": [1, 2, 1] } ] }""";
        _files["Cave.scene.json"] = """{ "objects": [ { "name": "Stone", "use": "Crystal", "parts": [ { "box": [3, 1, 3] } ] } ] }""";
        var models = new List<ModelInstance>();
        Assets.Load<Prefab>("Cave")!.Instantiate().GetAll(models, includeChildren: true);
        // The added box gets a model of its own beside Crystal's instead of being merged into it.
        Assert.Equal(2, models.Select(model => model.Model).Distinct().Count());
    }

    [Fact]
    public void MirroredShapeIsCopiedToLeftJointTwice()
    {
        _files["Wolf.figure.json"] = """
            { "joints": [ { "name": "hip" }, { "name": "armR", "parent": "hip" } ],
              "shapes": [ { "joint": "armR", "kind": "ball", "at": [0, 0, 0.1], "size": [1, 1, 1], "mirror": true } ] }
            """;
        Model wolf = Assets.Load<Prefab>("Wolf")!.Instantiate().Get<ModelInstance>()!.Model!;
        // The file lists joints 0 and 1 only; joint 2 is the left counterpart made from "armR".
        // "mirror" first gives joint 1 a second ball at -0.1, then both are reflected onto joint
        // 2, so 0.1 becomes -0.1 and -0.1 becomes 0.1.
        Assert.Equal([(1, 0.1f), (1, -0.1f), (2, -0.1f), (2, 0.1f)], wolf.Shapes.Select(shape => (shape.Joint, shape.Matrix.Translation.Z)));
    }

    [Fact]
    public void OnlyVignetteIsDarkByDefault()
    {
        _files["Snow.look.json"] = """{ "vignette": { "color": "white" }, "tint": {} }""";
        _files["Dusk.look.json"] = """{ "vignette": {} }""";
        PostProcessingProfile snow = Assets.Load<PostProcessingProfile>("Snow")!, dusk = Assets.Load<PostProcessingProfile>("Dusk")!;
        // A given colour wins. Without one, "tint" falls back to white and "vignette" to ink.
        Assert.Equal([Color.White, Color.White, Palette.Ink], [snow["vignette"].Color, snow["tint"].Color, dusk["vignette"].Color]);
    }

    [Fact]
    public void CanvasInSceneFitsNarrowScreen()
    {
        _files["Layout.scene.json"] = """{ "objects": [ { "canvas": [2560, 720] }, { "canvas": [2560, 720, 1] } ] }""";
        // The same canvas size scales by 0.5 without the third entry and by 1 with it.
        Assert.Equal([0.5f, 1f], Assets.Load<Prefab>("Layout")!.Instantiate().Children.Select(screen => screen.Get<Canvas>()!.ScaleFactor));
    }

    [Fact]
    public void SceneFileCreatesObjectsWithComponents()
    {
        _files["Hall.scene.json"] = """
            {
              "sky": "#102030", "fog": ["#405060", 5, 20], "sun": { "from": [0, 1, 0] },
              "objects": [
                { "name": "Pillar", "at": [-8, 0, 6], "repeat": [3, [4, 0, 0]], "parts": [ { "lathe": [[0.5, 0], [0.4, 3]], "color": "stone" } ] },
                { "name": "Gate", "off": true, "turn": [0, 90, 0], "light": ["gold", 5], "unknown": 1,
                  "children": [ { "name": "Eye", "camera": { "fov": 40 } } ] }
              ]
            }
            """;
        SceneObject hall = Assets.Load<Prefab>("Hall")!.Instantiate();
        // The start at -8 and two steps of 4 give -8, -4 and 0. The copies become siblings ahead
        // of Gate, so they are the first three children.
        Assert.Equal([-8, -4, 0], hall.Children.Take(3).Select(c => c.Position.X));
        Assert.Equal((5f, 20f, true), (World.Environment.FogStart, World.Environment.FogEnd, World.Environment.FogEnabled));
        SceneObject gate = hall.Find("Gate")!;
        // "off" only clears Active: the gate is still built with its light and child, and Find
        // reaches it.
        Assert.Equal((false, 5f, 40f), (gate.Active, gate.Get<PointLight>()!.Range, gate.Find("Eye")!.Get<Camera>()!.FieldOfView));
        // A key the loader doesn't know leads to a warning, not an error, and the object that
        // holds it is still created.
        Assert.Contains(_log, l => l.Severity == LogSeverity.Warning && l.Text.Contains("Hall") && l.Text.Contains("unknown"));
    }
}
