namespace Frameward.Game.Shell.Common;

public partial class MonoSingleton<T> : Component
{
}
