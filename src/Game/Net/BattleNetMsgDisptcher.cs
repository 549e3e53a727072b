namespace Frameward.Game.Net;

public partial class BattleNetMsgDisptcher : Singleton<BattleNetMsgDisptcher>, IDispose
{
}

public partial class MessageAttribute : Attribute
{
}

public partial class ReflectionFunction
{
}
