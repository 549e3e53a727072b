namespace Frameward.Packer;

public static partial class AceUtils
{
    public partial class ResItem
    {
    }
}
