namespace Frameward.Game.Battle.Buffs.Kinds;

public partial class ElectricityBuff : BaseBuff
{
}
