namespace Frameward.Game.Battle.Buffs.Kinds;

public partial class StunBuff : BaseBuff
{
}

public partial class CoexistStunBuff : StunBuff
{
}
