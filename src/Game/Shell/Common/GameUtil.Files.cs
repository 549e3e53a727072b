namespace Frameward.Game.Shell.Common;

public static partial class GameUtil
{
    public static string GetRuntimeResPath() => Application.HomeFolder + "/abfiles";
}
