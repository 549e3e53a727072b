/*
 * Builds releases and update manifests from small content folders and checks what they contain,
 * which inputs are rejected, and whether a game can update from the result. One test goes the
 * whole way: a release is created, served by a local file server and installed by a started game.
 * The others call the packing tools directly on files below `UserDataFolder`. Steps within a test
 * build on the files left by earlier steps, and several tools find their files through static
 * paths such as `AceUtils.ProjectDataPath`, which must be set before they are called.
 */
using Frameward.Game.Tests.Shell;
using Frameward.Packer;

namespace Frameward.App.Tests.Updates;

/// <summary>Tests the tools that create releases, and checks that a released game starts.</summary>
public class ReleaseTests : AppTest
{
    /// <summary>
    /// Takes one update through three states: no files on the server, everything but the patch
    /// delivered, and patch complete. The title level stays locked until the last state.
    /// </summary>
    [Fact]
    public void FailedUpdateCanBeRetriedAndPatchUnlocksLevel()
    {
        string site = UserDataFolder + "/out/abfiles_product";
        Assert.Empty(Release.Create(ContentPackage.FindContentSourceFolder()!, UserDataFolder + "/out", "1.1.0"));
        // The server has no files yet, so the first update attempt must fail with the message
        // awaited below.
        using var server = new FileServer();
        AssetBundleManager.Instance.Dispose();
        Application.SetPaths(UserDataFolder, UserDataFolder + "/out/content.zip");
        StartGame("--update", server.Root);
        UpdaterTests.RunUntil(() => Text("Update/State") == "The server's list of files is missing or damaged.");
        Assert.Equal("1.1.0", ResourcesUpdater.InstalledRelease); // players without a connection are matched by this version
        Assert.Single(Assets.Packs); // the script pack

        // The keys are paths relative to the site with forward slashes, as in a URL;
        // `GetRelativePath` returns backslashes on Windows.
        foreach (string file in Directory.GetFiles(site, "*", SearchOption.AllDirectories))
            server.Files[Path.GetRelativePath(site, file).Replace('\\', '/')] = File.ReadAllBytes(file);
        // Holding back the patch keeps the game in the state where the title is usable but the
        // level is still missing.
        server.StalledFile = "patch_1.1.0.zip";
        Preferences.Set("TitleLevel", "Undercroft");
        // Retries through the menu of the failed update. Lua tables count from 1, so this is the
        // first entry.
        Run("require('Ui.Views').show('Update').menu.entries[1].onPress()");
        // The label alone does not show that the patch download has begun, so the wait also
        // requires enough bytes sent and the temporary file on disk.
        UpdaterTests.RunUntil(() => Text("Title/Menu/About/Text")?.StartsWith("Locked") == true
            && server.TotalResponseBodyBytes > server.Files["patch_1.1.0.zip"].Length
            && File.Exists(UserDataFolder + "/abfiles/patch_1.1.0_temp.zip"));

        // Playing a locked level leads to the download view, and going back must leave the level
        // locked.
        Run("require('Ui.Views').show('Title'):play()");
        UpdaterTests.RunUntil(() => Text("Update/State")?.StartsWith("Fetching the remaining levels") == true);
        Run("require('Ui.Views').goBack()");
        UpdaterTests.RunUntil(() => Text("Title/Menu/About/Text")?.StartsWith("Locked") == true);

        server.StalledFile = null;
        Run("require('Ui.Views').show('Title'):play()");
        // The view must be there right after the call; the battle then starts by itself once the
        // patch has arrived, with no second press.
        Assert.NotNull(Text("Update/State"));
        UpdaterTests.RunUntil(() => BattleMain.Instance.Battle != null);
        Assert.Equal("1.1.0", ResourcesUpdater.ParseVersionFromXML(UserDataFolder + "/abfiles/ResVersion.xml"));
        // A request for a single pack would mean that files were fetched one by one instead of
        // inside the zips.
        Assert.DoesNotContain(server.Requests, path => path.EndsWith(".w"));
        Assert.Empty(Errors);
        AssetBundleManager.Instance.Dispose();

        static void Run(string script) => GameMain.Instance!.GetLua()!.DoString(script);
        // Gives null while the object or its label does not exist, so the waits above just
        // continue until the view has been built.
        static string? Text(string path) => World.Find("UI/UIRoot/" + path)?.Get<Label>()?.Text;
    }

