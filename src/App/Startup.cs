namespace Frameward.App;

public static partial class Startup
{
}
