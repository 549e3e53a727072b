namespace Frameward.Game.Shell.InputCommands;

public partial class InputManager : MonoSingleton<InputManager>
{
}

public partial class InputActivationCache
{
}
