/*
 * Covers the path from an asset name to its content: the manifest and asset table select a bundle,
 * its dependencies are opened first, a missing bundle is requested from the resource server, and
 * the built-in asset is the last resort. Bundles can lie in the runtime folder (root) or under the
 * content path, and the tests fill one or both to show which copy is used. WriteBundles must run
 * before the load that needs it, because the managers read these files from disk. FileServer
 * records its requests, so the download tests can also check what was not fetched.
 */
using System.Text;

namespace Frameward.Game.Tests.Shell;

public class ResourceTests : ShellTest
{
    /// <summary>
    /// Config/Late.w is listed here but WriteBundles creates no file for it, which lets tests treat
    /// it as a known bundle that is missing on disk.
    /// </summary>
    private static readonly Dictionary<string, string[]> _dependenciesByBundle = new()
    {
        ["config/level.w"] = ["commonfile.w", "config/shared.w"],
        ["config/shared.w"] = [],
        ["commonfile.w"] = [],
        ["Config/Late.w"] = [],
    };

    private static string root => GameUtil.GetRuntimeResPath();

    /// <summary>Writes a manifest, an asset table and several bundles. Each bundle contains one text file.</summary>
    private void WriteBundles(string folder)
    {
        // The manifest file is named by the bare MD5 of its name, while the asset table below also
        // carries the .w ending.
        AssetPackWriter.Write($"{folder}/{GameUtil.GetStrMd5("abfiles")}", "abfiles",
            [("AssetBundleManifest", "m.manifest.json", PackManifest.Write(_dependenciesByBundle))]);
        // AssetEx is appended to the last part of ResName to find the stored entry: Config/Level
        // with .t is stored as Level.t, and Config/Late with an empty extension is stored as Late.
        string rows = """[{"ResName":"Config/Level","AssetBundleName":"config/level.w","AssetType":"","AssetEx":".t"},"""
            + """{"ResName":"Config/Late","AssetBundleName":"Config/Late.w","AssetType":"","AssetEx":""}]""";
        AssetPackWriter.Write($"{folder}/{GameUtil.GetStrMd5("assetloadconfig")}.w", "assetloadconfig",
            [("assetloadconfig", "t.json", Encoding.UTF8.GetBytes(rows))]);
        foreach (string name in new[] { "config/level.w", "config/shared.w", "commonfile.w" })
            WriteBundle(folder, name, "Level.t");
    }

    private static string WriteBundle(string folder, string name, string stored)
    {
        // The manager computes the path, so the file lands exactly where a later load looks for
        // it.
        string file = AssetBundleManager.Instance.GetLoadPathByFullName(folder, name);
        // The text names its bundle, so an assertion on the loaded text also proves which bundle
        // it came from.
        AssetPackWriter.Write(file, name, [(stored, "a.txt", Encoding.UTF8.GetBytes("from " + name))]);
        return file;
    }

    [Fact]
    public void AssetLoadsFromBundleWithDependencies()
    {
        WriteBundles(Application.ContentPath + "/assets/abfiles");
        ResourcesManager resources = ResourcesManager.Instance;
        Assert.Equal("from config/level.w", resources.LoadConfig("Level"));
        // Dependencies come before the bundle that needs them, in manifest order.
        Assert.Equal(["commonfile.w", "config/shared.w", "config/level.w"], Assets.Packs.Select(p => p.Name));
        Assert.Null(resources.LoadAsset<Sprite>("Level", "Config"));

        AssetBundleManager.Instance.UnloadAll();
        // UnloadAll keeps commonfile.w open; only Dispose below closes it too.
        Assert.Equal(["commonfile.w"], Assets.Packs.Select(p => p.Name));

        WriteBundles(root);
        // With level.w missing from the runtime folder, the load below has to take it from the
        // content path, so the fallback works for each bundle and not just for a whole folder.
        File.Delete(AssetBundleManager.Instance.GetLoadPathByFullName(root, "config/level.w"));
        AssetBundleManager.Instance.Dispose();
        Assert.Empty(Assets.Packs);
        Assert.False(AssetBundleManager.Instance.IsInitSuccess);
        Assert.Equal("from config/level.w", resources.LoadConfig("Level", "Config", true));
        Assert.Null(resources.GetResObj("Config/Level"));
    }

    [Theory]
    [InlineData("Config/Level")]
    [InlineData("Config\\Level")]
    public void AssetNameCanContainFolders(string name)
    {
        WriteBundles(root);
        // The folder may be part of the name when the folder argument is empty, with either kind
        // of slash.
        Assert.Equal("from config/level.w", ResourcesManager.Instance.LoadConfig(name, "", false));
    }

