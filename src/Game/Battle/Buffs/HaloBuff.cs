namespace Frameward.Game.Battle.Buffs;

public partial class HaloBuff : BaseBuff
{
}

public partial class HaloReceptorInfo
{
}
