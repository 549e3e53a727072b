namespace Frameward.Game.Config.Tables.Units;

public partial class Bundle
{
}
