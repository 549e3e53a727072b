using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;
using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>All that a battle knows of one player: who it is, and what its hero brings along.</summary>
/// <remarks>An "attr" in these lists is the id of an <see cref="EquipAttrConfig"/>, a "rand" that of an <see cref="EquipRandConfig"/>.</remarks>
public sealed partial class PlayerData : IDispose
{
    private const int FullHp = 10000;

    public ulong Uid;
    public ulong RoleId;
    public string? RoleName;
    public int RoleLevel;
    public int Seat;
    public UNIT_CAMP Camp;
    public bool IsOnline;
    public int GameServerId;
    public JobConfig? jobConfig;
    public Sex Sex;
    public string? modelRes;

    // Where the server lets the hero appear, and its heading there in degrees
    public Vec3 BornPosition;
    public float BornDirection;

    // No server tells these to a battle: they stay 0.
    public uint BattleSession;
    public int Diamond;
    public int VipLevel;
    public int RoleExp;
    public int CityId;

    public bool IsRobot;
    public int RobotUnitAttrId;
    public int RobotWeaponId;

    /// <summary>Items whose attributes inspire the hero.</summary>
    public List<int> InspireItems = [];

    public List<HeldItem> m_ItemList = [];
    public bool IsAutoUseHp;
    public bool IsAutoUseReborn;

    /// <summary>Per cent of max HP below which medicine is taken unasked.</summary>
    public int CostItemPercent;

    // Buffs that the hero gives itself whenever it comes to life
    public int ZhanLinBuff;
    public int[] HeroBuffs = [];

    /// <summary>The HP with which the hero begins in a tower, in ten-thousandths.</summary>
    public int TowerClimbingInitHpRate = FullHp;

    public int Title;
    public MilitaryRankConfig? MilitaryConfig;
    public List<GuildEnhancedPConfig> GuildPConfigList = [];
    public List<GuildEnhancedGConfig> GuildGConfigList = [];

    /// <summary>The soul partner whose attributes the hero takes in some levels.</summary>
    public BattlePartnerInfo? MainActorPartnerInfo;

    /// <summary>The soul partners that fight beside it there.</summary>
    public List<BattlePartnerInfo> ListSoulPartnerInfo = [];

    public int FightScore;
    public int MagicScore;
    public int SeasonRankScore;
    public int Score3v3;
    public int LizhanLevel;
    public int LizhanScore;
    public long LockMoney;

    public PlayerData()
    {
    }

    /// <summary>
    /// Resolves a server's record against the tables. This draws from the battle's random source: every client builds its players in one order.
    /// </summary>
    /// <exception cref="InvalidDataException">The player's job has no row.</exception>
    public PlayerData(BattlePlayerInfo fighter)
    {
        var role = fighter.RoleBaseInfo ?? new BattleRoleBaseInfo();
        ReadIdentity(fighter, role);
        ReadJob(fighter, role);
        ReadRanks(fighter, role);
        ReadSoulPartners(fighter);
        CollectPowerStones(role);
        ReadPets(fighter);
        ReadSkills(fighter);
        ReadEquipment(fighter, role);
        ReadFashions(fighter, role);
        ReadItems(fighter);
        CollectRunes(role);
        CollectAppearanceComponents(role);
        CollectHeartSource(fighter.HeartSourceBattleInfo);
        CollectGrowResonance();
        CollectPeakLevel(fighter.PeakLevel);
        CollectArtifact(fighter);
    }

    // What a player owns outside of battles is the scripted interface's affair.
    public int GetKeyNum() => 0;
    public int GetCoinNum() => 0;
    public int GetDiamond() => 0;
    public int GetTalentPoint() => 0;

    /// <summary>Gives back what came from pools. Who the player is stays readable: the report at a battle's end asks for it.</summary>
    public void Dispose()
    {
        foreach (var (_, skill) in SkillPageDic)
            skill.Dispose();
        SkillPageDic.Clear();
        foreach (var (_, field) in ListArtifactInspireAttr)
            ObjectPool<PropertyField>.Free(field);
        ListArtifactInspireAttr.Clear();
        jobConfig = null;
        MilitaryConfig = null;
        PetData = null;
        RuneList = null;
    }

