namespace Frameward.Game.Shell.Sdk;

public partial class TolvoSDKTool : Component
{
}
