namespace Frameward.Game.Shell.Common;

public partial class UIRoot : Component
{
}
