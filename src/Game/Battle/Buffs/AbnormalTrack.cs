namespace Frameward.Game.Battle.Buffs;

public partial class AbnormalTrack : IPoolable, IDispose
{
}

public partial class AbnormalBleeding : AbnormalTrack
{
}

public partial class AbnormalElectricity : AbnormalTrack
{
}
