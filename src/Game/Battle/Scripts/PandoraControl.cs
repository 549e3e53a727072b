namespace Frameward.Game.Battle.Scripts;

public partial class PandoraControl : UnitControl
{
}
