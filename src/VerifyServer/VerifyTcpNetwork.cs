namespace Frameward.VerifyServer;

public partial class VerifyTcpNetwork : Singleton<VerifyTcpNetwork>
{
}
