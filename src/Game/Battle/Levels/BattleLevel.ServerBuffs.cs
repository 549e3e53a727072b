namespace Frameward.Game.Battle.Levels;

// What the server has granted to each group of units; those who come later get it too.
public partial class BattleLevel
{
    public List<int>? GetServerBuffs(ServerBuffAttachType group) => group switch
    {
        ServerBuffAttachType.AllHero => ServerHeroBuffList,
        ServerBuffAttachType.Boss => ServerBossBuffList,
        ServerBuffAttachType.EliteMonster => ServerEliteMonsterBuffList,
        ServerBuffAttachType.AllMonster => ServerAllMonsterBuffList,
        _ => null,
    };

    public List<(long uid, int buffId, int count)>? GetUniServerBuffs(ServerBuffAttachType group) => group switch
    {
        ServerBuffAttachType.AllHero => UniServerHeroBuffList,
        ServerBuffAttachType.Boss => UniServerBossBuffList,
        ServerBuffAttachType.EliteMonster => UniServerEliteMonsterBuffList,
        ServerBuffAttachType.AllMonster => UniServerAllMonsterBuffList,
        _ => null,
    };

    public void AddLevelBuff(int type, int buffId) => GetServerBuffs((ServerBuffAttachType)type)?.Add(buffId);

    /// <summary>A unique id that is listed already stays as it is.</summary>
    public void AddServelUniBuff(int type, long uniId, int buffId, int count)
    {
        if (GetUniServerBuffs((ServerBuffAttachType)type) is { } granted && !granted.Exists(grant => grant.uid == uniId))
            granted.Add((uniId, buffId, count));
    }
}
