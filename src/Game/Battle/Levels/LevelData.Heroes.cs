using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// What the level grants and denies its heroes.
public partial class LevelData
{
    private readonly List<(LeagueWeekAttrDisType Type, FFactor Share)> LeagueWeekAttrDisList = [];

    public int LevelRebirthCount { get; private set; }

    // The buff that a guild's activity gives every hero, and how many times
    public int GuildFbBuffId { get; private set; }
    public int GuildFbBuffNum { get; private set; }

    public void AddRebirthCount() => LevelRebirthCount++;
    public int GetLevelMaxRebornNum() => BattleMain.Instance.GetLevelConfig()?.maxReborn ?? 0;
    public int GetLevelRebornNumLeft() => GetLevelMaxRebornNum() - LevelRebirthCount;
    public bool CanRebirth() => GetLevelRebornNumLeft() > 0;

    /// <summary>The share of a kind of attributes that counts in this week of the league; all of it unless the week names the kind.</summary>
    public FFactor GetRankAttrDisValue(LeagueWeekAttrDisType type) => FindWeekRule(type) ?? FFactor.one;

    public bool HasRankAttrDis(LeagueWeekAttrDisType type) => FindWeekRule(type) != null;

    private FFactor? FindWeekRule(LeagueWeekAttrDisType type)
    {
        foreach (var rule in LeagueWeekAttrDisList)
            if (rule.Type == type)
                return rule.Share;
        return null;
    }

    private void ReadHeroRules(BattleLevelInfo level)
    {
        (GuildFbBuffId, GuildFbBuffNum) = (level.GuildActBufferId, level.GuildActBuffLv);
        ClientPlayer.IsLiZhan = level.IsLizhan;
        int week = BattleMain.Instance.GetLevelType() switch
        {
            BATTLE_LEVEL_TYPE.RankMatch => level.RankWeekAttrList,
            BATTLE_LEVEL_TYPE.Qualifying3V3 => level.RankWeekAttr3V3,
            var type when DataManager.GetContainer<BattleGlobalsConfig>().Global.OpenWeekAttrLevels.AsSpan().Contains((int)type) => level.LevelWeekAttr,
            _ => 0,
        };
        if (week != 0)
            InitWeekAttr(week);
    }

    private void InitWeekAttr(int attrId)
    {
        if (DataManager.GetContainer<RankSystemsConfig>().GetData(attrId) is not { types: { } types, pers: { } shares })
            return;
        foreach (var (type, share) in types.Zip(shares))
            LeagueWeekAttrDisList.Add(((LeagueWeekAttrDisType)type, new FFactor(share, 1000)));
    }
}