    [Fact]
    public void AssetCanReferenceAssetInOtherBundle()
    {
        WriteBundles(root);
        // The rows leave out AssetEx, so the entries are stored under the plain names Icons and
        // Sword.
        string rows = """[{"ResName":"UI/Atlas/Icons","AssetBundleName":"config/level.w"},{"ResName":"UI/Sword","AssetBundleName":"commonfile.w"}]""";
        AssetPackWriter.Write($"{root}/{GameUtil.GetStrMd5("assetloadconfig")}.w", "assetloadconfig",
            [("assetloadconfig", "t.json", Encoding.UTF8.GetBytes(rows))]);
        void Write(string bundle, string stored, string file, string text) =>
            AssetPackWriter.Write(AssetBundleManager.Instance.GetLoadPathByFullName(root, bundle), bundle, [(stored, file, Encoding.UTF8.GetBytes(text))]);
        // The sheet refers to the sprite by resource name, so icon 1 is found through the asset
        // table in commonfile.w. The width 8 checked below comes from that sprite.
        Write("config/level.w", "Icons", "a.sheet.json", """{"1": "UI/Sword"}""");
        Write("commonfile.w", "Sword", "b.sprite.json", """{"size": [8, 8]}""");
        Assert.Equal(8, ResourcesManager.Instance.LoadAtlasIcon("Icons", "1")?.Size.X);
    }

    [Fact]
    public void BuiltInAssetIsUsedIfBundlesAreMissing()
    {
        Assets.AddSource(new MemorySource { ["Config/Level.json"] = "built in" });
        Assert.Equal("built in", ResourcesManager.Instance.LoadConfig("Level"));
        Assert.Null(ResourcesManager.Instance.GetResObj("Config/Level"));
        Assert.Contains(LogLines, line => line.StartsWith("assetBundle is not exist! name: jar:file://", StringComparison.Ordinal));
        // Only the last part of the name is hashed; the folder stays readable. No server URL is
        // set here, so the address starts at the slash.
        Assert.Contains($"DownLoad /Config/{GameUtil.GetStrMd5("Level")}.w", LogLines);
        LogLines.Clear();
        // An empty name returns null before any lookup, which is why nothing is logged.
        Assert.Null(ResourcesManager.Instance.LoadConfig("", "Config", false));
        Assert.Empty(LogLines);
        // Starting from null separates a callback that never ran from one that received the empty
        // string given for a missing asset.
        string? text = null;
        ResourcesManager.Instance.LoadAsyncConfig("Config/None", found => text = found);
        RunFrames(2);
        Assert.Equal("", text);
    }

