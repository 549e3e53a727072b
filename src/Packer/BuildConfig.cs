namespace Frameward.Packer;

public partial class BuildConfig
{
}

public partial class PlatformDesc
{
}
