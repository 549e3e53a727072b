namespace Frameward.Numbers;

public partial class FMask
{
}
