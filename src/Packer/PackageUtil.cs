namespace Frameward.Packer;

public static partial class PackageUtil
{
}
