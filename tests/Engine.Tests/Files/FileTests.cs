/*
 * Checks how the engine finds, reads, caches and replaces files: asset packs, content packages,
 * assets from memory and preferences. Tests that need real files work in a temporary folder of
 * their own, and the others register a MemorySource. Many tests collect log lines, because a
 * failed load returns null and must be reported just once. Where a test needs the engine to forget
 * what it has in memory, it resets the main loop and sets the paths again.
 */
using System.Runtime.CompilerServices;
using System.Text;

namespace Frameward.Engine.Tests.Files;

public class FileTests : EngineTest
{
    private readonly TempFolder _tempFolder = new();

    public override void Dispose()
    {
        // The engine is reset before the folder is deleted, because it can hold files in the
        // folder open.
        base.Dispose();
        _tempFolder.Dispose();
    }

    [Theory]
    [InlineData("a/b.w", "a/b.w")]
    [InlineData("a\\b.w", "a/b.w")]
    [InlineData("..a/b", "..a/b")]
    [InlineData("../x", null)]
    [InlineData("a/../../x", null)]
    [InlineData("..\\x", null)]
    [InlineData("/x", null)]
    [InlineData("a//b", null)]
    [InlineData("a/", null)]
    [InlineData("C:x", null)]
    [InlineData("a\n", null)]
    [InlineData("", null)]
    public void ResolvePathInFolderRejectsUnsafePaths(string name, string? expected)
    {
        var errors = new List<LogLine>();
        Log.Received += errors.Add;
        // Backslashes count as slashes, and only a whole segment of ".." is refused, so "..a" is a
        // valid name. Empty segments, a leading slash, a colon and a line break are refused too. A
        // refusal returns null and logs one line.
        Assert.Equal(expected == null ? null : _tempFolder[expected], VirtualFileSystem.ResolvePathInFolder(_tempFolder.Root, name));
        Assert.Equal(expected == null ? 1 : 0, errors.Count);
    }

    [Fact]
    public void WrittenAssetPackCanBeRead()
    {
        var wolf = ("Wolf", "Wolf.txt", Encoding.UTF8.GetBytes("howls"));
        AssetPackWriter.Write(_tempFolder["packs/a.w"], "models/wolf.w", [wolf]);
        byte[] first = File.ReadAllBytes(_tempFolder["packs/a.w"]);
        AssetPackWriter.Write(_tempFolder["packs/a.w"], "models/wolf.w", [wolf]);
        // Writing the same content twice must give the same bytes, so nothing like the time of
        // writing may get into the pack.
        Assert.Equal(first, File.ReadAllBytes(_tempFolder["packs/a.w"]));

        AssetPack pack = Assets.OpenPack("file://" + _tempFolder["packs/a.w"])!;
        // The name comes from inside the pack, not from the path of its file.
        Assert.Equal("models/wolf.w", pack.Name);
        Assert.Same(pack, Assert.Single(Assets.Packs));
        TextAsset text = pack.Get<TextAsset>("Wolf")!;
        Assert.Equal(("howls", "Wolf"), (text.Text, text.Name));
        // A second request returns the cached object. An unknown name or the wrong type gives
        // null.
        Assert.Same(text, pack.Get<TextAsset>("Wolf"));
        Assert.Null(pack.Get<TextAsset>("Bear"));
        Assert.Null(pack.Get<Prefab>("Wolf"));

        // Closes the pack, but assets that were already loaded stay usable.
        pack.Unload(withAssets: false);
        Assert.True(text.IsLoaded);
        Assert.Empty(Assets.Packs);
        // Bytes that are no archive and a missing file both give null instead of an exception.
        Assert.Null(Assets.OpenPack("no pack"u8.ToArray()));
        Assert.Null(Assets.OpenPack(_tempFolder["missing.w"]));
    }

