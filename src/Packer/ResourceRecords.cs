namespace Frameward.Packer;

public partial class PackAgeItem
{
}

public partial struct MustResItem
{
}

public partial class MustResItem2
{
}

public partial struct ResRecordItem
{
}

public partial class PackageAssetConfig
{
}
