using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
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

/// <summary>Gives UI scripts access to resources, the configuration tables and the current battle.</summary>
/// <remarks>Load the tables first, with <see cref="LoadTables"/> or by entering a battle.</remarks>
public static class GameApi
{
    public static Asset? Load(string path, Type type) => ResourcesManager.Instance.LoadReferencedAsset(path, type);

    /// <summary>Prevents missing files from being downloaded on demand, which would freeze the game until the server responds.</summary>
    public static void DisableOnDemandDownloads() => ResourcesManager.Instance.SetResServerUrl(null);

    /// <summary>
    /// Loads the configuration tables. The callback is invoked even if loading fails. In that case, the error is reported when a battle is entered.
    /// </summary>
    public static void LoadTables(Action callback)
    {
        DataManager.Instance.SetLoadProgressSection(0, BattleEntrance.ConfigLoadingPercent);
        DataManager.Instance.InitConfig(callback, callback);
    }

    /// <summary>Returns the checksum of the loaded tables, or an empty string if no tables are loaded.</summary>
    public static string GetConfigVersion() => DataManager.Instance.ConfigChecksum;

    /// <summary>Returns the level id of a battle setup, or 0 if the setup does not exist.</summary>
    public static int GetSetupLevelId(string setup) => BattleSetup.ReadLevelId(setup, ReadText);

