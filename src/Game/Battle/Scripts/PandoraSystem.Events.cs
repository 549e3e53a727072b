namespace Frameward.Game.Battle.Scripts;

public static partial class PandoraSystem
{
}
