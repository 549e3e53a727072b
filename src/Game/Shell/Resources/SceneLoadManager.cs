namespace Frameward.Game.Shell.Resources;

public partial class SceneLoadManager : MonoSingleton<SceneLoadManager>
{
}