    [Theory]
    [InlineData("Play/content.zip", "Old!/Wolf.txt")]
    [InlineData("Play!/content.zip", "Wolf.txt")]
    [InlineData("Play!/content.zip", "Old!/Older!/Wolf.txt")]
    [InlineData("Play!/content", "Old!/Wolf.txt")] // an unpacked archive
    public void FolderOutsideOrInsideArchiveCanEndWithExclamationMark(string archive, string file)
    {
        // This folder always exists, also when the archive lies in "Play!". A reader that split
        // "Play!/content.zip!/Wolf.txt" at the first "!/" would take "Play" for the archive and
        // miss the file.
        Directory.CreateDirectory(_tempFolder["Play"]);
        (string path, byte[] text) = (_tempFolder[archive], "howls"u8.ToArray());
        // A path without an extension stands for an unpacked archive, so the file is written
        // straight into that folder.
        if (Path.HasExtension(archive))
            AssetPackWriter.Write(path, "a", [("Wolf", file, text)]);
        else
            AtomicFile.Write($"{path}/{file}", text);
        Assert.Equal(text, VirtualFileSystem.Read($"jar:file://{path}!/{file}"));
        Assert.False(VirtualFileSystem.Exists($"jar:file://{path}!/{file}.bak"));
    }

    [Fact]
    public void PackDependenciesAreReturnedInLoadOrder()
    {
        var source = new MemorySource();
        source.Add("packs.manifest.json", PackManifest.Write(new Dictionary<string, string[]>
        {
            ["hero"] = ["cloth", "common"],
            ["cloth"] = ["shader"],
            ["shader"] = ["hero"],
            ["common"] = [],
        }));
        Assets.AddSource(source);
        // Each pack comes after the packs it needs. "hero" needs "cloth", which needs "shader",
        // which needs "hero" again; the cycle is cut there, and "hero" itself is not listed.
        Assert.Equal(["shader", "cloth", "common"], Assets.Load<PackManifest>("packs")!.GetDependencies("hero"));
    }

    [Fact]
    public void AssetsAreFoundByTypeAndPath()
    {
        var source = new MemorySource { ["Config/Level"] = "bare", ["Config/Level.json"] = "{}", ["Config/Other.json"] = "\uFEFFother" };
        Assets.AddSource(source);
        var warnings = new List<LogLine>();
        Log.Received += warnings.Add;
        // The file with exactly this name wins over the one with an extension.
        Assert.Equal("bare", Assets.Load<TextAsset>("Config/Level")!.Text);
        TextAsset other = Assets.Load<TextAsset>("Config/Other")!;
        // The byte order mark at the start of the file is not part of the text.
        Assert.Equal("other", other.Text);
        Assert.Null(Assets.Load<TextAsset>("Config/Missing"));
        Assert.Null(Assets.Load<TextAsset>("Config/Missing"));
        // The missing asset was requested twice but is reported once.
        Assert.Single(warnings);

        AssetRequest<TextAsset> later = Assets.LoadAsync<TextAsset>("Config/Other");
        // Even an asset that is already loaded arrives only with the next frame, and it is the
        // same object.
        Assert.False(later.IsDone);
        RunFrames(1);
        Assert.Same(other, later.Result);
        other.Unload();
        // Unload removes the asset from the cache, so the next load creates a new object.
        Assert.NotSame(other, Assets.Load<TextAsset>("Config/Other"));
        Assert.NotNull(Assets.Load<TextAsset>("Config\\Other"));
    }

    [Fact]
    public void BrokenFileIsLoggedOnce()
    {
        Assets.AddSource(new MemorySource { ["Bad.sprite.json"] = "{\"size\": [4]}", ["Bad.manifest.json"] = "{\"a\": [null]}" });
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        Assert.Null(Assets.Load<Sprite>("Bad"));
        Assert.Null(Assets.Load<Sprite>("Bad"));
        // The failure is remembered, so the second load adds no line. The message names the file,
        // the field and what was expected.
        Assert.Equal("Broken file: Bad.sprite.json, size: 2 numbers are expected", Assert.Single(lines).Text);
        Assert.Null(Assets.Load<PackManifest>("Bad"));
        AssetPackWriter.Write(_tempFolder["a.w"], "a", []);
        // The changes reach the file when the archive is disposed, so this block must end before
        // the pack is opened.
        using (var archive = System.IO.Compression.ZipFile.Open(_tempFolder["a.w"], System.IO.Compression.ZipArchiveMode.Update))
        {
            // Deleted first, because a zip archive can hold two entries with the same name.
            archive.GetEntry("pack.json")!.Delete();
            using var list = new StreamWriter(archive.CreateEntry("pack.json").Open());
            // The name "x" occurs twice, which makes the pack invalid.
            list.Write("""{"name": "a", "assets": {"x": "x.txt", "x": "y.txt"}}""");
        }
        Assert.Null(Assets.OpenPack(_tempFolder["a.w"]));
        // One line each for the sprite, the manifest and the pack.
        Assert.Equal(3, lines.Count);
    }

