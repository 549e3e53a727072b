using Netprotocol;

namespace Frameward.Game.Battle.Levels;

// Provides the attribute bonuses for monsters and the buffs for groups of units. Both are sent by the server.
public partial class LevelData
{
    // Attribute bonuses for all monsters, in thousandths. 0 means no bonus.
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

    /// <summary>Whether the HP bar of the guild boss shows a simulated value. The real HP is stored on the server.</summary>
    public bool IsFakeGuildBoss => GuildFakeHpStart > Global.guildAttackCityHPline;

    // The simulated HP of the guild boss at the start and at the end of the time limit, in thousandths of its max HP.
    // In INSTANCE_78 levels, GuildFakeHpStart is the real initial HP of the boss, in ten-thousandths of its max HP.
    public int GuildFakeHpStart => _levelInfo.StartHp;
    public int GuildFakeHpEnd => IsFakeGuildBoss ? Math.Max(_levelInfo.EndHp, Global.guildAttackCityHPline) : _levelInfo.EndHp;

    // Buff ids by target group, with one entry for each stack. Buffs that are added during the battle are also stored here.
    public List<int> ServerHeroBuffList { get; } = [];
    public List<int> ServerBossBuffList { get; } = [];
    public List<int> ServerElitMonsterBuffList { get; } = [];
    public List<int> ServerAllMonsterBuffList { get; } = [];

    // Buffs that the server grants during the battle. The unique id prevents the same grant from being added twice.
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