    [Theory]
    [InlineData("null")]
    [InlineData("{\"ResName\":\"Config/Level\",\"AssetBundleName\":null}")]
    public void BuiltInAssetIsUsedIfAssetTableIsInvalid(string row)
    {
        Assets.AddSource(new MemorySource { ["Config/Level.json"] = "built in" });
        // The row length gives each case its own URL, as failed URLs are not retried.
        ResourcesManager.Instance.SetResServerUrl("http://127.0.0.1:1/" + row.Length);
        Assert.Equal("built in", ResourcesManager.Instance.LoadConfig("Level"));
        WriteBundles(root);
        AssetPackWriter.Write($"{root}/{GameUtil.GetStrMd5("assetloadconfig")}.w", "assetloadconfig",
            [("assetloadconfig", "t.json", Encoding.UTF8.GetBytes($"[{row}]"))]);
        // The first load ran without any manifest, so this one also shows that bundles written
        // later are picked up. Their table is valid JSON with an unusable row, and the load still
        // falls back instead of throwing.
        Assert.Equal("built in", ResourcesManager.Instance.LoadConfig("Level"));
        Assert.Contains("AssetLoadConfig has a row without ResName or AssetBundleName.", LogLines);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void DownloadIsUsedOnlyIfItMatchesVersionList(bool isValid)
    {
        WriteBundles(root);
        // Cutting off root and the slash after it leaves the relative path, which serves as both
        // the URL path and the ID in the version list.
        string bundle = WriteBundle(root, "Config/Late.w", "Late"), file = bundle[(root.Length + 1)..];
        byte[] data = File.ReadAllBytes(bundle);
        File.Delete(bundle);
        string md5 = isValid ? GameUtil.GetMd5(data) : GameUtil.GetStrMd5("another file");
        using var server = new FileServer();
        string folder = isValid ? "sound" : "damaged"; // uses different URLs, because failed URLs are not retried
        server.Files[$"{folder}/{file}"] = data;
        // Size is 1 although the bundle is longer, and the valid case still loads, so the MD5
        // decides.
        server.Files[$"{folder}/ResVersion.xml"] = Encoding.UTF8.GetBytes(
            $"""<VersionAssets Version="1.0"><VersionAsset ID="{file}" Md5="{md5}" Size="1" /></VersionAssets>""");
        ResourcesManager.Instance.SetResServerUrl($"{server.Root}/{folder}");

        Assert.Equal(isValid ? "from Config/Late.w" : null, ResourcesManager.Instance.LoadConfig("Late"));
        // The second load must send no request: the valid bundle is now on disk, and the rejected
        // URL is not tried again.
        Assert.Equal(isValid ? "from Config/Late.w" : null, ResourcesManager.Instance.LoadConfig("Late"));
        Assert.Equal(isValid, File.Exists(bundle));
        Assert.Equal([$"{folder}/{file}", $"{folder}/ResVersion.xml"], server.Requests);
        Assert.Empty(Directory.GetFiles(root, "*.arrived", SearchOption.AllDirectories));
    }

    [Fact]
    public void OnlyMissingBundleIsDownloaded()
    {
        WriteBundles(root);
        string bundle = AssetBundleManager.Instance.GetLoadPathByFullName(root, "config/level.w"), file = "named" + bundle[root.Length..];
        using var server = new FileServer();
        server.Files[file] = File.ReadAllBytes(bundle);
        File.Delete(bundle);
        // This bundle exists locally but holds no entry called Late. The load gives null without a
        // download, because only a missing file is requested.
        WriteBundle(Application.ContentPath + "/assets/abfiles", "Config/Late.w", "Another");
        ResourcesManager.Instance.SetResServerUrl(server.Root + "/named");
        Assert.Null(ResourcesManager.Instance.LoadConfig("Late"));
        Assert.Equal("from config/level.w", ResourcesManager.Instance.LoadConfig("Level"));
        // The server has no version list, yet the bundle was accepted: a list that cannot be
        // fetched does not block a download.
        Assert.Equal([file, "named/ResVersion.xml"], server.Requests);
    }

    /// <summary>
    /// The first list is either absent or unreadable, with a size beyond the range of a 32-bit
    /// integer.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData("""<VersionAssets><VersionAsset ID="a" Size="99999999999" /></VersionAssets>""")]
    public void VersionListDownloadIsRetriedAfterFailure(string? firstList)
    {
        using var server = new FileServer();
        // The list length makes the folder differ between the cases: "list" for null, "list" plus
        // a number otherwise.
        string early = $"{GameUtil.GetStrMd5("Early")}.w", late = $"{GameUtil.GetStrMd5("Late")}.w", folder = $"list{firstList?.Length}";
        server.Files[$"{folder}/{early}"] = server.Files[$"{folder}/{late}"] = [1];
        if (firstList != null)
            server.Files[$"{folder}/ResVersion.xml"] = Encoding.UTF8.GetBytes(firstList);
        ResourcesManager.Instance.SetResServerUrl($"{server.Root}/{folder}");
        ResourcesManager.Instance.LoadTextAsset("Early");

        // The MD5 given for the second file is wrong on purpose. That file is rejected only if the
        // list is fetched again, so finding just the first file on disk proves the retry.
        server.Files[$"{folder}/ResVersion.xml"] =
            Encoding.UTF8.GetBytes($"""<VersionAssets><VersionAsset ID="{late}" Md5="other" Size="1" /></VersionAssets>""");
        ResourcesManager.Instance.LoadTextAsset("Late");
        Assert.Equal([early], Directory.GetFiles(root).Select(Path.GetFileName));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void BuiltInAssetIsUsedWhenDownloadCannotBeStored(bool folderIsBlocked)
    {
        Assets.AddSource(new MemorySource { ["Config/Level.json"] = "built in" });
        string file = $"Config/{GameUtil.GetStrMd5("Level")}.w";
        // Storing fails in two ways: a plain file stands where the Config folder is needed, or a
        // folder already has the name of the target file.
        Directory.CreateDirectory(folderIsBlocked ? root : $"{root}/{file}");
        if (folderIsBlocked)
            File.WriteAllText(root + "/Config", "");
        using var server = new FileServer();
        server.Files[$"{folderIsBlocked}/{file}"] = [1];
        ResourcesManager.Instance.SetResServerUrl($"{server.Root}/{folderIsBlocked}");
        Assert.Equal("built in", ResourcesManager.Instance.LoadConfig("Level"));
        Assert.Single(LogLines, line => line.StartsWith("DownLoad Error: ", StringComparison.Ordinal));
        Assert.Empty(Directory.GetFiles(root, "*.arrived", SearchOption.AllDirectories));
    }

    [Fact]
    public void SceneLoadCallbackRunsAfterTwoFrames()
    {
        WriteBundles(root);
        ResourcesManager.Instance.LoadConfig("Level");
        // Three packs are open before the scene change. The callback sees one, so the others were
        // unloaded by then.
        string? state = null;
        var droppedProgress = new List<float>();
        // This handler is added before LoadScene and stays empty even while the second load
        // reports progress, so subscribers do not survive the first load. Handlers have to be
        // added again for each load.
        SceneLoadManager.Instance.LoadSceneProgressEvent += droppedProgress.Add;
        SceneLoadManager.Instance.LoadScene("GamePlay", args => state = $"{World.SceneName} {args[0]} {Assets.Packs.Count}", [5]);
        RunFrames(1);
        Assert.Null(state);
        RunFrames(1);
        Assert.Equal("GamePlay 5 1", state);

        var progress = new List<float>();
        SceneLoadManager.Instance.LoadSceneProgressEvent += progress.Add;
        SceneLoadManager.Instance.StartCoroutine(SceneLoadManager.Instance.LoadSceneAsync("VerifyEmpty", args => state = World.SceneName, []));
        RunFrames(10);
        Assert.Equal("VerifyEmpty", state);
        Assert.Equal(100, progress[^1]);
        // The final value 100 must be reported once, not repeated on later frames.
        Assert.Single(progress, 100f);
        Assert.Empty(droppedProgress);
    }
}
