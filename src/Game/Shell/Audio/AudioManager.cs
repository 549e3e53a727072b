namespace Frameward.Game.Shell.Audio;

public partial class AudioManager : Component
{
}
