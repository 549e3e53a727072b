namespace Frameward.Game.Update;

public partial class ResourcesUpdaterSplitter : Singleton<ResourcesUpdaterSplitter>
{
}

public partial class FilePosition
{
}

public partial class BlockAssetData
{
}
