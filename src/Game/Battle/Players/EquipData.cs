namespace Frameward.Game.Battle.Players;

public partial class EquipData
{
}

public partial class EquipFusionInfo
{
}
