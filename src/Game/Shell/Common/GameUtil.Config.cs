using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Frameward.Game.Update;
using Newtonsoft.Json;

namespace Frameward.Game.Shell.Common;

public static partial class GameUtil
{
    private const string PackagedDatabase = "Config/DB/ConfigDB";
    private const int MaxDatabaseBytes = 256 << 20;

    /// <summary>Reads the load-mode file and, in database mode, unpacks the database. Comes before the configuration is loaded.</summary>
    public static void CheckBattleConfig()
    {
        SkillActionData.SerializeType = SkillActionSerializeType.Json;
        if (ReadLoadMode() is not { } info)
            return;
        if (info.json == null || info.dbTableInitAllBin == null)
            GameLog.LogWarning("[db] DBLoad lacks a list of tables, which counts as empty");
        DataManager.IsUseDbLoad = info.isDbConfig;
        DataManager.DbLoadInfo = info;
        SkillActionData.SerializeType = (SkillActionSerializeType)info.skillActionType;
        if (info.isDbConfig)
            WriteDbFiles();
    }

    /// <summary>Unpacks the packaged database into the writable folder. Without one, every table loads from JSON.</summary>
    public static void WriteDbFiles()
    {
        GameLog.Log("[db] write db file to runtime folder");
        byte[]? packed = ResourcesManager.Instance.LoadTextAsset(PackagedDatabase)?.Bytes;
        if (packed == null)
        {
            GameLog.LogError("[db] load db error, path: " + PackagedDatabase);
            DataManager.IsUseDbLoad = false;
            return;
        }
        try
        {
            ReplaceDatabase(Zlib.Decompress(packed, limit: MaxDatabaseBytes)!);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error($"[db] load db error, path: {PackagedDatabase}: {e.Message}");
            DataManager.IsUseDbLoad = false;
        }
    }

    /// <summary>Scripts call this in an editor, where there is nothing to unpack: tables are read from their sources.</summary>
    public static void WriteEditorDbFiles()
    {
    }

    private static void ReplaceDatabase(byte[] database)
    {
        string path = FileManager.GetRuntimeDbPath();
        InstalledFiles.RemoveBlockingEntries(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Under a name of its own first: another process may have the old file open, and a half-written one must never be read.
        string tempFile = $"{path}.{Environment.ProcessId}";
        bool wasOpen = DBService.Instance.IsOpen;
        try
        {
            File.WriteAllBytes(tempFile, database);
            DBService.Instance.CloseDB(); // it would go on reading the old file
            File.Move(tempFile, path, overwrite: true); // it is made anew at every start, so it need not reach the disk
        }
        finally
        {
            File.Delete(tempFile);
            if (wasOpen)
                DBService.Instance.Init(path);
        }
    }

    private static DBLoadInfo? ReadLoadMode()
    {
        // Only packed content has one: to ask for it in a plain folder would warn.
        string? text = ResourcesManager.Instance.HasAsset<TextAsset>("DBLoad", ResourceDefine.CONFIG_ROOT) ? ResourcesManager.Instance.LoadConfig("DBLoad")
            : null;
        try
        {
            if (!string.IsNullOrEmpty(text) && JsonConvert.DeserializeObject<DBLoadInfo>(text) is { } info)
                return info;
            GameLog.Log("[db] No DbLoad.json Exist");
        }
        catch (JsonException e)
        {
            Engine.Log.Error("[db] Config/DBLoad cannot be read, every table loads from JSON: " + e.Message);
        }
        return null;
    }
}
