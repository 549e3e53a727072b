namespace Frameward.Numbers;

public partial struct FVector3
{
}
