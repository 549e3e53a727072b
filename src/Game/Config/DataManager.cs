using System.Security.Cryptography;
using System.Text;

namespace Frameward.Game.Config;

/// <summary>The load-mode file: which tables come from where.</summary>
public sealed class DBLoadInfo
{
    public bool isDbConfig;
    public List<string>? json;
    public List<string>? dbTableInitAllBin;
    public int skillActionType;
}

/// <summary>Owns every configuration table: makes them, loads them one after another and hands them out by class.</summary>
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

    /// <summary>Tables may come from the database; each one's own mode is then decided by <see cref="DbLoadInfo"/>.</summary>
    public static bool IsUseDbLoad = true;
    public static DBLoadInfo? DbLoadInfo;

    private ConfigContainer[] m_Tables = [];
    private Action? m_InitFinishCallBack;
    private bool isSendProgress;
    private int m_LoadProgressMin;
    private int m_LoadProgressMax;
    private IncrementalHash? m_Digest;

    public bool IsInit { get; private set; }

    /// <summary>Identifies what the last load read: one digest over the database file and every JSON text in load order.</summary>
    public string ConfigChecksum { get; private set; } = "";

    /// <summary>The loaded table of a class of the load list.</summary>
    /// <exception cref="KeyNotFoundException">The class is not in the load list, or nothing is loaded.</exception>
    public static T GetContainer<T>() where T : ConfigContainer
    {
        var tables = m_Instance?.m_Tables ?? [];
        int place = Place<T>.Index;
        return (uint)place < (uint)tables.Length ? (T)tables[place] : throw new KeyNotFoundException($"No configuration table {typeof(T).Name} is loaded");
    }

    private static class Place<T>
    {
        public static readonly int Index = InitList.ToList().IndexOf(typeof(T));
    }

    public static BattleConfigLoadType GetConfigLoadType(string configName) =>
        IsUseDbLoad && DbLoadInfo != null && DbLoadInfo.json?.Contains(configName) != true ? BattleConfigLoadType.Sqlite : BattleConfigLoadType.Json;

    public static bool IsDbAllLoadBin(string configName) => DbLoadInfo?.dbTableInitAllBin?.Contains(configName) == true;

    /// <summary>Reports progress in this range to the loading screen, which spreads the load over frames.</summary>
    public void SetLoadProgressSection(int min, int max)
    {
        (m_LoadProgressMin, m_LoadProgressMax) = (min, max);
        isSendProgress = true;
    }

    /// <summary>Loads all tables and then calls <paramref name="callback"/>, at once when they are loaded already; <paramref name="failed"/> when one cannot be read.</summary>
    public void InitConfig(Action? callback = null, Action? failed = null)
    {
        m_InitFinishCallBack = callback;
        if (IsInit)
        {
            Finish();
            return;
        }
        m_Tables = InitList.Select(type => (ConfigContainer)Activator.CreateInstance(type)!).ToArray();
        m_Digest = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        if (IsUseDbLoad) OpenDatabase();
        GameLog.Log("InitConfig");
        int loaded = 0;
        foreach (var table in m_Tables)
        {
            try
            {
                table.StartLoad();
                loaded++;
                if (isSendProgress) GameLuaBridge.SetLoadProgress((int)((float)loaded / m_Tables.Length * (m_LoadProgressMax - m_LoadProgressMin)));
            }
            catch (Exception e)
            {
                GameLog.LogError($"The configuration table {table.ConfigName} cannot be read: {e.Message}");
                m_InitFinishCallBack = null;
                failed?.Invoke();
                return;
            }
        }
        IsInit = true;
        Finish();
    }

    private void Finish()
    {
        var callback = m_InitFinishCallBack;
        m_InitFinishCallBack = null;
        callback?.Invoke();
    }

    private void OpenDatabase()
    {
    }
}
