namespace Frameward.Game.Shell.Resources;

public static partial class ResourceDefine
{
}
