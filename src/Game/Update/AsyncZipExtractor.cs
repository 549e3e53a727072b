namespace Frameward.Game.Update;

public partial class AsyncZipExtractor : SingletonBehaviour<AsyncZipExtractor>
{
}
