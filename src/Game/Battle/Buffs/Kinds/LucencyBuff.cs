namespace Frameward.Game.Battle.Buffs.Kinds;

public partial class LucencyBuff : BaseBuff
{
}
