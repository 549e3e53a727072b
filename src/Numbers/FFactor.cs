namespace Frameward.Numbers;

public partial struct FFactor
{
}
