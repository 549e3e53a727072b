namespace Frameward.Game.Update;

/// <summary>One file of a version list.</summary>
public class VersionAssetData
{
    /// <summary>Its path below the root of the resources.</summary>
    public string ID = "";

    public string Md5 = "";

    /// <summary>In KiB.</summary>
    public int Size;

    public int PackageIndex;

    /// <summary>The digest of what was stored, for a file that came packed.</summary>
    public string? UnpackedMd5;

    /// <summary>In bytes. No more of the file is fetched: whatever is longer is another one.</summary>
    internal long MaxBytes => (Size + 1L) << 10;

    public string StoredMd5 => UnpackedMd5 ?? Md5;

    /// <summary>Reads the line form of <see cref="ToString"/>.</summary>
    public static VersionAssetData Parse(string line)
    {
        string[] parts = line.Split(',');
        if (parts.Length < 4)
            throw new FormatException($"\"{line}\" is no entry of a file list.");
        return new VersionAssetData { ID = parts[0], Md5 = parts[1], Size = int.Parse(parts[2]), PackageIndex = int.Parse(parts[3]) };
    }

    public override string ToString() => $"{ID},{Md5},{Size},{PackageIndex}";
}

/// <summary>A patch archive of a version list.</summary>
public class VersionZipData : VersionAssetData;

/// <summary>For which program and which resources the local files were installed.</summary>
public class InstallData
{
    public string AppVersion = "";
    public string ResVersion = "";
    public bool isSub;
}
