namespace Frameward.Game.Shell.Common;

public partial interface IDispose
{
}
