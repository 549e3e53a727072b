namespace Frameward.Numbers;

public partial struct FRect
{
}
