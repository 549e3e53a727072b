/*
 * Loads the sample game's JSON files through the asset system and expects an empty log. The files
 * are first copied into a memory source under their relative paths, then each is built as the type
 * its ending stands for, and templates are also instantiated and destroyed at once. Problems
 * surface through Log.Received, not through return values.
 */
using System.Runtime.CompilerServices;

namespace Frameward.Engine.Tests.Show;

/// <summary>The files of the sample game: each of them loads and builds without a word of complaint.</summary>
public sealed class ContentTests : EngineTest
{
    private static readonly (string Ending, Type Kind)[] kinds =
    [
        (".figure.json", typeof(Template)), (".model.json", typeof(Template)), (".effect.json", typeof(Template)), (".scene.json", typeof(Template)),
        (".backdrop.json", typeof(Backdrop)), (".look.json", typeof(LookProfile)), (".states.json", typeof(StateSet)), (".clip.json", typeof(Clip)),
        (".ui.json", typeof(Template)), (".sprite.json", typeof(Sprite)), (".sheet.json", typeof(SpriteSheet)), (".sound.json", typeof(Sound)), (".mixer.json", typeof(Mixer)),
    ];

    [Fact]
    public void All_content_can_be_shown()
    {
        // Resolved from the folder of this source file, so the working directory does not matter.
        string content = Path.GetFullPath("../../../content", Path.GetDirectoryName(Here())!);
        var files = new MemorySource();
        string[] names = [.. Directory.EnumerateFiles(content, "*.json", SearchOption.AllDirectories).Select(f => Path.GetRelativePath(content, f).Replace('\\', '/'))];
        foreach (string name in names)
            files.Add(name, File.ReadAllBytes(Path.Combine(content, name)));
        Assets.AddSource(files);
        var complaints = new List<string>();
        Log.Received += line => complaints.Add(line.Text);

        int shown = 0;
        foreach (string name in names)
        {
            // Components of the game are not known here.
            if (name.EndsWith(".scene.json") && File.ReadAllText(Path.Combine(content, name)).Contains("\"add\""))
                continue;
            // Without a match FirstOrDefault yields a tuple whose Kind is null, so files with
            // other endings are skipped.
            if (kinds.FirstOrDefault(k => name.EndsWith(k.Ending)) is not { Kind: { } kind } found)
                continue;
            Asset? asset = Assets.Built(name[..^found.Ending.Length], kind);
            (asset as Template)?.Make().DestroyNow();
            shown++;
        }
        // One such file holds several clips, addressed as the file's name followed by the clip's;
        // a missing idle clip would have to show up in the log.
        foreach (string name in names.Where(n => n.EndsWith(".clips.json")))
            Assets.Built<Clip>(name[..^".clips.json".Length] + "/idle");

        Assert.Empty(complaints);
        // Without this the test would also pass if nearly no file was found.
        Assert.True(shown > 10);
    }

    /// <summary>
    /// The compiler fills in the path of the calling source file.
    /// </summary>
    private static string Here([CallerFilePath] string path = "") => path;
}
