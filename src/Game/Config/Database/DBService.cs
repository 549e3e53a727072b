namespace Frameward.Game.Config.Database;

public partial class DBService
{
}
