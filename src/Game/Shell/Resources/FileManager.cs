namespace Frameward.Game.Shell.Resources;

public static partial class FileManager
{
    /// <summary>The unpacked configuration database.</summary>
    public static string GetRuntimeDbPath() => GameUtil.GetRuntimeResPath() + "/ConfigDB.db";
}
