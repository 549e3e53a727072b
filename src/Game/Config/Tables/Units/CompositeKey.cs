namespace Frameward.Game.Config.Tables.Units;

public partial struct CompositeKey
{
}
