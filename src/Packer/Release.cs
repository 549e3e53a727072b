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

    private const string Table = "assetloadconfig";

    /// <summary>Tells all that is wrong in the content. With more than warnings nothing is written.</summary>
    /// <exception cref="FormatException">The version would hide the changes from players.</exception>
    public static IReadOnlyList<SourceMistake> Make(string contentFolder, string outFolder, string version)
    {
        var mistakes = ContentPacker.Collect(contentFolder, SkillActionSerializeType.Json, out var files);
        if (!mistakes.All(mistake => mistake.IsWarning))
            return mistakes;
        var plan = new BundlePlan(files);
        if (plan.Mistakes.Count > 0)
            return plan.Mistakes;

        AceUtils.localAssetBundlePath = AceUtils.ProjectDataPath = outFolder;
        AceUtils.DeleteFolder(AceUtils.assetBundlespath);
        WriteBundles(plan, files[ContentPacker.BundleFolder + LuaLoader.BundleFile]());
        RefuseHiddenChange(version);
        AceUtils.DeleteFolder(AceUtils.assetBundlespathMd5);
        WriteProduct(version);
        AceUtils.mustResList = [.. plan.Bundles.Keys.Where(name => !BundlePlan.IsLate(name)).Select(name => new MustResItem(name[..^2], typeof(AssetPack), 0))];
        AceUtils.GenPackageAssetsConfig();
        if (!AceUtils.DoGenerateMiniPackage(new CommandLineArgs { assetBundlePath = outFolder, buildName = version }))
            throw new IOException("The patch archive could not be made.");
        File.Delete(AceUtils.resVersionXml + ".just.bak"); // not for the server
        WritePackage(plan, Path.Combine(outFolder, PackageFile));
        return mistakes;
    }

    /// <summary>No bundle needs another: what a file refers to is loaded through the asset table when it is read.</summary>
    private static void WriteBundles(BundlePlan plan, byte[] scripts)
    {
        foreach (var (name, assets) in plan.Bundles)
            Write(name, assets);
        Write(Table + ".w", [(Table, Table + ".json", GameUtil.GetBytes(JsonConvert.SerializeObject(plan.Rows)))]);
        byte[] manifest = PackManifest.Write(plan.Bundles.Keys.ToDictionary(name => name, _ => Array.Empty<string>()));
        Write(AceUtils.AB_FILES, [(AceUtils.ASSETNAME, AceUtils.AB_FILES + ".manifest.json", manifest)]);
        File.WriteAllBytes(Path.Combine(AceUtils.assetBundlespath, "corefile.w"), scripts);

        static void Write(string name, List<(string, string, byte[])> assets) =>
            AssetPackWriter.Write(Path.Combine(AceUtils.assetBundlespath, name), name, assets);
    }

    /// <summary>A game takes itself for up to date while the server's version is not higher than its own.</summary>
    private static void RefuseHiddenChange(string version)
    {
        if (!File.Exists(AceUtils.resVersionXml))
            return;
        var last = AceUtils.ParserResVersionList(File.ReadAllText(AceUtils.resVersionXml), out string lastVersion);
        string[] bundles = FilesBelow(AceUtils.assetBundlespath);
        bool isSame = bundles.Length == last.Count
            && bundles.All(raw => last.TryGetValue(AceUtils.GetFileInfo(raw), out VersionAssetData? old) && old.Md5 == AtomicFile.ComputeMd5(raw));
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
        foreach (string raw in FilesBelow(AceUtils.assetBundlespath))
            AtomicFile.Write(Path.Combine(product, AceUtils.GetFileInfo(raw)), File.ReadAllBytes(raw));
        AceUtils.GenerateUpdateInfo(product, FilesBelow(product), version, product);
    }

    private static void WritePackage(BundlePlan plan, string packageFile)
    {
        string mini = AceUtils.outputBundlespath;
        foreach (string file in FilesBelow(mini))
            plan.BuiltIn.Add(ContentPacker.BundleFolder + Path.GetRelativePath(mini, file).Replace('\\', '/'), () => File.ReadAllBytes(file));
        ContentPacker.WriteArchive(packageFile, plan.BuiltIn);
    }

    private static string[] FilesBelow(string folder) => [.. Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)];
}
