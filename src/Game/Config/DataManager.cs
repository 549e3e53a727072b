using System.Security.Cryptography;
using System.Text;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Progression.Pets;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config;

/// <summary>The content of Config/DBLoad, which defines whether each table is loaded from JSON or from the database.</summary>
public sealed class DBLoadInfo
{
    public bool isDbConfig;
    public List<string>? json;
    public List<string>? dbTableInitAllBin;
    public int skillActionType;
}

/// <summary>Creates, loads and provides all configuration tables.</summary>
public sealed class DataManager : MonoSingleton<DataManager>
{
    /// <summary>The table classes in load order.</summary>
    public static readonly IReadOnlyList<Type> InitList =
    [
        typeof(JobsConfig), typeof(LanguagesConfig), typeof(LevelsConfig), typeof(BattleGlobalsConfig), typeof(BattleEffectsConfig),
        typeof(MonstersConfig), typeof(MonsterGroupsConfig), typeof(SkillsConfig), typeof(AudiosConfig), typeof(BuffsConfig),
        typeof(FashionsConfig), typeof(EquipsConfig), typeof(SceneRegionsConfig), typeof(RoomsConfig), typeof(ItemsConfig),
        typeof(CurrencysConfig), typeof(UnitAttrsConfig), typeof(DestructsConfig), typeof(BattlePandorasConfig), typeof(EquipRandsConfig),
        typeof(BuffStatussConfig), typeof(UnitAttrLvsConfig), typeof(SummonsConfig), typeof(UnitCreatersConfig),
        typeof(AttributeListingsConfig), typeof(UnitAttrLvIntervalsConfig), typeof(EquipAttrsConfig), typeof(EquipUpgradesConfig),
        typeof(EquipSuitsConfig), typeof(WeaponShapeTypesConfig), typeof(BattleEffectAttrsConfig), typeof(BattlePandoraScriptsConfig),
        typeof(RunesConfig), typeof(TrajectoryChangesConfig), typeof(BattleExpressionsConfig), typeof(TitleEquipsConfig),
        typeof(EffectsConfig), typeof(EquipProficientsConfig), typeof(EquipRefinesConfig), typeof(JobSkillsConfig),
        typeof(MonsterUnitAttrsConfig), typeof(BattlePrewordsConfig), typeof(SignsConfig), typeof(BattleHurtDisplaysConfig),
        typeof(BattleBubbletsConfig), typeof(PetsConfig), typeof(PetLevelsConfig), typeof(FashionSuitsConfig), typeof(EquipMatsConfig),
        typeof(MilitaryRanksConfig), typeof(GuildEnhancedPsConfig), typeof(GuildEnhancedGsConfig), typeof(EquipWashingsConfig),
        typeof(DeathProtectionsConfig), typeof(EquipGrowthsConfig), typeof(EquipAbnormalsConfig), typeof(FashionPosUpgradesConfig),
        typeof(FashionPossConfig), typeof(BadgesConfig), typeof(ArtifactsConfig), typeof(BattleFormulaAttrsConfig),
        typeof(PetEquipsConfig), typeof(AppearanceChangesConfig), typeof(MysteryRandsConfig), typeof(MysteryRaidItemsConfig),
        typeof(RuneItemsConfig), typeof(RankSystemsConfig), typeof(AppearanceComponentsConfig), typeof(EquipGrowthResonancesConfig),
        typeof(PetEquipAwakensConfig), typeof(EquipPartAnisConfig), typeof(FashionShapeTypesConfig), typeof(RoleLinkagesConfig),
        typeof(SoulLinksConfig), typeof(SoulLinkResonancesConfig), typeof(TitlessConfig), typeof(EquipSympathizesConfig),
        typeof(PeakLevelsConfig), typeof(ArtifactMarkLevelsConfig), typeof(EquipAttrMainAttrsConfig),
        typeof(EquipAttrMainAttrValueAdsConfig), typeof(EquipAttrMainAttrMaxsConfig), typeof(NPCsConfig), typeof(GreedBubblesConfig),
        typeof(GreedCountConfigsConfig), typeof(GreedWindingsConfig), typeof(TempEquitAttrsConfig), typeof(PetEquipSuitsConfig),
    ];

    /// <summary>Whether tables can be loaded from the database. If true, <see cref="DbLoadInfo"/> defines the source of each table.</summary>
    public static bool IsUseDbLoad = true;
    public static DBLoadInfo? DbLoadInfo;

    private ConfigContainer[] _tables = [];
    private Action? m_InitFinishCallBack;
    private bool isSendProgress;
    private int m_LoadProgressMin;
    private int m_LoadProgressMax;
    private IncrementalHash? _checksumHasher; // only set while tables are loading

    public bool IsInit { get; private set; }

    /// <summary>A checksum of the database and all tables loaded from JSON.</summary>
    public string ConfigChecksum { get; private set; } = "";

    /// <summary>Returns the table of the given class.</summary>
    /// <exception cref="KeyNotFoundException">The class is not in <see cref="InitList"/>, or the tables are not loaded.</exception>
    public static T GetContainer<T>() where T : ConfigContainer
    {
        var tables = m_Instance?._tables ?? [];
        int index = TableIndex<T>.Value;
        return (uint)index < (uint)tables.Length ? (T)tables[index] : throw new KeyNotFoundException($"There is no configuration table {typeof(T).Name}");
    }

    /// <summary>Returns the table of the given class, or null if the class is not in <see cref="InitList"/>.</summary>
    public static T? FindContainer<T>() where T : ConfigContainer => TableIndex<T>.Value < 0 ? null : GetContainer<T>();

