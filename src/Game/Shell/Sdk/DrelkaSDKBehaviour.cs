namespace Frameward.Game.Shell.Sdk;

public partial class DrelkaSDKBehaviour : Component
{
}
