using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Appearance;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>What the scripted views read of the content: resources through the resource loader, and the few columns of tables that they show.</summary>
/// <remarks>The tables are there from the loading of a battle on. An unknown id gives null.</remarks>
public static class Content
{
    public static Asset? Load(string path, Type type) => ResourcesManager.Instance.LoadReference(path, type);

    /// <summary>The loader is not to ask the resource server for what it misses: the whole game would wait for the answer.</summary>
    public static void DisableDownloads() => ResourcesManager.Instance.SetResServerUrl(null);

    /// <summary>Loads the tables ahead of the battle that needs them. Also calls back when they cannot be read: the entry into the battle tells that.</summary>
    public static void LoadTables(Action callback)
    {
        DataManager.Instance.SetLoadProgressSection(0, BattleEntrance.TableProgressPercent);
        DataManager.Instance.InitConfig(callback, callback);
    }

    /// <summary>Names the tables that are loaded. A verification server judges only a result that was played with its own.</summary>
    public static string GetConfigVersion() => DataManager.Instance.ConfigChecksum;

    /// <summary>The level that a set-up plays; 0 when there is no such set-up.</summary>
    public static int GetLevelOfSetup(string setup) => BattleSetup.ReadLevelId(setup, ReadText);

    public static Sprite? LoadSkillIcon(int skillId) =>
        DataManager.GetContainer<SkillsConfig>().GetData(skillId) is { } skill && SkillCommonConfig.GetIcon(skill) is { Length: > 0 } icon
            ? ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_SKILL_ICON + SkillCommonConfig.GetAtlasType(skill), icon) : null;

    /// <summary>The icon that a hero's buff has.</summary>
    public static Sprite? LoadBuffIcon(int buffId, int skillId)
    {
        var buff = DataManager.GetContainer<BuffsConfig>().GetData(buffId, skillId);
        return LoadMechanismIcon(string.IsNullOrEmpty(buff?.equipIcon) ? buff?.icon : buff.equipIcon);
    }

    /// <summary>The icons that a hero's buffs have now, each as the buff's id, its skill and their count.</summary>
    public static int[][] GetBuffIcons(int entityId) =>
    [
        .. BattleMain.Instance.BattleScene?.GetUnit<BattleHero>(entityId)?.BuffController.GetAllBuffs().Where(buff => buff is { IsActive: true, HasIcon: true })
            .Select(buff => new[] { buff.configId, buff.skillId, BuffControl.IsEquipBuff(buff.buffType) ? buff.overlayNum + 1 : 1 }) ?? [],
    ];

    public static Sprite? LoadMechanismIcon(string? icon) =>
        string.IsNullOrEmpty(icon) ? null : ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_BUFF_ICON, icon);

    public static Sprite? LoadMonsterIcon(int monsterId) =>
        DataManager.GetContainer<MonstersConfig>().GetData(monsterId)?.monsterIcon is { Length: > 0 } icon
            ? ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_MONSTER_ICON, icon) : null;

    /// <summary>The language key of something that is picked up.</summary>
    public static string? GetDropNameKey(DROP_TYPE type, int id) => type switch
    {
        DROP_TYPE.OBJECT_TYPE_COIN => DataManager.GetContainer<CurrencysConfig>().GetData(id)?.itemName,
        DROP_TYPE.OBJECT_TYPE_EQUIP => DataManager.GetContainer<EquipsConfig>().GetData(id)?.name,
        DROP_TYPE.OBJECT_TYPE_BADGE => DataManager.GetContainer<BadgesConfig>().GetData(id)?.name,
        DROP_TYPE.OBJECT_TYPE_FASHION => DataManager.GetContainer<FashionsConfig>().GetData(id) is { } row ? BattleHelper.GetFashionNameBySex(row) : null,
        _ => DataManager.GetContainer<ItemsConfig>().GetData(id)?.itemName,
    };

    /// <summary>The values of a level's rank conditions, in their order.</summary>
    public static int[] GetRankGoals(int levelId) =>
        [.. (DataManager.GetContainer<LevelsConfig>().GetData(levelId)?.rankConditions ?? []).Select(condition => condition.value)];

    /// <summary>The language key of a buff.</summary>
    public static string? GetBuffNameKey(int buffId) => DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0)?.name;

    /// <summary>The language key of a skill.</summary>
    public static string? GetSkillNameKey(int skillId) => DataManager.GetContainer<SkillsConfig>().GetData(skillId)?.name;

    /// <summary>The greed that a depth of the endless battle adds; 0 below the last.</summary>
    public static int GetGreedForDepth(int depth) => DataManager.GetContainer<GreedCountConfigsConfig>().GetData(depth)?.fixedGreed ?? 0;

    /// <summary>The grade of the chest for so much greed.</summary>
    public static int GetGreedGrade(int greed) => DataManager.GetContainer<GreedWindingsConfig>().GetData(greed)?.id ?? 0;

    /// <summary>The most greed that belongs to a grade; 0 for an unknown one.</summary>
    public static int GetMaxGreed(int grade) => DataManager.GetContainer<GreedWindingsConfig>().GetDataById(grade)?.maxGreed ?? 0;

    /// <summary>What the server has put into the chest of a grade, each thing as its type, id and count.</summary>
    public static int[][] GetGreedRewards(int grade) =>
    [
        .. (ClientPlayer.BattleLevelInfo?.WantMoreDropInfo ?? []).Where(reward => reward.Id == grade)
            .SelectMany(reward => reward.Drops).Select(drop => new[] { drop.Type, drop.Id, drop.Count }),
    ];

    /// <summary>Whether players fight each other in the battle.</summary>
    public static bool IsPvp() => ClientPlayer.IsPvp;

    /// <summary>The time that the battle, or each of its rounds, may take, in ms.</summary>
    public static int GetTimeLimit() => BattleMain.Instance.LevelData?.LevelLimitTime ?? 0;

    /// <summary>The ms that the steps of the battle have taken. Unlike its own time they run on in a dialogue.</summary>
    public static int GetStepTime() => (int)BattleHelper.GetCurFrame() * FrameSyncMgr.LogicFrameMs;

    /// <summary>The ms until the battle's time is over; nil when it has no limit.</summary>
    public static int? GetRemainingTime() => BattleMain.Instance.Battle?.GetRemainingMs();

    /// <summary>The role of this client's player, also while its hero is not on the field.</summary>
    public static ulong GetLocalRoleId() =>
        ClientPlayer.BattleLevelInfo?.PlayerList.FirstOrDefault(player => player.EntityBaseInfo?.Uid == ClientPlayer.PlayerId)?.RoleBaseInfo?.RoleId ?? 0;

    /// <summary>The name of a player of the battle that is being loaded.</summary>
    public static string? GetPlayerName(ulong roleId) =>
        ClientPlayer.BattleLevelInfo?.PlayerList.FirstOrDefault(player => player.RoleBaseInfo?.RoleId == roleId)?.RoleBaseInfo.Name;

    /// <summary>The role that stands at a passage and waits for the others; nil for nobody.</summary>
    public static ulong? FindRoleWaitingAtPortal()
    {
        if (BattleMain.Instance.BattleLevel is not { IsSceneTransfer: false } level)
            return null;
        return level.GetCurScene()?.GetAllHeros().Find(static hero => hero.BattleDoor != null)?.GetRoleId();
    }

    internal static BattleSetup ReadSetup(string name, string? hero) => BattleSetup.Read(name, ReadText, hero);

    /// <summary>The files of one folder of the package, which ends in a slash: sorted, and without their endings.</summary>
    internal static string[] GetFileNames(string folder)
    {
        string unpacked = $"{Application.DataPath}/{folder}";
        if (!File.Exists(Application.DataPath))
            return GetSortedNames(Directory.Exists(unpacked) ? Directory.EnumerateFiles(unpacked) : []);
        using var package = new ArchiveSource(Application.DataPath);
        return GetSortedNames(package.Names.Where(name => name == folder + Path.GetFileName(name)));

        static string[] GetSortedNames(IEnumerable<string> files) =>
            [.. files.Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)];
    }

    internal static string? ReadText(string path) => (Load(path, typeof(TextAsset)) as TextAsset)?.Text;
}