    private void ReadIdentity(BattlePlayerInfo fighter, BattleRoleBaseInfo role)
    {
        Uid = fighter.EntityBaseInfo?.Uid ?? 0;
        (RoleId, RoleName, RoleLevel, GameServerId, LockMoney) = (role.RoleId, role.Name, role.Level, role.ServerId, role.LockMoney);
        (Seat, Camp, IsOnline) = (fighter.Seat, (UNIT_CAMP)fighter.Camp, fighter.Online);
        TowerClimbingInitHpRate = fighter.InitHpPercent != 0 ? fighter.InitHpPercent : FullHp;
        ZhanLinBuff = fighter.AbyssPassBuff;
        HeroBuffs = [.. fighter.ExtraBuffs];
        SetBirthPlace(fighter.EntityBaseInfo?.PosInfo);
        if (fighter.BattleRobotInfo is { } robot)
            (IsRobot, RobotUnitAttrId, RobotWeaponId) = (true, robot.AttrId, robot.WeaponId);
    }

    private void SetBirthPlace(MapPosInfo? place)
    {
        if (place == null)
            return;
        BornPosition = new Vec3(place.X / 1000f, place.Y / 1000f, place.Z / 1000f);
        BornDirection = place.Dir / 1000f;
    }

    private void ReadJob(BattlePlayerInfo fighter, BattleRoleBaseInfo role)
    {
        var jobs = DataManager.GetContainer<JobsConfig>();
        jobConfig = jobs.GetData(role.JobId) ?? throw new InvalidDataException($"There is no job {role.JobId}, which player {Uid} has");
        Sex = (Sex)jobConfig.sex;
        bool isGuided = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Guide && fighter.GuideJobId != 0;
        modelRes = (isGuided ? jobs.GetData(fighter.GuideJobId) ?? jobConfig : jobConfig).modelResId;
    }

    private void ReadRanks(BattlePlayerInfo fighter, BattleRoleBaseInfo role)
    {
        (LizhanLevel, LizhanScore) = (fighter.LizhanLevel, fighter.LizhanScore);
        if (role.ExtInfo is { } season)
            (Score3v3, SeasonRankScore) = (season.DisScore, season.SeasonRankScore);

        Title = role.TitleConfigId;
        if (Title != 0)
            FightScore += DataManager.GetContainer<TitleEquipsConfig>().GetData(Title)?.attachRateScore ?? 0;
        if (role.MilitaryRankLevel > 0)
            MilitaryConfig = DataManager.GetContainer<MilitaryRanksConfig>().GetData(role.MilitaryRankLevel);
        FightScore += MilitaryConfig?.score ?? 0;

        foreach (var enhance in fighter.SelfEnhances)
            if (DataManager.GetContainer<GuildEnhancedPsConfig>().GetData(enhance.Id, enhance.Level) is { } row)
                GuildPConfigList.Add(row);
        foreach (var enhance in fighter.GuildEnhances)
            if (DataManager.GetContainer<GuildEnhancedGsConfig>().GetData(enhance.Id, enhance.Level) is { } row)
                GuildGConfigList.Add(row);
    }

    private void ReadSoulPartners(BattlePlayerInfo fighter)
    {
        foreach (var partner in fighter.VorelInfo?.PartnerList ?? [])
        {
            if (partner.Type != (int)SoulPartnerType.Role)
            {
                ListSoulPartnerInfo.Add(partner);
                continue;
            }
            MainActorPartnerInfo = partner;
            if (BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Cindral)
                SetBirthPlace(partner.PosInfo);
        }
    }

    private void ReadItems(BattlePlayerInfo fighter)
    {
        InspireItems = [.. fighter.InspireItems];
        if (fighter.ItemConfig is { } settings)
        {
            (IsAutoUseReborn, IsAutoUseHp, CostItemPercent) = (settings.AutoReborn == 1, settings.Enable, settings.Percent);
            foreach (var item in settings.Items)
                if (item.Key != 0)
                    m_ItemList.Add(new HeldItem(item.Key, item.Value, 0, item.Value));
        }
        foreach (var item in fighter.CanUseItems)
            m_ItemList.Add(new HeldItem(item.Id, item.Count, item.Type, item.Count));
    }
}

/// <summary>A stack of items that a player brings into a battle.</summary>
public readonly record struct HeldItem(int ConfigId, int Count, int Type, int InitialCount);
