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

/// <summary>The battle data of a player and their hero.</summary>
/// <remarks>
/// Integer lists with "Rand" in their names contain ids of <see cref="EquipRandConfig"/>. Other integer lists with "Attr" in their names contain ids of
/// <see cref="EquipAttrConfig"/>.
/// </remarks>
public sealed partial class PlayerData : IDispose
{
    private const int FullHpBasisPoints = 10000;

    public ulong Uid;
    public ulong RoleId;
    /// <summary>The name of the player. It can contain tags, so call <see cref="Label.EscapeTags"/> before showing it in a label.</summary>
    public string? RoleName;
    public int RoleLevel;
    public int Seat;
    public UNIT_CAMP Camp;
    /// <summary>Unused. Whether the player was online when the battle was created.</summary>
    public bool IsOnline;
    public int GameServerId;
    public JobConfig? jobConfig;
    public Sex Sex;
    public string? modelRes;

    // Start position, and heading in degrees
    public Vec3 BornPosition;
    public float BornDirection;

    // The following five fields are never set, so they are always 0. The session id from the server is in ClientPlayer.BattleTcpSessionId.
    public uint BattleSession;
    public int Diamond;
    public int VipLevel;
    public int RoleExp;
    public int CityId;

    public bool IsRobot;
    /// <summary>UnitAttrsConfig id of the bot's base attributes, which are used instead of the attributes of the bot's job.</summary>
    public int RobotUnitAttrId;
    public int RobotWeaponId;

    /// <summary>Items whose attributes are added to those of the hero.</summary>
    public List<int> InspireItems = [];

    /// <summary>The hero's starting items. For the current counts, see BattleHero.Items and BattleHero.SkillCostItems.</summary>
    public List<ItemStack> m_ItemList = [];
    public bool IsAutoUseHp;
    /// <summary>Whether a revive coin is used automatically when the hero dies while the AI controls it.</summary>
    public bool IsAutoUseReborn;

    /// <summary>HP percentage below which a healing item is used automatically.</summary>
    public int CostItemPercent;

    // The following two fields contain the ids of buffs that the hero receives when it spawns and after each revival.
    public int ZhanLinBuff;
    public int[] HeroBuffs = [];

    /// <summary>HP at the start of a solo tower level, in ten-thousandths of max HP.</summary>
    public int TowerClimbingInitHpRate = FullHpBasisPoints;

    /// <summary>Id of the hero's title in TitleEquipsConfig. The title adds attributes and a bonus effect.</summary>
    public int Title;
    public MilitaryRankConfig? MilitaryConfig;
    public List<GuildEnhancedPConfig> GuildPConfigList = [];
    public List<GuildEnhancedGConfig> GuildGConfigList = [];

    /// <summary>The soul partner whose attributes replace the hero's in levels of type <see cref="BATTLE_LEVEL_TYPE.Cindral"/>.</summary>
    public BattlePartnerInfo? MainActorPartnerInfo;

    /// <summary>The soul partners that fight alongside the hero in levels of type <see cref="BATTLE_LEVEL_TYPE.Cindral"/>.</summary>
    public List<BattlePartnerInfo> ListSoulPartnerInfo = [];

    public int FightScore;
    /// <summary>Total anti-magic value of the player's equipment. Only used in battle reports.</summary>
    public int MagicScore;
    public int SeasonRankScore;
    public int Score3v3;
    /// <summary>Unused. Only LizhanScore affects the hero.</summary>
    public int LizhanLevel;
    /// <summary>Total score of the hero's temporary equipment, which determines the bonuses from TempEquitAttrsConfig.</summary>
    public int LizhanScore;
    /// <summary>The amount of bound currency that the player owns. Only battle scripts use it.</summary>
    public long LockMoney;

    public PlayerData()
    {
    }

    /// <summary>
    /// Creates the data from the server's player info. This uses the battle's random number generator, so all clients must create their players in the same
    /// order.
    /// </summary>
    /// <exception cref="InvalidDataException">The job of the player does not exist.</exception>
    public PlayerData(BattlePlayerInfo playerInfo)
    {
        var role = playerInfo.RoleBaseInfo ?? new BattleRoleBaseInfo();
        ReadBasicInfo(playerInfo, role);
        ReadHeroClass(playerInfo, role);
        ReadRanksAndGuildBonuses(playerInfo, role);
        ReadSoulPartners(playerInfo);
        ReadPowerStones(role);
        ReadPets(playerInfo);
        ReadSkills(playerInfo);
        ReadEquipment(playerInfo, role);
        ReadCosmeticItems(playerInfo, role);
        ReadItems(playerInfo);
        ReadRunes(role);
        ReadAppearanceComponents(role);
        ReadHeartSource(playerInfo.HeartSourceBattleInfo);
        CollectGrowResonance();
        CollectPeakLevel(playerInfo.PeakLevel);
        CollectArtifact(playerInfo);
    }

