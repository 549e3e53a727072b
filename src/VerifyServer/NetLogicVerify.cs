namespace Frameward.VerifyServer;

public partial class NetLogicVerify : Singleton<NetLogicVerify>
{
}
