namespace Frameward.Game.Shell.Common;

public partial class Singleton<T>
{
}
