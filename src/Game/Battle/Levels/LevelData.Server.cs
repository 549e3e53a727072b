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
    /// <summary>Added to the monsters' HpRateInt, which scales up their displayed HP and scales down the damage they take.</summary>
    public int monsterHpCoefFactor => _levelInfo.MonsterHpCoefFactor;
    /// <summary>The bonus to the monsters' defence rating (AtkDefInt), which counters the attacker's attack rating (AtkInt).</summary>
    public int monsterGqFactor => _levelInfo.MonsterGqFactor;
    /// <summary>The bonus to DamageDefRate, which reduces the damage that monsters take from hits.</summary>
    public int MonsterZmFactor => _levelInfo.MonsterZmFactor;
    /// <summary>The bonus to ResilienceInt, which reduces the damage that monsters take from critical hits.</summary>
    public int MonsterTenacityFactor => _levelInfo.MonsterTenacityFactor;

    public bool ServerNeedUpBossHp => _levelInfo.NeedUploadStat;

    /// <summary>Whether the guild boss's HP bar shows a simulated value that changes over time. The real HP is only known to the server.</summary>
    public bool IsFakeGuildBoss => GuildFakeHpStart > Global.guildAttackCityHPline;

    /// <summary>
    /// The guild boss's displayed HP at the start of the battle, in thousandths of its maximum HP. In INSTANCE_78 levels, this is instead the boss's real
    /// initial HP, in ten-thousandths.
    /// </summary>
    public int GuildFakeHpStart => _levelInfo.StartHp;

    /// <summary>The HP that the UI shows for the guild boss when the time limit expires, in thousandths of the boss's maximum HP.</summary>
    public int GuildFakeHpEnd => IsFakeGuildBoss ? Math.Max(_levelInfo.EndHp, Global.guildAttackCityHPline) : _levelInfo.EndHp;

    // The following lists contain the ids of the buffs that the server grants to each group of units. A buff with several stacks appears once per stack.
    public List<int> ServerHeroBuffList { get; } = [];
    /// <summary>If this list is not empty, a boss that spawns or revives receives no buffs from the other lists.</summary>
    public List<int> ServerBossBuffList { get; } = [];
    /// <summary>Buffs for elite monsters that are enemies of the first player.</summary>
    public List<int> ServerElitMonsterBuffList { get; } = [];
    /// <summary>Buffs for all monsters that are enemies of the first player.</summary>
    public List<int> ServerAllMonsterBuffList { get; } = [];

    // Buffs that the server adds during the battle. The unique id is used to ignore duplicates.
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
