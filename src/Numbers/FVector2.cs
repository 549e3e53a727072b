namespace Frameward.Numbers;

public partial struct FVector2
{
}