    [Fact]
    public void InvalidReleasesAreRejected()
    {
        Write("Config/Json/BattleGlobalConfig.json", "{}");
        Write("Effect/a#1/x.txt", "1");
        // Repeating a version is accepted while the content is unchanged. After the edit to
        // `x.txt` the same number throws, and the new content needs 1.2.0.
        Assert.Empty(CreateRelease("1.1.0"));
        Assert.Empty(CreateRelease("1.1.0"));
        Write("Effect/a#1/x.txt", "2");
        Assert.Throws<FormatException>(() => CreateRelease("1.1.0"));
        Assert.Equal("1.1.0", ResourcesUpdater.ParseVersionFromXML(UserDataFolder + "/out/abfiles_product/ResVersion.xml"));
        Assert.Empty(CreateRelease("1.2.0"));
        // Version 1.1.0 is now rejected, because it is older than the last release.
        Assert.Throws<FormatException>(() => CreateRelease("1.1.0"));
        // Only `.effect.json` counts as the extension, so the asset table must keep the inner dot:
        // `Effect/Hit.v2`.
        Write("Effect/Hit.v2.effect.json", """{ "ms": 400, "parts": [] }""");
        Write("Scene/Den.scene.json", "{}");
        Write("Effect/Late/x.txt", "1");
        Write("UI/Sprite/Den.txt", "1");
        Write("LateResources.json", """
            ["Scene/Den.scene.json",
             "UI/Sprite/Den"]
            """);
        Assert.Equal("LateResources.json:2: UI/Sprite/Den has no effect, because all files in this folder are installed with the game",
            Assert.Single(CreateRelease("1.2.5")).ToString());
        Assert.True(File.Exists(UserDataFolder + "/out/abfiles/scene/late.w"));
        // The name of a folder does not determine which files are downloaded later.
        Assert.Contains(AceUtils.mustResList!, file => file.ResName == "effect/late/late");
        Assert.DoesNotContain(AceUtils.mustResList!, file => file.ResName == "scene/late");
        var assetTable = Assets.OpenPack(File.ReadAllBytes(UserDataFolder + "/out/abfiles/assetloadconfig.w"))!;
        Assert.Contains("\"Effect/Hit.v2\"", assetTable.Get<TextAsset>("assetloadconfig")!.Text);
        assetTable.Unload(withAssets: true);
        // Emptying the list removes the earlier issue, so that `Assert.Single` sees only the one
        // about the comma. The `#` in the other folder name is accepted.
        Write("LateResources.json", "[]");
        Write("Effect/a,1/x.txt", "1");
        Assert.Matches("^Effect/a,1/x.txt:1: this path cannot be used in an update", Assert.Single(CreateRelease("1.3.0")).ToString());

        // All releases share one output folder, which is how a call can be checked against the
        // versions before it.
        void Write(string file, string text) => AtomicFile.Write($"{UserDataFolder}/content/{file}", GameUtil.GetBytes(text));
        IReadOnlyList<ContentIssue> CreateRelease(string version) => Release.Create(UserDataFolder + "/content", UserDataFolder + "/out", version);
    }

    /// <summary>
    /// Splits a product of two packs: the one in the must list goes into the mini package, the
    /// other into the patch list.
    /// </summary>
    [Fact]
    public void MiniPackageContainsOnlyRequiredFiles()
    {
        string product = UserDataFolder + "/abfiles_product";
        string[] files = [product + "/Must/a.w", product + "/late/b.w"];
        foreach (string file in files)
            AtomicFile.Write(file, [1]);
        AceUtils.ProjectDataPath = UserDataFolder;
        AceUtils.GenerateUpdateInfo(product, files, "2.10.0", product);
        AtomicFile.Write(AceUtils.MUSTFILE_PATH, """[{ "ResName": "Must/a.w" }]"""u8.ToArray());
        AtomicFile.Write(AceUtils.MUSTFILE_PATH2, "[]"u8.ToArray());
        AceUtils.GenSilentFiles(UserDataFolder);

        AtomicFile.Write(UserDataFolder + "/mini/unrelated", [1]);
        // The product was generated as 2.10.0, so a build named 2.11.0 is refused, and the
        // existing mini folder must stay untouched.
        Assert.False(AceUtils.DoGenerateMiniPackage(new CommandLineArgs { assetBundlePath = UserDataFolder, buildName = "2.11.0" }));
        Assert.True(File.Exists(UserDataFolder + "/mini/unrelated"));
        Assert.True(AceUtils.DoGenerateMiniPackage(new CommandLineArgs { assetBundlePath = UserDataFolder, buildName = "2.10.0" }));
        string md5 = GameUtil.GetMd5([1]);
        // `Version` is one minor step below `Release`, counted as a number: 10 becomes 9.
        Assert.Equal($"<VersionAssets Version=\"2.9.0\" Release=\"2.10.0\">\n  <VersionAsset ID=\"Must/a.w\" Md5=\"{md5}\" Size=\"1\" PackageIndex=\"1\" />\n</VersionAssets>",
            File.ReadAllText(UserDataFolder + "/mini/ResVersion.xml"));
        // The fields are name, MD5, size and package index, so `late/b.w` has 1 byte and belongs
        // to package 2.
        Assert.Equal([$"late/b.w,{md5},1,2"], File.ReadAllLines(UserDataFolder + "/patch/flleList.txt"));
        Assert.Contains("<VersionZiP ID=\"patch_2.10.0.zip\"", File.ReadAllText(product + "/ResVersion.xml"));

        // Now the silent list names `Must/a.w` instead, so the indexes swap: `Must/a.w` gets 2 and
        // the unlisted `late/b.w` gets 1.
        AceUtils.SaveToJson([KeyValuePair.Create("Must/a.w", 1)], AceUtils.SILENTFILE_PATH);
        AceUtils.ModifyResversionXml(UserDataFolder, AceUtils.ABFILES_PRODUCT); // the value of an entry has no effect
        Assert.Equal([2, 1], AceUtils.ParserResVersionList(File.ReadAllText(AceUtils.resVersionXml), out _).Select(entry => entry.Value.PackageIndex));
    }

