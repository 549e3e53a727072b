using System.Globalization;
using System.Text;
using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;

namespace Frameward.Game.Battle.Flow;

// Read-only queries about the battle and its players, used by scripts and the simulation.
public partial class BattleManager
{
    private const int InspireItemSubType = 2, RssItemType = 13;

    /// <summary>The number of strength or intellect points needed to increase attack by 100%.</summary>
    private const int StatPointsToDoubleAttack = 250;

    private static BattleStatistics? CurrentStatistics => BattleMain.Instance.Statistics;

    public bool IsDragonConferenceLevel() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.DragonConference);
    public bool IsCindralLevel() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.Cindral);
    public bool IsTavrenPVPLevel() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.TavrenPvp);
    public bool Is3v3Level() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.Qualifying3V3);
    public bool IsSelfTrain() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.SelfTrain);
    public bool IsTowerClimbingLevel() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.TowerClimbing);
    public bool IsKingTowerClimbingLevel() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.KingTowerClimbing);
    public bool IsEndlessLevel() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.INSTANCE_76);
    /// <summary>Returns whether this is a guild boss battle in which the boss's HP bar shows a simulated value instead of its real HP.</summary>
    public bool IsFakeGuildBossBattle() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.GuildDayFB) && BattleMain.Instance.LevelData is { IsFakeGuildBoss: true };

    public BATTLE_TYPE GetBattleType() => ClientPlayer.BattleType;
    public int GetLevelConfigId() => ClientPlayer.LevelConfigId;
    public string GetLevelUid() => ClientPlayer.LevelUid.ToString(CultureInfo.InvariantCulture);
    /// <summary>Returns LevelTime from the server's level data. Not used by the battle itself.</summary>
    public long GetSpeedRaceTime() => ClientPlayer.SpeedRaceTime;
    /// <summary>Returns MaxDamage from the server's level data. Not used by the battle itself.</summary>
    public long GetSpeedRaceMaxDamage() => ClientPlayer.MaxDamage;
    /// <summary>Returns whether the battle started with more than one player. Computer-controlled players also count.</summary>
    public bool IsMultiPlayer() => PlayerManager.IsMultiPlayer();

    /// <summary>Returns whether this client can pause the battle.</summary>
    public bool CanLocalPause() => ClientPlayer.GameSyncMode == FRAMESYNC_MODE.LocalFrameSync;

    /// <summary>Always returns true.</summary>
    public bool IsNotVerifyServerMode() => true;

    public bool IsBattleTimeOver() => Battle?.IsBattleTimeOver ?? false;

    /// <summary>Returns the battle time in ms. It does not advance during a dialogue.</summary>
    public int GetBattleTime() => BTimerManager.Instance.BTime;

    /// <summary>Returns the time in ms since the battle started, or since the current round started in modes with rounds.</summary>
    public int GetBattlePastTime() => Battle?.GetBattlePastTime() ?? 0;

    /// <summary>Returns a latency estimate in ms, for display only. Returns a random value if the battle is not online.</summary>
    public int GetBattleDisplayDelay() => FrameSyncMgr.Instance.GetDisplayDelay();

    /// <summary>Returns how many monster spawn points in the current room have finished their waves.</summary>
    public int GetPassPhase() => CurScene?.PassPhase ?? 0;

    /// <summary>Returns how many more revive coins the team can use in this level.</summary>
    public int GetLevelRebornLeftCount() => BattleMain.Instance.LevelData?.GetLevelRebornNumLeft() ?? 0;

    /// <summary>Returns whether the victory slow motion is still playing.</summary>
    public bool IsBattlePlayBubblettime() => BattleMain.Instance.LevelData?.IsPlayedBubbletTime ?? false;
    internal int GetVerifyEndFrameId() => 0;

    /// <summary>Returns the multiplier that this week's league rules apply to the given category of attributes.</summary>
    public FFactor GetRankWeekAttrDis(LeagueWeekAttrDisType type) => BattleMain.Instance.LevelData?.GetRankAttrDisValue(type) ?? FFactor.one;

    /// <summary>Returns whether this week's league rules contain a rule of the given type. For example, a NoRune rule disables all runes.</summary>
    public bool HasRankWeekAttrDis(LeagueWeekAttrDisType type) => BattleMain.Instance.LevelData?.HasRankAttrDis(type) ?? false;

    /// <summary>
    /// Returns whether <see cref="LeagueWeekAttrDisType.HeartSource"/> bonuses to the given attribute are exempt from the attribute scaling in the weekly
    /// league.
    /// </summary>
    public bool IsContainsAttributes(int mainType, int subType)
    {
        foreach (var exemptAttr in GlobalConfig.commFoundation3s ?? [])
            if (exemptAttr.minType == mainType && exemptAttr.subType == subType)
                return true;
        return false;
    }

    public BattleStatistics? GetStatisticsData() => CurrentStatistics;

    /// <summary>Returns how many times the local player was hit in this battle.</summary>
    public long GetSelfBeHurtCount() => MainActor is { } hero ? CurrentStatistics?.GetBeHitCount(hero.GetUid()) ?? 0 : 0;

    /// <summary>Returns how many times the local player was revived with a revive coin in this battle. Revivals by scripts are not counted.</summary>
    public long GetSelfRebornCount() => MainActor is { } hero ? CurrentStatistics?.GetRebornCount(hero.GetUid()) ?? 0 : 0;

    /// <summary>Returns how many times players were revived with a revive coin in this battle. Revivals by scripts are not counted.</summary>
    public int GetTeamRebornNum() => CurrentStatistics?.GetTeamRebornNum() ?? 0;

    /// <summary>Returns the total number of deaths of all players in this battle, including players who have left.</summary>
    public int GetAllDeadCount() => CurrentStatistics?.GetTotalDeadCount() ?? 0;

    /// <summary>Returns the total time penalty for the players' deaths, in ms. It is subtracted from the remaining time of the level.</summary>
    internal int GetDeathPenaltyMs() => IsCurrentLevelOfType(BATTLE_LEVEL_TYPE.INSTANCE_88) ? GlobalConfig.anniversaryTime001 * GetAllDeadCount() : 0;

    /// <summary>Returns the local player's seat number, or -1 if there is no local player.</summary>
    public int GetSelfSeat() => PlayerManager.GetMainPlayerSeat();

    public int GetMainActorJobId() => MainPlayer?.Data?.jobConfig?.id ?? 0;
    public int GetMainActorLevel() => MainPlayer?.Data?.RoleLevel ?? 0;

    /// <summary>Returns the special portrait icon that a player gets from a cosmetic set, or an empty string if there is none.</summary>
    public string GetBattleFashionHead(ulong roleId) => PlayerManager.GetPlayerByRoleId(roleId)?.Data?.BattleFashionHeadIcon ?? "";

    /// <summary>Returns whether the current state of the local player's hero is one of the given <see cref="ACTION_STATE"/> values.</summary>
    public bool IsMainActorInState(int[]? states) => MainActor is { } hero && states.AsSpan().Contains((int)hero.GetCurActionStateId());

    /// <summary>Always returns an empty string.</summary>
    public string GetHeroAttr() => "";

    /// <summary>Returns whether the local player's hero uses healing items automatically.</summary>
    public bool CanAutoUseHpItem() => MainActor?.PlayerData?.IsAutoUseHp ?? false;

    /// <summary>Returns the HP percentage below which the local player's hero uses healing items automatically.</summary>
    public int GetAutoUsePercent() => MainActor?.PlayerData?.CostItemPercent ?? 0;

    /// <summary>Returns whether the local player's hero revives automatically during auto-battle.</summary>
    public bool GetAIAutoRebirth() => MainActor?.PlayerData?.IsAutoUseReborn ?? false;

    /// <summary>Returns how many revive coins the local player has.</summary>
    public int GetRebirthCoinNum() => MainActor?.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)?.Count ?? 0;

    /// <summary>Returns how many of the given item the local player can still spend on skills. Counts only the first stack.</summary>
    public int GetCostItemNum(int configId) => MainPlayer?.Hero?.SkillCostItems.FirstOrDefault(item => item.ConfigId == configId).Count ?? 0;

    /// <summary>Returns the id of the local player's incense item, or 0 if there is none. Incense boosts the hero's attributes for the whole battle.</summary>
    public int GetInspireItem() => FindInspireItemId(static item => item.itemOpSubType == InspireItemSubType, logsMissingItem: true);
    /// <summary>Returns the id of the local player's Rss item, or 0 if there is none. An Rss item boosts the hero's attributes for the whole battle.</summary>
    public int GetRssItem() => FindInspireItemId(static item => item.itemOpType == RssItemType, logsMissingItem: false);

    /// <summary>Returns the remaining time of a buff in ms. If the actor is null, the local player's hero is used.</summary>
    public int GetBuffSurplusTime(int buffConfigId, BattleActor? actor) =>
        (actor ?? MainPlayer?.Hero)?.BuffController.GetBuffWithId(buffConfigId)?.TimeLeft ?? 0;

    /// <summary>Returns the UI data of all heroes in the scene, starting with the local player's hero.</summary>
    public List<BattlePlayerUiInfo> GetBattleViewPlayersInfo()
    {
        var infos = (CurScene?.GetAllHeros() ?? []).Select(CreatePlayerUiInfo).OfType<BattlePlayerUiInfo>().ToList();
        if (infos.Find(info => info.roleId == MainPlayer?.Data?.RoleId) is { } own)
        {
            infos.Remove(own);
            infos.Insert(0, own);
        }
        return infos;
    }

    /// <summary>Formats attributes of the local player's hero, each followed by a comma.</summary>
    /// <param name="strAttr">The attributes in the form "main type,sub type,format", separated by "|". The format is 0 for an integer or 1 for a
    /// percentage.</param>
    public string GetMainActorAttr(string? strAttr)
    {
        if (string.IsNullOrEmpty(strAttr) || MainActor is not { } hero)
            return "0";
        var text = new StringBuilder();
        foreach (string attrText in strAttr.Split('|'))
        {
            if (attrText.Split(',') is not [var first, var second, var third, ..]
                || !int.TryParse(first, out int main) || !int.TryParse(second, out int sub) || !int.TryParse(third, out int format))
                continue;
            var value = GetDisplayedAttrValue(hero.Attr, main, sub);
            if (format == 0)
                text.Append(CultureInfo.InvariantCulture, $"{value.integer},");
            else if (format == 1)
                text.Append(CultureInfo.InvariantCulture, $"{value.single:0.0%},");
        }
        return text.ToString();
    }

    private static bool IsCurrentLevelOfType(BATTLE_LEVEL_TYPE type) => Battle?.GetLevelType() == type;

    /// <summary>Returns the displayed value of an attribute. Attack values include armour penetration and the bonus from strength or intellect.</summary>
    private static FFactor GetDisplayedAttrValue(BattleAttribute attr, int main, int sub)
    {
        var value = attr.GetValue(main, sub);
        if (main != (int)BATTLE_ATTR_TYPE.HighAttr || (BATTLE_HIGH_ATTR)sub is not (BATTLE_HIGH_ATTR.PhyAtk or BATTLE_HIGH_ATTR.MagicAtk))
            return value;
        var (source, armourPiercing) = sub == (int)BATTLE_HIGH_ATTR.PhyAtk
            ? (BATTLE_BASE_ATTR.BaseStr, BATTLE_HIGH_ATTR.CrackPhysicalAttack)
            : (BATTLE_BASE_ATTR.BaseIntel, BATTLE_HIGH_ATTR.CrackMagicAttack);
        var bonus = attr.GetValue(BATTLE_ATTR_TYPE.BaseAttr, (int)source) / StatPointsToDoubleAttack;
        return value * (bonus + 1) + attr.GetValue(main, (int)armourPiercing);
    }

    internal static BattlePlayerUiInfo? CreatePlayerUiInfo(BattleHero? hero) => hero?.PlayerData is not { } data ? null : new BattlePlayerUiInfo
    {
        roleId = data.RoleId,
        level = data.RoleLevel,
        jobId = data.jobConfig?.id ?? 0,
        maxHp = hero.Attr.GetMaxHp(),
        curHp = hero.Attr.HP,
        shiled = hero.ShieldController.AllShieldHP,
        name = data.RoleName,
        entityId = hero.EntityIndex,
        seat = data.Seat,
        headIcon = data.IsBattleFashion ? data.BattleFashionHeadIcon ?? "" : "",
    };

    /// <summary>Returns the id of the local player's first matching item, or 0 if there is none.</summary>
    private static int FindInspireItemId(Func<ItemConfig, bool> isMatch, bool logsMissingItem)
    {
        foreach (int id in MainPlayer?.Data?.InspireItems ?? [])
        {
            if (DataManager.GetContainer<ItemsConfig>().GetData(id) is not { } item)
            {
                if (logsMissingItem)
                    GameLog.LogErrorFormat("No Inspire Item, Id: {0}", id);
                return 0;
            }
            if (isMatch(item))
                return id;
        }
        return 0;
    }
}
