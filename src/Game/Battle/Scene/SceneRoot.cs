namespace Frameward.Game.Battle.Scene;

public partial class SceneRoot : Component
{
}
