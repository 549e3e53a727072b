namespace Frameward.Numbers;

public partial struct FInt
{
}
