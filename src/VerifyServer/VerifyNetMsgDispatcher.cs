namespace Frameward.VerifyServer;

public partial class VerifyNetMsgDispatcher : Singleton<VerifyNetMsgDispatcher>
{
}
