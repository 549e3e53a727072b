using System.Xml.Linq;

namespace Frameward.Game.Update;

public partial class ResourcesUpdater : Component
{
    /// <summary>The version list, in every root.</summary>
    public const string RVL = "ResVersion.xml";

    public enum ResState
    {
        None = 0,
        NeedMove = 1,
        NeedUpdate = 2,
    }
    public enum ErrorState
    {
        MaxError = -1,
        None = 0,
        ServerRVLError = 1,
        LocalRVLError = 2,
        WriteFileError = 3,
        DeleteFileError = 4,
        FileMD5InValid = 5,
        NetError = 6,
    }
    public enum SilentState
    {
        None = 0,
        DownLoadFinish = 1,
        UnZipFinish = 2,
        UpLoaclRVLFinish = 3,
        UpServerRVLFinish = 4,
        GetRewardFinish = 5,
    }

    public event UpdateStateDelegate? MoveResFinishedEvent;

    /// <summary>Brings the local resources in line with the packaged ones.</summary>
    public void PrepareResource() => MoveResFinishedEvent?.Invoke(); // UNBUILT

    public void RemoveUpdater() => Destroy(); // UNBUILT

    /// <summary>The files of a version list by their paths. Of two entries with one path the first counts.</summary>
    /// <exception cref="FormatException">The list is damaged.</exception>
    public static OrderedMap<string, VersionAssetData> ParserResVersionList(string xml, out string version)
    {
        XElement root = ParseRoot(xml);
        version = (string?)root.Attribute("Version") ?? "";
        var list = new OrderedMap<string, VersionAssetData>();
        foreach (XElement entry in root.Elements("VersionAsset"))
        {
            string id = (string?)entry.Attribute("ID") ?? "", package = (string?)entry.Attribute("PackageIndex") ?? "";
            var data = new VersionAssetData
            {
                ID = id,
                Md5 = (string?)entry.Attribute("Md5") ?? "",
                Size = Whole((string?)entry.Attribute("Size")),
                PackageIndex = package == "" ? 1 : Whole(package),
            };
            if (!list.ContainsKey(id))
                list[id] = data;
        }
        return list;
    }

    private static int Whole(string? text) =>
        int.TryParse(text, out int value) ? value : throw new FormatException($"The version list has \"{text}\" where a whole number belongs.");

    private static XElement ParseRoot(string xml)
    {
        try
        {
            if (XDocument.Parse(xml).Root is { } root && root.Name == "VersionAssets")
                return root;
        }
        catch (System.Xml.XmlException e)
        {
            throw new FormatException("The version list is no XML document.", e);
        }
        throw new FormatException("The version list has another root element.");
    }
}

public delegate void UpdateStateDelegate();

public delegate void CheckUpdateDelegate(ResourcesUpdater.ResState state);

public delegate void UpdateErrorDelegate(ResourcesUpdater.ErrorState state);
