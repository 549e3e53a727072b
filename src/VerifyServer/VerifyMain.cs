namespace Frameward.VerifyServer;

public partial class VerifyMain : Component
{
}

public partial class VerifyAssetData
{
}
