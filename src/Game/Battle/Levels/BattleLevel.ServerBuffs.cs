namespace Frameward.Game.Battle.Levels;

// Manages the buffs that the server grants to groups of units, such as all heroes or all bosses. Units that are created later also receive them.
public partial class BattleLevel
{
    public List<int> ServerHeroBuffList { get; private set; } = [];
    /// <summary>Buffs for bosses. If this list is not empty, bosses that are created later receive no other server buffs.</summary>
    public List<int> ServerBossBuffList { get; private set; } = [];
    public List<int> ServerEliteMonsterBuffList { get; private set; } = [];
    /// <summary>Buffs for all monsters that are enemies of the first player.</summary>
    public List<int> ServerAllMonsterBuffList { get; private set; } = [];

    // Buffs that the server grants to all units of a group, such as all heroes. "uid" is the unique id of the granted buff, "buffId" is the id of its config,
    // and "count" is its number of stacks.
    public List<(long uid, int buffId, int count)> UniServerHeroBuffList { get; private set; } = [];
    public List<(long uid, int buffId, int count)> UniServerBossBuffList { get; private set; } = [];
    public List<(long uid, int buffId, int count)> UniServerEliteMonsterBuffList { get; private set; } = [];
    public List<(long uid, int buffId, int count)> UniServerAllMonsterBuffList { get; private set; } = [];

    public List<int>? GetServerBuffIds(ServerBuffAttachType group) => group switch
    {
        ServerBuffAttachType.AllHero => ServerHeroBuffList,
        ServerBuffAttachType.Boss => ServerBossBuffList,
        ServerBuffAttachType.EliteMonster => ServerEliteMonsterBuffList,
        ServerBuffAttachType.AllMonster => ServerAllMonsterBuffList,
        _ => null,
    };

    public List<(long uid, int buffId, int count)>? GetServerBuffsWithUniqueIds(ServerBuffAttachType group) => group switch
    {
        ServerBuffAttachType.AllHero => UniServerHeroBuffList,
        ServerBuffAttachType.Boss => UniServerBossBuffList,
        ServerBuffAttachType.EliteMonster => UniServerEliteMonsterBuffList,
        ServerBuffAttachType.AllMonster => UniServerAllMonsterBuffList,
        _ => null,
    };

    /// <summary>Records a buff for units that are created or revived later, without adding it to existing units.</summary>
    public void AddLevelBuff(int type, int buffId) => GetServerBuffIds((ServerBuffAttachType)type)?.Add(buffId);

    /// <summary>
    /// Records a buff for units that are created or revived later, without adding it to existing units. Does nothing if a buff with the same unique id has
    /// already been added.
    /// </summary>
    public void AddServelUniBuff(int type, long uniId, int buffId, int count)
    {
        if (GetServerBuffsWithUniqueIds((ServerBuffAttachType)type) is { } granted && !granted.Exists(grant => grant.uid == uniId))
            granted.Add((uniId, buffId, count));
    }

    private void InitServerBuffLists(LevelData level)
    {
        ServerHeroBuffList = level.ServerHeroBuffList;
        ServerBossBuffList = level.ServerBossBuffList;
        ServerEliteMonsterBuffList = level.ServerElitMonsterBuffList;
        ServerAllMonsterBuffList = level.ServerAllMonsterBuffList;
        UniServerHeroBuffList = level.UniServerHeroBuffList;
        UniServerBossBuffList = level.UniServerBossBuffList;
        UniServerEliteMonsterBuffList = level.UniServerEliteMonsterBuffList;
        UniServerAllMonsterBuffList = level.UniServerAllMonsterBuffList;
    }
}
