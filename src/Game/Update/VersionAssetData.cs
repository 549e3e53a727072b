namespace Frameward.Game.Update;

public partial class VersionAssetData
{
}

public partial class VersionZipData
{
}

public partial class InstallData
{
}
