/*
 * Loads the sample game's JSON files through the engine and fails on any log message. The
 * constructor copies them from the content folder on disk into a memory source, with _names as the
 * shared list of asset files. One test loads and instantiates assets by file ending, and the other
 * checks that every clip set has the clips named in the battle configuration.
 */
using System.Runtime.CompilerServices;

namespace Frameward.Engine.Tests.Rendering;

/// <summary>Tests that the asset files of the sample game load and can be instantiated without warnings.</summary>
public sealed class SampleAssetTests : EngineTest
{
    /// <summary>
    /// Maps a file ending to the type to request. Files with other endings are skipped by the
    /// loading test, apart from ".clips.json", which it handles on its own.
    /// </summary>
    private static readonly (string Ending, Type Kind)[] _typesByExtension =
    [
        (".figure.json", typeof(Prefab)), (".model.json", typeof(Prefab)), (".effect.json", typeof(Prefab)), (".scene.json", typeof(Prefab)),
        (".backdrop.json", typeof(Backdrop)), (".look.json", typeof(PostProcessingProfile)), (".states.json", typeof(AnimationStateSet)),
            (".clip.json", typeof(AnimationClip)),
        (".ui.json", typeof(Prefab)), (".sprite.json", typeof(Sprite)), (".sheet.json", typeof(SpriteSet)),
        (".sound.json", typeof(Sound)), (".mixer.json", typeof(Mixer)),
    ];

    /// <summary>
    /// Goes up three folders from this source file, so the result does not depend on the working
    /// directory. The source tree must still be at the path where it was compiled.
    /// </summary>
    private static readonly string _content = Path.GetFullPath("../../../content", Path.GetDirectoryName(GetThisFilePath())!);

    private readonly string[] _names;

    public SampleAssetTests()
    {
        var files = new MemorySource();
        // Names are relative to the content folder and use forward slashes on all platforms.
        _names = [.. Directory.EnumerateFiles(_content, "*.json", SearchOption.AllDirectories)
            .Select(f => Path.GetRelativePath(_content, f).Replace('\\', '/'))];
        foreach (string name in _names)
            files.Add(name, File.ReadAllBytes(Path.Combine(_content, name)));
        Assets.AddSource(files);
    }

    [Fact]
    public void AssetsLoadWithoutWarnings()
    {
        var messages = new List<string>();
        // Subscribed before the first load, so that messages from loading, instantiating and
        // destroying are all collected.
        Log.Received += line => messages.Add(line.Text);

        int loadedCount = 0;
        foreach (string name in _names)
        {
            // Skip scenes with game components, because these are not registered in this test.
            if (name.EndsWith(".scene.json") && File.ReadAllText(Path.Combine(_content, name)).Contains("\"add\""))
                continue;
            // Without a match, FirstOrDefault returns a tuple whose Kind is null, and the pattern
            // fails.
            if (_typesByExtension.FirstOrDefault(k => name.EndsWith(k.Ending)) is not { Kind: { } kind } found)
                continue;
            // The asset name is the file name without its ending, so "A/B.look.json" is loaded as
            // "A/B". Prefabs are also instantiated, as some problems may show up just then.
            Asset? asset = Assets.Load(name[..^found.Ending.Length], kind);
            (asset as Prefab)?.Instantiate().DestroyNow();
            loadedCount++;
        }
        // A clip set holds several clips, addressed as the set's name, a slash and the clip's
        // name.
        foreach (string name in _names.Where(n => n.EndsWith(".clips.json")))
            Assets.Load<AnimationClip>(name[..^".clips.json".Length] + "/idle");

        Assert.Empty(messages);
        // Guards against passing because few or no files were found.
        Assert.True(loadedCount > 10);
    }

    [Fact]
    public void EveryClipSetHasAllBattleClips()
    {
        const string config = "Config/Json/BattleGlobalConfig.json";
        JsonObjectReader battle = JsonObjectReader.Parse(config, File.ReadAllBytes(Path.Combine(_content, config)));
        // Collects the strings under all keys that name animations, without duplicates. The check
        // below fails if a renamed key makes this list too short.
        string[] clips = [.. battle.GetKeys().Where(k => k.Contains("AniName") || k.StartsWith("battleIdle")).SelectMany(battle.GetStrings).Distinct()];
        Assert.True(clips.Length > 25);
        foreach (string family in _names.Where(n => n.EndsWith(".clips.json")))
            Assert.All(clips, clip => Assert.NotNull(Assets.Load<AnimationClip>($"{family[..^".clips.json".Length]}/{clip}")));
    }

    /// <summary>
    /// The compiler fills in the path of the calling file if the argument is left out.
    /// </summary>
    private static string GetThisFilePath([CallerFilePath] string path = "") => path;
}
