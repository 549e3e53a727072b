namespace Frameward.Game.Update;

public partial class ResourcesUpdater
{
}
