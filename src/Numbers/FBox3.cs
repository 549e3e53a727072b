namespace Frameward.Numbers;

public partial struct FBox3
{
}
