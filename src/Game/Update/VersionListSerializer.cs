using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Frameward.Game.Update;

/// <summary>Reads and writes version lists. Throws a <see cref="FormatException"/> if a list is corrupted.</summary>
public static class VersionListSerializer
{
    public const string AssetElementName = "VersionAsset", ZipElementName = "VersionZiP";

    private const string RootElementName = "VersionAssets", UnpackedMd5AttributeName = "UnpackedMd5", DigestAttributeName = "Digest", ReleaseAttributeName = "Release";

    private static readonly XmlWriterSettings _writerSettings =
        new() { OmitXmlDeclaration = true, Indent = true, NewLineChars = "\n", Encoding = new UTF8Encoding(false) };

    /// <summary>Returns all entries with the given element name in their original order, including duplicates.</summary>
    /// <param name="xml">The text of the list.</param>
    /// <param name="kind"><see cref="AssetElementName"/> for single files or <see cref="ZipElementName"/> for archives.</param>
    /// <param name="version">The version of the list.</param>
    /// <param name="requirePackageIndex">Whether a file without a package number is an error. If false, the file gets package number 1.</param>
    public static List<VersionAssetData> Read(string xml, string kind, out string version, bool requirePackageIndex = false)
    {
        XElement root = ParseRoot(xml);
        version = ReadText(root, "Version");
        return [.. root.Elements(kind).Select(entry => new VersionAssetData
        {
            ID = ReadText(entry, "ID"),
            Md5 = ReadText(entry, "Md5"),
            Size = ReadInteger(entry, "Size"),
            UnpackedMd5 = (string?)entry.Attribute(UnpackedMd5AttributeName),
            PackageIndex = kind == ZipElementName ? 0 : ReadText(entry, "PackageIndex") == "" && !requirePackageIndex ? 1 : ReadInteger(entry, "PackageIndex"),
        })];
    }

    /// <summary>Returns the entries, keyed by path. If a path occurs twice, the first entry is used.</summary>
    public static OrderedMap<string, VersionAssetData> ToMapById(IEnumerable<VersionAssetData> entries)
    {
        var map = new OrderedMap<string, VersionAssetData>();
        foreach (VersionAssetData entry in entries)
            map.TryAdd(entry.ID, entry);
        return map;
    }

    /// <summary>
    /// Writes a version list. The first line must contain the version, because <see cref="ResourcesUpdater.ParseVersionFromXML"/> only reads this line.
    /// </summary>
    /// <param name="isLocal">Whether the list describes the files on this device. Local lists contain a digest of their content, but no package
    /// numbers.</param>
    /// <param name="release">The release from which the files come, if it differs from the version.</param>
    public static void Write(string path, string version, IEnumerable<VersionAssetData> assets, IEnumerable<VersionZipData> zips, bool isLocal = false,
        string? release = null)
    {
        var root = new XElement(RootElementName, new XAttribute("Version", version), release == null ? null : new XAttribute(ReleaseAttributeName, release),
            assets.Select(entry => CreateElement(AssetElementName, entry)), zips.Select(entry => CreateElement(ZipElementName, entry)));
        if (isLocal)
            root.SetAttributeValue(DigestAttributeName, ComputeDigest(root));
        AtomicFile.Write(path, stream =>
        {
            using var writer = XmlWriter.Create(stream, _writerSettings);
            root.Save(writer);
        });

        XElement CreateElement(string kind, VersionAssetData entry) => new(kind,
            new XAttribute("ID", entry.ID), new XAttribute("Md5", entry.Md5), new XAttribute("Size", entry.Size),
            isLocal ? null : new XAttribute("PackageIndex", entry.PackageIndex),
            entry.UnpackedMd5 == null ? null : new XAttribute(UnpackedMd5AttributeName, entry.UnpackedMd5));
    }

    /// <summary>
    /// Returns the release from which the files of a packaged list come. The version of such a list is lower, so that a new installation looks for updates.
    /// </summary>
    public static string ReadRelease(string xml)
    {
        XElement root = ParseRoot(xml);
        return ReadText(root, ReleaseAttributeName) is { Length: > 0 } release ? release : ReadText(root, "Version");
    }

    private static string ReadText(XElement element, string name) => (string?)element.Attribute(name) ?? "";

    private static int ReadInteger(XElement entry, string name) => int.TryParse(ReadText(entry, name), out int value)
        ? value : throw new FormatException($"The version list contains \"{ReadText(entry, name)}\" instead of an integer.");

    private static XElement ParseRoot(string xml)
    {
        try
        {
            if (XDocument.Parse(xml.TrimStart('\uFEFF')).Root is { } root && root.Name == RootElementName)
                return RemoveAndVerifyDigest(root) ? root : throw new FormatException("The version list does not match its digest.");
        }
        catch (XmlException e)
        {
            throw new FormatException("The version list is not a valid XML document.", e);
        }
        throw new FormatException("The version list has the wrong root element.");
    }

    /// <summary>Returns whether the list matches its digest. Removes the digest from the list.</summary>
    private static bool RemoveAndVerifyDigest(XElement root)
    {
        if (root.Attribute(DigestAttributeName) is not { } digest)
            return true;
        digest.Remove();
        return digest.Value == ComputeDigest(root);
    }

    private static string ComputeDigest(XElement root) => GameUtil.GetStrMd5(root.ToString(SaveOptions.DisableFormatting));
}
