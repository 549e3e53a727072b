using Frameward.ContentPipeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.SkillFiles;
using Frameward.Game.Update;
using Newtonsoft.Json;

namespace Frameward.Packer;

/// <summary>Creates a release of the content: the files for the web server and the package that is installed with the game.</summary>
public static class Release
{
    /// <summary>The file name of the package that is installed with the game.</summary>
    public const string PackageFile = "content.zip";

    private const string AssetTableName = "assetloadconfig";

    /// <summary>Creates a release, unless the content has errors. Returns the errors and warnings.</summary>
    /// <exception cref="FormatException">The version is lower than that of the last release, or the content has changed without a new version.</exception>
    public static IReadOnlyList<ContentIssue> Create(string contentFolder, string outFolder, string version)
    {
        var errors = ContentPacker.CheckAndCollectEntries(contentFolder, SkillActionSerializeType.Json, out var files);
        if (!errors.All(error => error.IsWarning))
            return errors;
        var plan = new BundlePlan(files);
        if (!plan.Issues.All(issue => issue.IsWarning))
            return plan.Issues;

        AceUtils.localAssetBundlePath = AceUtils.ProjectDataPath = outFolder;
        AceUtils.DeleteFolder(AceUtils.assetBundlespath);
        WriteBundles(plan, files[ContentPacker.BundleFolder + LuaLoader.BundleFileName]());
        CheckVersionIncreased(version);
        AceUtils.DeleteFolder(AceUtils.assetBundlespathMd5);
        WriteWebServerFiles(version);
        AceUtils.mustResList = [.. plan.Bundles.Keys.Where(name => !BundlePlan.IsDeferredDownloadBundle(name))
            .Select(name => new MustResItem(name[..^2], typeof(AssetPack), 0))];
        AceUtils.GenPackageAssetsConfig();
        if (!AceUtils.DoGenerateMiniPackage(new CommandLineArgs { assetBundlePath = outFolder, buildName = version }))
            throw new IOException("The patch archive could not be created.");
        File.Delete(AceUtils.resVersionXml + ".just.bak"); // not needed on the server
        WritePackage(plan, Path.Combine(outFolder, PackageFile));
        return [.. errors, .. plan.Issues];
    }

    /// <summary>Writes the bundles. The manifest lists no dependencies, because the game finds all assets through the asset table.</summary>
    private static void WriteBundles(BundlePlan plan, byte[] scripts)
    {
        foreach (var (name, assets) in plan.Bundles)
            Write(name, assets);
        Write(AssetTableName + ".w", [(AssetTableName, AssetTableName + ".json", GameUtil.GetBytes(JsonConvert.SerializeObject(plan.AssetTableRows)))]);
        byte[] manifest = PackManifest.Write(plan.Bundles.Keys.ToDictionary(name => name, _ => Array.Empty<string>()));
        Write(AceUtils.AB_FILES, [(AceUtils.ASSETNAME, AceUtils.AB_FILES + ".manifest.json", manifest)]);
        File.WriteAllBytes(Path.Combine(AceUtils.assetBundlespath, "corefile.w"), scripts);

        static void Write(string name, List<(string, string, byte[])> assets) =>
            AssetPackWriter.Write(Path.Combine(AceUtils.assetBundlespath, name), name, assets);
    }

    /// <summary>Checks that the version is higher than that of the last release. If the content has not changed, the version can stay the same.</summary>
    private static void CheckVersionIncreased(string version)
    {
        if (!File.Exists(AceUtils.resVersionXml))
            return;
        var lastFiles = AceUtils.ParserResVersionList(File.ReadAllText(AceUtils.resVersionXml), out string lastVersion);
        string[] bundles = ListFiles(AceUtils.assetBundlespath);
        bool isSame = bundles.Length == lastFiles.Count
            && bundles.All(bundleFile => lastFiles.TryGetValue(AceUtils.GetFileInfo(bundleFile), out VersionAssetData? lastFile)
                && lastFile.Md5 == AtomicFile.ComputeMd5(bundleFile));
        if (!ResourcesUpdater.CompareVersion(version, lastVersion) || !isSame && ResourcesUpdater.CompareVersion(lastVersion, version))
        {
            throw new FormatException(
                $"The version must be higher than that of the last release, {lastVersion}. Otherwise players would not receive the changes.");
        }
    }

    /// <summary>Copies the bundles, renaming them to their hashed names, and writes the initial version list.</summary>
    private static void WriteWebServerFiles(string version)
    {
        string product = AceUtils.assetBundlespathMd5;
        foreach (string bundleFile in ListFiles(AceUtils.assetBundlespath))
            AtomicFile.Write(Path.Combine(product, AceUtils.GetFileInfo(bundleFile)), File.ReadAllBytes(bundleFile));
        AceUtils.GenerateUpdateInfo(product, ListFiles(product), version, product);
    }

    private static void WritePackage(BundlePlan plan, string packageFile)
    {
        string mini = AceUtils.outputBundlespath;
        foreach (string file in ListFiles(mini))
            plan.BuiltInFiles.Add(ContentPacker.BundleFolder + Path.GetRelativePath(mini, file).Replace('\\', '/'), () => File.ReadAllBytes(file));
        if (!ContentPacker.TryWriteArchive(packageFile, plan.BuiltInFiles))
            throw new IOException($"{packageFile} is in use. Close all games that use it, and try again.");
    }

    private static string[] ListFiles(string folder) => [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)];
}
