namespace Frameward.Game.Shell.Sdk;

public partial class DrelkaSDK
{
}
