namespace Frameward.VerifyServer;

public partial class AppConfig
{
}

public partial class ClientConfig
{
}
