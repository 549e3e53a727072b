namespace Frameward.Game.Battle.Buffs.Kinds;

public partial class DamageAvoidBuff : BaseBuff
{
}

public partial class DamageJumpBuff : BaseBuff
{
}