    /// <summary>Caches the position of each table class in <see cref="InitList"/>.</summary>
    private static class TableIndex<T>
    {
        public static readonly int Value = InitList.ToList().IndexOf(typeof(T));
    }

    public static BattleConfigLoadType GetConfigLoadType(string configName) =>
        IsUseDbLoad && DbLoadInfo != null && DbLoadInfo.json?.Contains(configName) != true ? BattleConfigLoadType.Sqlite : BattleConfigLoadType.Json;

    public static bool IsDbAllLoadBin(string configName) => DbLoadInfo?.dbTableInitAllBin?.Contains(configName) == true;

    /// <summary>Returns a coroutine that compares all database tables with their JSON files, spread over several frames.</summary>
    public static IEnumerator<Wait> CompareDatabaseWithJson(Action<ConfigContainer>? onTableStart = null)
    {
        DBService.Instance.Init(FileManager.GetRuntimeDbPath());
        foreach (Type type in InitList)
        {
            var table = (ConfigContainer)Activator.CreateInstance(type)!;
            table.Init();
            onTableStart?.Invoke(table);
            if (table.GetRowType() is not { } rowType)
                continue;
            typeof(ConfigContainer).GetMethod(nameof(table.CheckDBField))!.MakeGenericMethod(rowType).Invoke(table, null);
            yield return Wait.NextFrameIfOverBudget;
        }
    }

    /// <summary>
    /// Makes <see cref="InitConfig"/> load the tables over several frames and report its progress. The tables make up <c>max - min</c> percent of the total
    /// loading progress, so the reported value rises from 0 to <c>max - min</c>.
    /// </summary>
    public void SetLoadProgressSection(int min, int max)
    {
        (m_LoadProgressMin, m_LoadProgressMax) = (min, max);
        isSendProgress = true;
    }

    /// <summary>
    /// Loads all tables, unless they are already loaded, and then calls <paramref name="callback"/>. Calls <paramref name="onError"/> instead if a table cannot
    /// be read.
    /// </summary>
    public void InitConfig(Action? callback = null, Action? onError = null)
    {
        m_InitFinishCallBack = callback;
        if (IsInit)
        {
            InvokeInitCallback();
            return;
        }
        StopCoroutines();
        _tables = InitList.Select(type => (ConfigContainer)Activator.CreateInstance(type)!).ToArray();
        _checksumHasher = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        if (IsUseDbLoad && DbLoadInfo != null)
            OpenDatabase();
        GameLog.Log("InitConfig");
        StartCoroutine(LoadTables(onError));
    }

    public void Reset()
    {
        StopCoroutines();
        IsInit = isSendProgress = false;
        ConfigChecksum = "";
        _checksumHasher = null;
        foreach (var table in _tables)
            table.Dispose();
        _tables = [];
    }

    public override void Dispose()
    {
        Reset();
        base.Dispose();
        DBService.Instance.CloseDB();
    }

    /// <summary>Called at the end of a battle. Unloads all tables if <see cref="IsUseDbLoad"/> is false.</summary>
    public void ClearCatch()
    {
        if (!IsUseDbLoad)
            Dispose();
    }

    /// <summary>Adds the text of a file to <see cref="ConfigChecksum"/>. Does nothing unless tables are being loaded.</summary>
    internal static void AddToChecksum(string text) => m_Instance?._checksumHasher?.AppendData(Encoding.UTF8.GetBytes(text));

    private IEnumerator<Wait> LoadTables(Action? onError)
    {
        for (int i = 0; i < _tables.Length; i++)
        {
            if (!TryLoad(_tables[i]))
            {
                m_InitFinishCallBack = null;
                _checksumHasher = null;
                onError?.Invoke();
                yield break;
            }
            if (!isSendProgress)
                continue;
            GameLuaBridge.SetLoadProgress((int)((float)(i + 1) / _tables.Length * (m_LoadProgressMax - m_LoadProgressMin)));
            yield return Wait.NextFrameIfOverBudget;
        }
        ConfigChecksum = Convert.ToHexString(_checksumHasher!.GetHashAndReset()).ToLowerInvariant();
        _checksumHasher = null;
        IsInit = true;
        InvokeInitCallback();
    }

    private static bool TryLoad(ConfigContainer table)
    {
        try
        {
            table.StartLoad();
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Loading stopped, because the configuration table {table.ConfigName} cannot be read from {table.SourceName}: {e.GetBaseException().Message}");
            return false;
        }
    }

    private void InvokeInitCallback()
    {
        var callback = m_InitFinishCallBack;
        m_InitFinishCallBack = null;
        callback?.Invoke();
    }

    /// <summary>Opens the database. If this fails, all tables are loaded from JSON.</summary>
    private void OpenDatabase()
    {
        string path = FileManager.GetRuntimeDbPath();
        if (!File.Exists(path))
            GameUtil.WriteDbFiles();
        if (!IsUseDbLoad)
            return;
        DBService.Instance.Init(path);
        IsUseDbLoad = DBService.Instance.IsOpen;
        if (IsUseDbLoad)
            AddFileToChecksum(path);
    }

    private void AddFileToChecksum(string path)
    {
        // The database connection keeps the file open for writing, so this reader must allow shared write access.
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        byte[] buffer = new byte[64 * 1024];
        for (int count; (count = file.Read(buffer)) > 0;)
            _checksumHasher!.AppendData(buffer, 0, count);
    }
}
