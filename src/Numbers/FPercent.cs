namespace Frameward.Numbers;

public partial struct FPercent
{
}
