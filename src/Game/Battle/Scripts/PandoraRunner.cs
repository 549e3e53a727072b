namespace Frameward.Game.Battle.Scripts;

public partial class PandoraRunner
{
}
