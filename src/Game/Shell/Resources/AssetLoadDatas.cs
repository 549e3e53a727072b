namespace Frameward.Game.Shell.Resources;

public partial class AssetLoadDatas
{
}

public partial class AssetLoadData
{
}
