namespace Frameward.VerifyServer;

public partial class VerifyServerEnv : Component
{
}