    [Theory]
    [InlineData("unit/run", "unit/idle", "Broken file: unit.clips.json")]
    [InlineData("../run", "..\\run", "is refused")]
    public void UnavailableAssetIsLoggedOnce(string first, string second, string line)
    {
        // The file outside the root exists and is valid, so only the check of the name can refuse
        // it.
        Assets.AddSource(new MemorySource { ["unit.clips.json"] = "{", ["../run.clip.json"] = "{\"ms\": 100}" });
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        // The second asset is loaded only because the first is null. Both share a cause, either
        // the broken clip file or the same refused path written with another slash, so one line
        // must cover them.
        Assert.Null(Assets.Load<AnimationClip>(first) ?? Assets.Load<AnimationClip>(second));
        Assert.Contains(line, Assert.Single(lines).Text);
    }

    [Fact]
    public void ContentLoadsFromFolderAndArchive()
    {
        Directory.CreateDirectory(_tempFolder["content/assets/abfiles"]);
        File.WriteAllText(_tempFolder["content/assets/abfiles/list.txt"], "packaged");
        // The entries start with "assets", without the name of the folder, so both forms have the
        // same layout.
        System.IO.Compression.ZipFile.CreateFromDirectory(_tempFolder["content"], _tempFolder["content.zip"]);
        foreach (string data in new[] { _tempFolder["content"], _tempFolder["content.zip"] })
        {
            // Forgets the assets of the folder, so that the second pass really reads from the
            // archive.
            MainLoop.Reset();
            Application.SetPaths(_tempFolder["home/"], data);
            // The slash at the end of the given path is removed.
            Assert.Equal(_tempFolder["home"], Application.UserDataFolder);
            string list = Application.PackagedAssetRoot + "/abfiles/list.txt";
            Assert.True(VirtualFileSystem.Exists(list));
            Assert.Equal("packaged"u8.ToArray(), VirtualFileSystem.Read(list));
            Assert.False(VirtualFileSystem.Exists(Application.PackagedAssetRoot + "/abfiles/none.txt"));
            Assert.Equal("packaged", Assets.Load<TextAsset>("assets/abfiles/list")!.Text);
        }
    }

    [Fact]
    public void ClosedContentPackageHasNoOpenHandle()
    {
        string package = _tempFolder["content.zip"];
        WritePackage(package, "old");
        Application.SetPaths(_tempFolder["home"], package);
        Assert.Equal("old", Assets.Load<TextAsset>("assets/list")!.Text);
        Assert.True(VirtualFileSystem.Exists(Application.PackagedAssetRoot + "/list.txt"));
        // Shows that the engine holds the package open after reading from it. Without this check,
        // the exclusive open after closing would prove nothing.
        Assert.Throws<IOException>(OpenExclusively);

        Assets.CloseContentPackage();
        OpenExclusively();
        WritePackage(_tempFolder["new.zip"], "new");
        // Replaces the package while the engine has it closed. The next read opens it again by
        // itself.
        Assert.True(AtomicFile.TryReplace(_tempFolder["new.zip"], package));
        // The old text is still cached, and loading returns that object. It must be unloaded
        // before the new package can show through.
        Assets.Load<TextAsset>("assets/list")!.Unload();
        Assert.Equal(("new", "new"), (Assets.Load<TextAsset>("assets/list")!.Text,
            Encoding.UTF8.GetString(VirtualFileSystem.Read(Application.PackagedAssetRoot + "/list.txt")!)));

        void OpenExclusively() => new FileStream(package, FileMode.Open, FileAccess.ReadWrite, FileShare.None).Dispose();

        static void WritePackage(string path, string text)
        {
            using var archive = System.IO.Compression.ZipFile.Open(path, System.IO.Compression.ZipArchiveMode.Create);
            // Disposed before the archive, because variables are released in reverse order and the
            // entry must be complete first.
            using var file = new StreamWriter(archive.CreateEntry("assets/list.txt").Open());
            file.Write(text);
        }
    }

