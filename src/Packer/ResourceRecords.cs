namespace Frameward.Packer;

/// <summary>A packaged file and its package number: 1 for files that are needed from the start, 2 for files in the patch.</summary>
public class PackAgeItem
{
    public string ResName = "";
    public int PackageIndex;
}

/// <summary>A bundle that the game needs from the start. <see cref="Equals(MustResItem)"/> ignores the type if the other item has level -1.</summary>
public struct MustResItem(string name, Type type, int level) : IEquatable<MustResItem>
{
    public string ResName = name;
    public int level = level;
    public string? ResType = type.FullName;

    public static bool operator ==(MustResItem a, MustResItem b) => a.ResName == b.ResName && a.ResType == b.ResType;
    public static bool operator !=(MustResItem a, MustResItem b) => !(a == b);

    public readonly bool Equals(MustResItem other) => ResName == other.ResName && (other.level == -1 || ResType == other.ResType);
    public override readonly bool Equals(object? obj) => obj is MustResItem other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(ResName);
}

/// <summary>A bundle with its package number and asset type.</summary>
public class MustResItem2 : PackAgeItem
{
    public string ResType = "";
}

/// <summary>An asset that the game has loaded. <see cref="Equals(ResRecordItem)"/> ignores the type if the other item has package number -1.</summary>
public struct ResRecordItem(string name, Type type, int packageIndex) : IEquatable<ResRecordItem>
{
    public string ResName = name;
    public int PackageIndex = packageIndex;
    public string? ResType = type.FullName;

    public static bool operator ==(ResRecordItem a, ResRecordItem b) => a.ResName == b.ResName && a.ResType == b.ResType;
    public static bool operator !=(ResRecordItem a, ResRecordItem b) => !(a == b);

    public readonly bool Equals(ResRecordItem other) => ResName == other.ResName && (other.PackageIndex == -1 || ResType == other.ResType);
    public override readonly bool Equals(object? obj) => obj is ResRecordItem other && Equals(other);
    public override readonly int GetHashCode() => HashCode.Combine(ResName);
}

/// <summary>A packaged file that is compared only by name.</summary>
public class PackageAssetConfig : PackAgeItem
{
    public override bool Equals(object? obj) => obj is PackageAssetConfig other && other.ResName == ResName;
    public override int GetHashCode() => HashCode.Combine(ResName);
}
