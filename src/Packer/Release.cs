using Frameward.ContentPipeline;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.SkillFiles;
using Frameward.Game.Update;
using Newtonsoft.Json;

namespace Frameward.Packer;

/// <summary>Makes one version of the content: what goes onto the web server, and the package that is installed with the program.</summary>
public static class Release
{
    /// <summary>The installed package, in the folder of the release.</summary>
    public const string PackageFile = "content.zip";

    private const string AssetTableName = "assetloadconfig";

    /// <summary>Tells all that is wrong in the content. With more than warnings nothing is written.</summary>
    /// <exception cref="FormatException">The version would hide the changes from players.</exception>
    public static IReadOnlyList<ContentError> Create(string contentFolder, string outFolder, string version)
    {
        var errors = ContentPacker.CollectEntries(contentFolder, SkillActionSerializeType.Json, out var files);
        if (!errors.All(error => error.IsWarning))
            return errors;
        var plan = new BundlePlan(files);
        if (plan.Errors.Count > 0)
            return plan.Errors;

        AceUtils.localAssetBundlePath = AceUtils.ProjectDataPath = outFolder;
        AceUtils.DeleteFolder(AceUtils.assetBundlespath);
        WriteBundles(plan, files[ContentPacker.BundleFolder + LuaLoader.BundleFileName]());
        CheckVersionIncreased(version);
        AceUtils.DeleteFolder(AceUtils.assetBundlespathMd5);
        WriteProduct(version);
        AceUtils.mustResList = [.. plan.Bundles.Keys.Where(name => !BundlePlan.IsLateBundle(name))
            .Select(name => new MustResItem(name[..^2], typeof(AssetPack), 0))];
        AceUtils.GenPackageAssetsConfig();
        if (!AceUtils.DoGenerateMiniPackage(new CommandLineArgs { assetBundlePath = outFolder, buildName = version }))
            throw new IOException("The patch archive could not be made.");
        File.Delete(AceUtils.resVersionXml + ".just.bak"); // not for the server
        WritePackage(plan, Path.Combine(outFolder, PackageFile));
        return errors;
    }

    /// <summary>No bundle needs another: what a file refers to is loaded through the asset table when it is read.</summary>
    private static void WriteBundles(BundlePlan plan, byte[] scripts)
    {
        foreach (var (name, assets) in plan.Bundles)
            Write(name, assets);
        Write(AssetTableName + ".w", [(AssetTableName, AssetTableName + ".json", GameUtil.GetBytes(JsonConvert.SerializeObject(plan.AssetRows)))]);
        byte[] manifest = PackManifest.Write(plan.Bundles.Keys.ToDictionary(name => name, _ => Array.Empty<string>()));
        Write(AceUtils.AB_FILES, [(AceUtils.ASSETNAME, AceUtils.AB_FILES + ".manifest.json", manifest)]);
        File.WriteAllBytes(Path.Combine(AceUtils.assetBundlespath, "corefile.w"), scripts);

        static void Write(string name, List<(string, string, byte[])> assets) =>
            AssetPackWriter.Write(Path.Combine(AceUtils.assetBundlespath, name), name, assets);
    }

    /// <summary>A game takes itself for up to date while the server's version is not higher than its own.</summary>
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
                $"The last release was {lastVersion}. One with a lower version, or with the same and other content, would not reach the players.");
        }
    }

    /// <summary>The bundles under their packaged names, with the first version list.</summary>
    private static void WriteProduct(string version)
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
        ContentPacker.WriteArchive(packageFile, plan.BuiltInFiles);
    }

    private static string[] ListFiles(string folder) => [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)];
}