    [Fact]
    public void CopyAbfilesProductReplacesTargetFolder()
    {
        foreach (string file in (string[])["abfiles_product/Sub/a", "abfiles_product/locked", "abfiles_product_silent/old"])
            AtomicFile.Write($"{UserDataFolder}/{file}", [1]);
        File.SetAttributes(UserDataFolder + "/abfiles_product/locked", FileAttributes.ReadOnly);
        AceUtils.CopyAbfilesProduct(UserDataFolder);
        // Windows refuses to delete read-only files, so the attribute would get in the way of
        // removing the folder later.
        File.SetAttributes(UserDataFolder + "/abfiles_product/locked", FileAttributes.Normal);
        Assert.Equal(["a"], GetFileNames("abfiles_product_silent"));
    }

    /// <summary>
    /// Unlike the copy in the previous test, this one keeps files that are already in the target.
    /// </summary>
    [Fact]
    public void DirectoryCopyMergesIntoTargetFolder()
    {
        foreach (string file in (string[])["source/Sub/a", "target/old"])
            AtomicFile.Write($"{UserDataFolder}/{file}", [1]);
        AceUtils.DirectoryCopy(UserDataFolder + "/source", UserDataFolder + "/target");
        Assert.Equal(["a", "old"], GetFileNames("target"));
    }

    [Fact]
    public void InvalidAssetRecordLinesAreSkipped()
    {
        File.WriteAllText(UserDataFolder + "/res_record.json", "{\"ResName\":\"a.w\"}\r\n{broken\n");
        AceUtils.ReadResRecord();
        // `a.w` is already recorded and both spellings of `ui/b.w` count as one after the slashes
        // are unified, so three calls add a single entry.
        foreach (string name in (string[])["a.w", "ui\\b.w", "ui/b.w"])
            AceUtils.SaveInternalAssetTemp(name);
        Assert.Equal(["a.w", "ui/b.w"], AceUtils.ReadResRecord().Select(item => item.ResName));

        AceUtils.ProjectDataPath = UserDataFolder;
        Assert.Empty(PackageUtil.ReadResRecord());
        // The second line is cut off after its brace and must be skipped without losing the first.
        File.WriteAllText(PackageUtil.BUILD_CONFIG_PATH + PackageUtil.PACKAGEASSETSCONFIG, """{"ResName":"a.w","PackageIndex":2,"ResType":"T"}""" + "\n{");
        Assert.Equal([("a.w", 2, "T")], PackageUtil.ReadResRecord().Select(item => (item.ResName, item.PackageIndex, item.ResType)));
    }

    [Fact]
    public void KeystorePasswordsAreNotLogged()
    {
        AceUtils.ProjectDataPath = Directory.CreateDirectory(UserDataFolder + "/data").FullName;
        // One password contains an escaped quote. Masking that stopped at this quote would leave
        // the tail in the log, which is why the check below searches for the tail only.
        AtomicFile.Write(UserDataFolder + "/build/BuildConfig.json",
            """[{ "id": "shop", "keystorePass": "se\"cret", "keyaliasPass": "secret" }]"""u8.ToArray());
        Assert.Equal("secret", AceUtils.GetBuildConfig("shop")!.keyaliasPass);
        Assert.DoesNotContain(NonErrorLogLines.Concat(Errors), line => line.Contains("cret"));
    }

    /// <summary>
    /// Returns bare names, so `Sub/a` appears as `a`, and sorts them because the file system
    /// guarantees no order.
    /// </summary>
    private IEnumerable<string?> GetFileNames(string folder) =>
        Directory.GetFiles($"{UserDataFolder}/{folder}", "*", SearchOption.AllDirectories).Select(Path.GetFileName).Order();
}
