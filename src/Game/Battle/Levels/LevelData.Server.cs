using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// What the server wants of the level's monsters, and the buffs that it grants to groups of units.
public partial class LevelData
{
    // What the server adds to every monster's attributes, in thousandths
    public int MonsterAtkFactor => _levelInfo.MonsterAtkFactor;
    public int MonsterHpFactor => _levelInfo.MonsterHpFactor;
    public int MonsterDefFactor => _levelInfo.MonsterDefFactor;
    public int MonsterPhyDamageReduce => _levelInfo.MonsterPhyImmuneFactor;
    public int MonsterMagicDamageReduce => _levelInfo.MonsterMagicImmuneFactor;
    public int monsterHpCoefFactor => _levelInfo.MonsterHpCoefFactor;
    public int monsterGqFactor => _levelInfo.MonsterGqFactor;
    public int MonsterZmFactor => _levelInfo.MonsterZmFactor;
    public int MonsterTenacityFactor => _levelInfo.MonsterTenacityFactor;

    public bool ServerNeedUpBossHp => _levelInfo.NeedUploadStat;

    /// <summary>The boss only seems to lose HP: the guild's real one is kept by the server.</summary>
    public bool IsFakeGuildBoss => GuildFakeHpStart > Global.guildAttackCityHPline;

    // The thousandths of its HP that such a boss seems to have at the start, and at the time limit
    public int GuildFakeHpStart => _levelInfo.StartHp;
    public int GuildFakeHpEnd => IsFakeGuildBoss ? Math.Max(_levelInfo.EndHp, Global.guildAttackCityHPline) : _levelInfo.EndHp;

    // An id stands here as often as the buff is given. The running level adds to these lists.
    public List<int> ServerHeroBuffList { get; } = [];
    public List<int> ServerBossBuffList { get; } = [];
    public List<int> ServerElitMonsterBuffList { get; } = [];
    public List<int> ServerAllMonsterBuffList { get; } = [];

    // Buffs with an id of their own come only during the battle.
    public List<(long uid, int buffId, int count)> UniServerHeroBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerBossBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerEliteMonsterBuffList { get; } = [];
    public List<(long uid, int buffId, int count)> UniServerAllMonsterBuffList { get; } = [];

    private void AddServerBuff(BattleBuffInfo buff)
    {
        var group = (ServerBuffAttachType)buff.AttachType switch
        {
            ServerBuffAttachType.AllHero => ServerHeroBuffList,
            ServerBuffAttachType.Boss => ServerBossBuffList,
            ServerBuffAttachType.EliteMonster => ServerElitMonsterBuffList,
            ServerBuffAttachType.AllMonster => ServerAllMonsterBuffList,
            _ => null,
        };
        group?.AddRange(Enumerable.Repeat(buff.BuffId, Math.Max(buff.Count, 0)));
    }
}
