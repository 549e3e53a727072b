using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// The level's rules for heroes: revives, items and attribute bonuses.
public partial class LevelData
{
    /// <summary>This week's multipliers for attribute bonuses, by source of the bonus (such as pets or outfits).</summary>
    private readonly List<(LeagueWeekAttrDisType Type, FFactor Share)> LeagueWeekAttrDisList = [];

    /// <summary>The total number of revive coins used by all players in this level.</summary>
    public int LevelRebirthCount { get; private set; }

    /// <summary>The id of the buff that every hero gets from a guild activity.</summary>
    public int GuildFbBuffId => _levelInfo.GuildActBufferId;

    /// <summary>The stack count of the guild activity buff.</summary>
    public int GuildFbBuffNum => _levelInfo.GuildActBuffLv;

    /// <summary>Bonuses that a player's mystery key gives to all heroes and monsters. Null if no mystery key is used.</summary>
    public List<ItemSecretAttr>? MysteryRandList { get; private set; }

    /// <summary>Unused. Whether the configuration forbids healing items in this type of level.</summary>
    public bool CantUseMedicineInBattle { get; } = BattleHelper.CantUseMedicineInBattle();
    /// <summary>Unused. Whether the configuration forbids revive coins in this type of level.</summary>
    public bool CantUseRebornCoinInBattle { get; } = BattleHelper.CantUseRebornCoinInBattle();

    public void AddRebirthCount() => LevelRebirthCount++;
    /// <summary>Returns the maximum number of revive coins that the team can use in this level. Revivals by scripts ignore this limit.</summary>
    public int GetLevelMaxRebornNum() => BattleMain.Instance.GetLevelConfig()?.maxReborn ?? 0;
    public int GetLevelRebornNumLeft() => GetLevelMaxRebornNum() - LevelRebirthCount;
    public bool CanRebirth() => GetLevelRebornNumLeft() > 0;

    /// <summary>
    /// Returns this week's multiplier for all attribute bonuses from one source, such as pets or fashion. Returns 1 if no rule affects the source.
    /// </summary>
    public FFactor GetRankAttrDisValue(LeagueWeekAttrDisType type) => FindWeeklyAttrMultiplier(type) ?? FFactor.one;

    /// <summary>Returns whether a rule of the given type is active this week, for example NoRune, which disables all runes.</summary>
    public bool HasRankAttrDis(LeagueWeekAttrDisType type) => FindWeeklyAttrMultiplier(type) != null;

    private FFactor? FindWeeklyAttrMultiplier(LeagueWeekAttrDisType type)
    {
        foreach (var rule in LeagueWeekAttrDisList)
            if (rule.Type == type)
                return rule.Share;
        return null;
    }

    private void InitAttributeModifiers(BattleInfo battleInfo)
    {
        var levelType = BattleMain.Instance.GetLevelType();
        if (levelType is BATTLE_LEVEL_TYPE.Sumeru or BATTLE_LEVEL_TYPE.INSTANCE_88 or BATTLE_LEVEL_TYPE.INSTANCE_89)
        {
            InitMysteryKeyAttributes(battleInfo, levelType);
            return;
        }
        int weekAttrId = levelType switch
        {
            BATTLE_LEVEL_TYPE.RankMatch => _levelInfo.RankWeekAttrList,
            BATTLE_LEVEL_TYPE.Qualifying3V3 => _levelInfo.RankWeekAttr3V3,
            _ => Global.OpenWeekAttrLevels.AsSpan().Contains((int)levelType) ? _levelInfo.LevelWeekAttr : 0,
        };
        if (weekAttrId != 0)
            InitWeekAttr(weekAttrId);
    }

    /// <summary>Reads the attribute bonuses of the party's first mystery key. All other mystery keys are ignored.</summary>
    private void InitMysteryKeyAttributes(BattleInfo battleInfo, BATTLE_LEVEL_TYPE levelType)
    {
        var rows = DataManager.GetContainer<MysteryRandsConfig>();
        MysteryRandList = battleInfo.PlayerList
            .Select(player => player.RoleBaseInfo?.MysteryKey?.SecretRealm?.AttrList)
            .FirstOrDefault(attributes => attributes is { Count: > 0 })
            ?.Where(attribute => rows.GetData(attribute.ConfigId) is { } row && BattleHelper.IsMysteryEnable(row.effectives, levelType))
            .ToList();
    }

    private void InitWeekAttr(int attrId)
    {
        if (DataManager.GetContainer<RankSystemsConfig>().GetData(attrId) is not { types: { } types, pers: { } ratios })
            return;
        foreach (var (type, ratio) in types.Zip(ratios))
            LeagueWeekAttrDisList.Add(((LeagueWeekAttrDisType)type, new FFactor(ratio, 1000)));
    }
}