    public static Sprite? LoadSkillIcon(int skillId) =>
        DataManager.GetContainer<SkillsConfig>().GetData(skillId) is { } skill && SkillCommonConfig.GetIcon(skill) is { Length: > 0 } icon
            ? ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_SKILL_ICON + SkillCommonConfig.GetAtlasType(skill), icon) : null;

    /// <summary>Loads the icon of a buff for the hero's buff bar.</summary>
    public static Sprite? LoadBuffIcon(int buffId, int skillId)
    {
        var buff = DataManager.GetContainer<BuffsConfig>().GetData(buffId, skillId);
        return LoadBuffIconByName(string.IsNullOrEmpty(buff?.equipIcon) ? buff?.icon : buff.equipIcon);
    }

    /// <summary>Returns a hero's visible buffs. Each entry contains the buff id, the skill id and the stack count.</summary>
    public static int[][] GetVisibleBuffs(int entityId) =>
    [
        .. BattleMain.Instance.BattleScene?.GetUnit<BattleHero>(entityId)?.BuffController.GetAllBuffs().Where(buff => buff is { IsActive: true, HasIcon: true })
            .Select(buff => new[] { buff.configId, buff.skillId, BuffControl.IsEquipBuff(buff.buffType) ? buff.overlayNum + 1 : 1 }) ?? [],
    ];

    /// <summary>Returns whether the hero has a buff with this id that ends soon, so that its icon should blink.</summary>
    public static bool IsBuffExpiring(int entityId, int buffId) =>
        BattleMain.Instance.BattleScene?.GetUnit<BattleHero>(entityId)?.BuffController.GetAllBuffs()
            .Exists(buff => buff.configId == buffId && buff is { IsActive: true, TimeLeft: <= BaseBuff.IconBlinkThresholdMs }) == true;

    public static Sprite? LoadBuffIconByName(string? icon) =>
        string.IsNullOrEmpty(icon) ? null : ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_BUFF_ICON, icon);

    public static Sprite? LoadMonsterIcon(int monsterId) =>
        DataManager.GetContainer<MonstersConfig>().GetData(monsterId)?.monsterIcon is { Length: > 0 } icon
            ? ResourcesManager.Instance.LoadAtlasIcon(ResourceDefine.ATLAS_MONSTER_ICON, icon) : null;

    /// <summary>Returns the localization key for the name of an item that can be dropped.</summary>
    public static string? GetDropNameKey(DROP_TYPE type, int id) => type switch
    {
        DROP_TYPE.OBJECT_TYPE_COIN => DataManager.GetContainer<CurrencysConfig>().GetData(id)?.itemName,
        DROP_TYPE.OBJECT_TYPE_EQUIP => DataManager.GetContainer<EquipsConfig>().GetData(id)?.name,
        DROP_TYPE.OBJECT_TYPE_BADGE => DataManager.GetContainer<BadgesConfig>().GetData(id)?.name,
        DROP_TYPE.OBJECT_TYPE_FASHION => DataManager.GetContainer<FashionsConfig>().GetData(id) is { } row ? BattleHelper.GetFashionNameBySex(row) : null,
        _ => DataManager.GetContainer<ItemsConfig>().GetData(id)?.itemName,
    };

    /// <summary>Returns the thresholds of the level's rank conditions. The unit of a threshold depends on its condition.</summary>
    public static int[] GetRankConditionThresholds(int levelId) =>
        [.. (DataManager.GetContainer<LevelsConfig>().GetData(levelId)?.rankConditions ?? []).Select(condition => condition.value)];

    public static string? GetBuffNameKey(int buffId) => DataManager.GetContainer<BuffsConfig>().GetData(buffId, 0)?.name;

    public static string? GetSkillNameKey(int skillId) => DataManager.GetContainer<SkillsConfig>().GetData(skillId)?.name;

    /// <summary>
    /// Returns the greed that players gain for clearing a stage of the endless battle, or 0 if the stage does not exist. Greed is the score that determines the
    /// reward chest.
    /// </summary>
    public static int GetGreedGainForDepth(int depth) => DataManager.GetContainer<GreedCountConfigsConfig>().GetData(depth)?.fixedGreed ?? 0;

    /// <summary>Returns whether the players have already chosen the given buff as a gift in the current endless battle.</summary>
    public static bool IsGiftChosen(int buffId) => BattleMain.Instance.Battle is EndlessBattle battle && battle.IsGiftChosen(buffId);

    /// <summary>Returns the grade of the reward chest that the player gets for the given greed value.</summary>
    public static int GetChestGradeForGreed(int greed) => DataManager.GetContainer<GreedWindingsConfig>().GetData(greed)?.id ?? 0;

    /// <summary>Returns the maximum greed value for a reward chest of the given grade, or 0 if the grade does not exist.</summary>
    public static int GetMaxGreedForChestGrade(int grade) => DataManager.GetContainer<GreedWindingsConfig>().GetDataById(grade)?.maxGreed ?? 0;

    /// <summary>Returns the type, id and count of each reward in a chest of the given grade.</summary>
    public static int[][] GetChestRewards(int grade) =>
    [
        .. (ClientPlayer.BattleLevelInfo?.WantMoreDropInfo ?? []).Where(reward => reward.Id == grade)
            .SelectMany(reward => reward.Drops).Select(drop => new[] { drop.Type, drop.Id, drop.Count }),
    ];

    /// <summary>Returns the type, id and count of each reward that the server has granted the local player for the battle.</summary>
    public static int[][] GetBattleRewards() =>
        [.. BattlePlayerManager.Instance.MainPlayerRewards.Select(reward => new[] { reward.Type, reward.Id, reward.Count })];

    public static bool IsPvp() => ClientPlayer.IsPvp;

    /// <summary>Returns the time limit of the battle in ms. In PvP, this is the time limit of one round.</summary>
    public static int GetTimeLimitMs() => BattleMain.Instance.LevelData?.LevelLimitTime ?? 0;

    /// <summary>Returns the simulated time since the start of the battle in ms, including the time spent in dialogues.</summary>
    public static int GetElapsedSimulationMs() => (int)BattleHelper.GetCurFrame() * FrameSyncMgr.LogicFrameMs;

    /// <summary>Returns the remaining battle time in ms, or null if the battle has no time limit.</summary>
    public static int? GetRemainingTimeMs() => BattleMain.Instance.Battle?.GetRemainingTimeMs();

    /// <summary>Returns whether heroes can cast skills. Returns false during countdowns, room changes, dialogues and pauses.</summary>
    public static bool IsFightRunning() => BattleMain.Instance.Battle?.IsFightRunning == true;

    public static bool IsPausedByServer() => BattleMain.Instance.Battle?.IsPausedByServer == true;

    /// <summary>Returns the role id of the local player, even if the player's hero is not in the scene.</summary>
    public static ulong GetLocalRoleId() =>
        ClientPlayer.BattleLevelInfo?.PlayerList.FirstOrDefault(player => player.EntityBaseInfo?.Uid == ClientPlayer.PlayerId)?.RoleBaseInfo?.RoleId ?? 0;

    /// <summary>Returns the name of a player in the current battle. It can contain tags, so call `Label.EscapeTags` before showing it in a label.</summary>
    public static string? GetPlayerName(ulong roleId) =>
        ClientPlayer.BattleLevelInfo?.PlayerList.FirstOrDefault(player => player.RoleBaseInfo?.RoleId == roleId)?.RoleBaseInfo.Name;

    /// <summary>
    /// Returns the role id of a player who is waiting at a portal for the other players, or null if there is none. Returns the local player if several players
    /// are waiting, for example at different portals.
    /// </summary>
    public static ulong? FindRoleIdOfPlayerAtPortal()
    {
        if (BattleMain.Instance.BattleLevel is not { IsSceneTransfer: false } level || level.GetCurScene() is not { } scene)
            return null;
        var heroes = scene.GetAllHeros();
        var waiting = scene.MainActor is { BattleDoor: not null } hero && hero.IsAlive() ? hero
            : heroes.Find(static hero => hero.IsAlive() && hero.BattleDoor != null);
        return waiting != null && heroes.Exists(hero => hero.IsAlive() && hero.BattleDoor != waiting.BattleDoor) ? waiting.GetRoleId() : null;
    }

    /// <summary>Returns whether living enemies remain in the room, but only in the scene layer that the local player cannot see.</summary>
    public static bool AreEnemiesOnlyInHiddenLayer() => BattleMain.Instance.BattleScene?.AreEnemiesOnlyInHiddenLayer() == true;

    internal static BattleSetup ReadSetup(string name, string? hero) => BattleSetup.Read(name, ReadText, hero);

    /// <summary>Returns the names of all files in a folder, sorted and without extensions. The folder must end with a slash.</summary>
    internal static string[] GetFileNamesWithoutExtension(string folder)
    {
        string unpacked = $"{Application.ContentPath}/{folder}";
        if (!File.Exists(Application.ContentPath))
            return GetSortedNames(Directory.Exists(unpacked) ? Directory.EnumerateFiles(unpacked) : []);
        using var package = new ArchiveSource(Application.ContentPath);
        return GetSortedNames(package.FilePaths.Where(name => name == folder + Path.GetFileName(name)));

        static string[] GetSortedNames(IEnumerable<string> files) =>
            [.. files.Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)];
    }

    internal static string? ReadText(string path) => (Load(path, typeof(TextAsset)) as TextAsset)?.Text;
}
