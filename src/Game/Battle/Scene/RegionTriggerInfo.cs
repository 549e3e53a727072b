namespace Frameward.Game.Battle.Scene;

public partial struct RegionTriggerInfo
{
}
