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
    private const string PackagedDatabasePath = "Config/DB/ConfigDB";
    private const int MaxDatabaseBytes = 256 << 20;

    /// <summary>
    /// Determines whether tables are loaded from the database or from JSON, and unpacks the database if necessary. Must be called before loading tables.
    /// </summary>
    public static void CheckBattleConfig()
    {
        SkillActionData.SerializeType = SkillActionSerializeType.Json;
        if (ReadDbLoadInfo() is not { } info)
            return;
        if (info.json == null || info.dbTableInitAllBin == null)
            GameLog.LogWarning("[db] Config/DBLoad has no list of tables. An empty list is used.");
        DataManager.IsUseDbLoad = info.isDbConfig;
        DataManager.DbLoadInfo = info;
        SkillActionData.SerializeType = (SkillActionSerializeType)info.skillActionType;
        if (info.isDbConfig)
            WriteDbFiles();
    }

    /// <summary>Unpacks the database from the package. If this fails, all tables are loaded from JSON.</summary>
    public static void WriteDbFiles()
    {
        GameLog.Log("[db] write db file to runtime folder");
        byte[]? packed = ResourcesManager.Instance.LoadTextAsset(PackagedDatabasePath)?.Bytes;
        if (packed == null)
        {
            GameLog.LogError("[db] load db error, path: " + PackagedDatabasePath);
            DataManager.IsUseDbLoad = false;
            return;
        }
        try
        {
            ReplaceDatabase(Zlib.Decompress(packed, limit: MaxDatabaseBytes)!);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error($"[db] load db error, path: {PackagedDatabasePath}: {e.Message}");
            DataManager.IsUseDbLoad = false;
        }
    }

    /// <summary>Does nothing. The battle editor reads the same tables as the game.</summary>
    public static void WriteEditorDbFiles()
    {
    }

    private static void ReplaceDatabase(byte[] database)
    {
        string path = FileManager.GetRuntimeDbPath();
        if (AtomicFile.HasContent(path, database)) // then another game may have it open, and the disk may be full
            return;
        InstalledFiles.DeleteConflictingPaths(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Writes to a temporary file first, because other processes may be reading the database.
        string tempFile = $"{path}.{Environment.ProcessId}";
        bool wasOpen = DBService.Instance.IsOpen;
        try
        {
            File.WriteAllBytes(tempFile, database);
            DBService.Instance.CloseDB(); // otherwise the service would keep reading the old file
            if (!AtomicFile.TryReplace(tempFile, path)) // no flush to disk is needed, because the content is checked at every start
                throw new IOException($"{path} is in use by another game.");
        }
        finally
        {
            File.Delete(tempFile);
            if (wasOpen)
                DBService.Instance.Init(path);
        }
    }

    private static DBLoadInfo? ReadDbLoadInfo()
    {
        // Check that the file exists, because loading a missing file would log a warning.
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
            Engine.Log.Error("[db] Config/DBLoad cannot be parsed. All tables are loaded from JSON: " + e.Message);
        }
        return null;
    }
}
