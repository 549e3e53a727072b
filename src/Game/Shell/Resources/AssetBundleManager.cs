namespace Frameward.Game.Shell.Resources;

public partial class AssetBundleManager
{
}
