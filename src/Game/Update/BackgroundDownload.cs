namespace Frameward.Game.Update;

public partial class BackgroundDownload : SingletonBehaviour<BackgroundDownload>
{
}
