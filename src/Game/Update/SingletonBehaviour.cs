namespace Frameward.Game.Update;

public partial class SingletonBehaviour<T> : Component
{
}
