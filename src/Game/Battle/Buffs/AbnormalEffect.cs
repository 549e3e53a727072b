namespace Frameward.Game.Battle.Buffs;

public partial class AbnormalEffect : IPoolable, IDispose
{
}
