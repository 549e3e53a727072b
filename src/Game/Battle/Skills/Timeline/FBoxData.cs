namespace Frameward.Game.Battle.Skills.Timeline;

public partial class FBoxData
{
}

public partial class FBoxImp
{
}