    // Keys, coins, diamonds and talent points are not implemented, so they are always 0.
    public int GetKeyNum() => 0;
    public int GetCoinNum() => 0;
    public int GetDiamond() => 0;
    public int GetTalentPoint() => 0;

    /// <summary>Returns pooled objects to their pools. The player's identity is kept for the report at the end of the battle.</summary>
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

    private void ReadBasicInfo(BattlePlayerInfo playerInfo, BattleRoleBaseInfo role)
    {
        Uid = playerInfo.EntityBaseInfo?.Uid ?? 0;
        (RoleId, RoleName, RoleLevel, GameServerId, LockMoney) = (role.RoleId, role.Name, role.Level, role.ServerId, role.LockMoney);
        (Seat, Camp, IsOnline) = (playerInfo.Seat, (UNIT_CAMP)playerInfo.Camp, playerInfo.Online);
        TowerClimbingInitHpRate = playerInfo.InitHpPercent != 0 ? playerInfo.InitHpPercent : FullHpBasisPoints;
        ZhanLinBuff = playerInfo.AbyssPassBuff;
        HeroBuffs = [.. playerInfo.ExtraBuffs];
        SetSpawnPosition(playerInfo.EntityBaseInfo?.PosInfo);
        if (playerInfo.BattleRobotInfo is { } robot)
            (IsRobot, RobotUnitAttrId, RobotWeaponId) = (true, robot.AttrId, robot.WeaponId);
    }

    private void SetSpawnPosition(MapPosInfo? posInfo)
    {
        if (posInfo == null)
            return;
        BornPosition = new Vec3(posInfo.X / 1000f, posInfo.Y / 1000f, posInfo.Z / 1000f);
        BornDirection = posInfo.Dir / 1000f;
    }

    private void ReadHeroClass(BattlePlayerInfo playerInfo, BattleRoleBaseInfo role)
    {
        var jobs = DataManager.GetContainer<JobsConfig>();
        jobConfig = jobs.GetData(role.JobId) ?? throw new InvalidDataException($"Player {Uid} has job {role.JobId}, which does not exist in JobsConfig");
        Sex = (Sex)jobConfig.sex;
        bool isGuideLevel = BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Guide && playerInfo.GuideJobId != 0;
        modelRes = (isGuideLevel ? jobs.GetData(playerInfo.GuideJobId) ?? jobConfig : jobConfig).modelResId;
    }

    private void ReadRanksAndGuildBonuses(BattlePlayerInfo playerInfo, BattleRoleBaseInfo role)
    {
        (LizhanLevel, LizhanScore) = (playerInfo.LizhanLevel, playerInfo.LizhanScore);
        if (role.ExtInfo is { } season)
            (Score3v3, SeasonRankScore) = (season.DisScore, season.SeasonRankScore);

        Title = role.TitleConfigId;
        if (Title != 0)
            FightScore += DataManager.GetContainer<TitleEquipsConfig>().GetData(Title)?.attachRateScore ?? 0;
        if (role.MilitaryRankLevel > 0)
            MilitaryConfig = DataManager.GetContainer<MilitaryRanksConfig>().GetData(role.MilitaryRankLevel);
        FightScore += MilitaryConfig?.score ?? 0;

        foreach (var enhance in playerInfo.SelfEnhances)
            if (DataManager.GetContainer<GuildEnhancedPsConfig>().GetData(enhance.Id, enhance.Level) is { } row)
                GuildPConfigList.Add(row);
        foreach (var enhance in playerInfo.GuildEnhances)
            if (DataManager.GetContainer<GuildEnhancedGsConfig>().GetData(enhance.Id, enhance.Level) is { } row)
                GuildGConfigList.Add(row);
    }

    private void ReadSoulPartners(BattlePlayerInfo playerInfo)
    {
        foreach (var partner in playerInfo.VorelInfo?.PartnerList ?? [])
        {
            if (partner.Type != (int)SoulPartnerType.Role)
            {
                ListSoulPartnerInfo.Add(partner);
                continue;
            }
            MainActorPartnerInfo = partner;
            if (BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Cindral)
                SetSpawnPosition(partner.PosInfo);
        }
    }

    private void ReadItems(BattlePlayerInfo playerInfo)
    {
        InspireItems = [.. playerInfo.InspireItems];
        if (playerInfo.ItemConfig is { } settings)
        {
            (IsAutoUseReborn, IsAutoUseHp, CostItemPercent) = (settings.AutoReborn == 1, settings.Enable, settings.Percent);
            foreach (var item in settings.Items)
                if (item.Key != 0)
                    m_ItemList.Add(new ItemStack(item.Key, item.Value, 0, item.Value));
        }
        foreach (var item in playerInfo.CanUseItems)
            m_ItemList.Add(new ItemStack(item.Id, item.Count, item.Type, item.Count));
    }
}

/// <summary>A stack of items that a player brings into a battle. Type is only used to report consumed items to the server.</summary>
public readonly record struct ItemStack(int ConfigId, int Count, int Type, int InitialCount);
