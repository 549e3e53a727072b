namespace Frameward.Packer;

/// <summary>A packaged file and its package number: 1 if the file is installed with the game, 2 if it is downloaded later.</summary>
public class PackAgeItem
{
    public string ResName = "";
    public int PackageIndex;
}

/// <summary>A bundle that is installed with the game.</summary>
public struct MustResItem(string name, Type type, int level) : IEquatable<MustResItem>
{
    public string ResName = name;
    public int level = level;
    public string? ResType = type.FullName;

    public static bool operator ==(MustResItem a, MustResItem b) => a.ResName == b.ResName && a.ResType == b.ResType;
    public static bool operator !=(MustResItem a, MustResItem b) => !(a == b);

    /// <summary>Returns whether the names and types are equal. Ignores the types if the level of <paramref name="other"/> is -1.</summary>
    public readonly bool Equals(MustResItem other) => ResName == other.ResName && (other.level == -1 || ResType == other.ResType);
    public override readonly bool Equals(object? obj) => obj is MustResItem other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(ResName);
}

/// <summary>A bundle with its package number and asset type.</summary>
public class MustResItem2 : PackAgeItem
{
    public string ResType = "";
}

/// <summary>An asset that the game has loaded.</summary>
public struct ResRecordItem(string name, Type type, int packageIndex) : IEquatable<ResRecordItem>
{
    public string ResName = name;
    public int PackageIndex = packageIndex;
    public string? ResType = type.FullName;

    public static bool operator ==(ResRecordItem a, ResRecordItem b) => a.ResName == b.ResName && a.ResType == b.ResType;
    public static bool operator !=(ResRecordItem a, ResRecordItem b) => !(a == b);

    /// <summary>
    /// Returns whether both assets have the same name and type. If the package number of <paramref name="other"/> is -1, compares only the names.
    /// </summary>
    public readonly bool Equals(ResRecordItem other) => ResName == other.ResName && (other.PackageIndex == -1 || ResType == other.ResType);
    public override readonly bool Equals(object? obj) => obj is ResRecordItem other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(ResName);
}

/// <summary>A packaged file. Two records are equal if their names match, even if their other fields differ.</summary>
public class PackageAssetConfig : PackAgeItem
{
    public override bool Equals(object? obj) => obj is PackageAssetConfig other && other.ResName == ResName;
    public override int GetHashCode() => HashCode.Combine(ResName);
}