    [Fact]
    public void UnusedAssetIsReadAgainAfterUnloading()
    {
        var source = new MemorySource { ["Tree.txt"] = "old" };
        Assets.AddSource(source);
        Assert.Equal("old", LoadText());
        source["Tree.txt"] = "new";
        // LoadText has returned only the string, so nothing refers to the asset any more and it
        // can be dropped. The next load then reads the changed source.
        Assets.UnloadUnusedAssets();
        Assert.Equal("new", LoadText());

        // Not inlined, because a local variable of the test would keep the asset in use.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static string LoadText() => Assets.Load<TextAsset>("Tree")!.Text;
    }

    [Fact]
    public void PreferencesPersistAndDamagedFileIsBackedUp()
    {
        Application.SetPaths(_tempFolder.Root);
        Preferences.Set("volume", 7);
        Preferences.Set("name", "Änne");
        // Save is not called here, so the values must reach the file without it.
        RunFrames(1);
        MainLoop.Reset();
        Application.SetPaths(_tempFolder.Root);
        Assert.Equal((7, "Änne"), (Preferences.GetInt("volume"), Preferences.GetString("name")));
        // A value of another type counts as missing: the number falls back to the given 3 and the
        // text to an empty one.
        Assert.Equal((3, ""), (Preferences.GetInt("name", 3), Preferences.GetString("volume")));

        MainLoop.Reset();
        Application.SetPaths(_tempFolder.Root);
        // The file is written after SetPaths and still counts, so preferences are read at first
        // use. A byte order mark must not make the file invalid.
        File.WriteAllText(_tempFolder["preferences.json"], "{\"volume\": 8}", new UTF8Encoding(encoderShouldEmitUTF8Identifier: true));
        Assert.Equal(8, Preferences.GetInt("volume"));

        MainLoop.Reset();
        Application.SetPaths(_tempFolder.Root);
        // The JSON breaks off in the middle. Its values are ignored, and the damaged file is kept
        // under another name.
        File.WriteAllText(_tempFolder["preferences.json"], "{\"volume\": ");
        Assert.False(Preferences.Has("volume"));
        Assert.True(File.Exists(_tempFolder["preferences.json.bad"]));
    }

    [Fact]
    public void PreferencesCanBeSavedAfterFailedSave()
    {
        Application.SetPaths(_tempFolder.Root);
        Directory.CreateDirectory(_tempFolder["preferences.json.part"]); // blocks the temporary file
        Preferences.Set("volume", 7);
        Assert.False(Preferences.Save());
        // The first failure must not mark the change as saved, or this call would find nothing to
        // do and succeed.
        Assert.False(Preferences.Save());
        Directory.Delete(_tempFolder["preferences.json.part"]);
        // Works without another Set, because the value is still waiting to be written.
        Assert.True(Preferences.Save());
        Assert.Contains("7", File.ReadAllText(_tempFolder["preferences.json"]));
    }

    [Fact]
    public void UnreadablePreferencesAreBackedUpBeforeSave()
    {
        Application.SetPaths(_tempFolder.Root);
        File.WriteAllText(_tempFolder["preferences.json"], "{\"volume\": 7}");
        // The exclusive handle makes the file unreadable for a moment. That is no proof of damage,
        // so it must stay in place.
        using (new FileStream(_tempFolder["preferences.json"], FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.False(Preferences.Has("volume"));
        Assert.True(File.Exists(_tempFolder["preferences.json"]));
        Preferences.Set("name", "Änne");
        Assert.True(Preferences.Save());
        // The new preferences do not contain the values that could not be read. Saving must
        // therefore keep the old file as a backup, with its content unchanged.
        Assert.Equal("{\"volume\": 7}", File.ReadAllText(_tempFolder["preferences.json.bad"]));
    }
}
