namespace Frameward.Game.Update;

/// <summary>A file in a version list.</summary>
public class VersionAssetData
{
    /// <summary>The path of the file, relative to the resource folder.</summary>
    public string ID = "";

    public string Md5 = "";

    /// <summary>The size in KiB. Only used to show the progress of a download.</summary>
    public int Size;

    /// <summary>The package number: 1 for files that are required at startup, 2 for files in the patch archive.</summary>
    public int PackageIndex;

    /// <summary>The digest of the uncompressed file. Null if the file was not compressed on the server.</summary>
    public string? UnpackedMd5;

    /// <summary>The digest of the file after it has been downloaded and unpacked.</summary>
    public string LocalFileMd5 => UnpackedMd5 ?? Md5;

    /// <summary>Parses a string returned by <see cref="ToString"/>.</summary>
    public static VersionAssetData Parse(string line)
    {
        string[] parts = line.Split(',');
        if (parts.Length < 4)
            throw new FormatException($"\"{line}\" is not a valid entry of a file list.");
        return new VersionAssetData { ID = parts[0], Md5 = parts[1], Size = int.Parse(parts[2]), PackageIndex = int.Parse(parts[3]) };
    }

    public override string ToString() => $"{ID},{Md5},{Size},{PackageIndex}";
}

/// <summary>A patch archive in a version list.</summary>
public class VersionZipData : VersionAssetData;

/// <summary>The application version and the resource version that were recorded at the last installation.</summary>
public class InstallData
{
    public string AppVersion = "";
    public string ResVersion = "";
    public bool isSub;
}
