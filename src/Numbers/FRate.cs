namespace Frameward.Numbers;

public partial struct FRate
{
}
