using Netprotocol;

namespace Frameward.Game.Battle.Players;

/// <summary>All that a battle knows of one player: who it is, and what its hero brings along.</summary>
public partial class PlayerData
{
    public ulong Uid;
    public ulong RoleId;
    public string? RoleName;
    public int RoleLevel;
    public int Seat;
    public UNIT_CAMP Camp;
    public JobConfig? jobConfig;
    public Sex Sex;

    // Where the server lets the hero appear, and its heading there in degrees
    public Vec3 BornPosition;
    public float BornDirection;

    // The dress that a hero shows in battle, and how it shows it at rest
    public bool IsShowBattleFashionIdolum;
    public string? BattleFashionAni;
    public int BattleFashionAniType; // 0: the clip lies beside the hero's own
    public string? BattleFashionAnimePath;
    public int[]? BattleFashionEffs;
    public int BattleFashionRecyleTime; // ms
    public List<ComboSkillData>? ComboSkills;

    /// <summary>The soul partner whose attributes the hero takes in some levels.</summary>
    public BattlePartnerInfo? MainActorPartnerInfo;

    public PetCombineData? PetData;

    public bool IsRobot;
    public int RobotUnitAttrId;

    public PlayerData()
    {
    }

    public PlayerData(BattlePlayerInfo fighter)
    {
        Uid = fighter.EntityBaseInfo.Uid;
        RoleId = fighter.RoleBaseInfo.RoleId;
        RoleName = fighter.RoleBaseInfo.Name;
        RoleLevel = fighter.RoleBaseInfo.Level;
        Seat = fighter.Seat;
        Camp = (UNIT_CAMP)fighter.Camp;
        jobConfig = DataManager.GetContainer<JobsConfig>().GetData(fighter.RoleBaseInfo.JobId);
        Sex = (Sex)(jobConfig?.sex ?? 0);
        if (fighter.EntityBaseInfo.PosInfo is { } born)
        {
            BornPosition = new Vec3(born.X / 1000f, born.Y / 1000f, born.Z / 1000f);
            BornDirection = born.Dir / 1000f;
        }
        IsRobot = fighter.BattleRobotInfo != null;
        RobotUnitAttrId = fighter.BattleRobotInfo?.AttrId ?? 0;
        PetData = new PetCombineData { battleShowPet = FindShownPet(fighter) };
    }

    private static BattlePetInfo? FindShownPet(BattlePlayerInfo fighter)
    {
        foreach (var pet in fighter.Pets)
            if (pet.Uid == fighter.FollowPet && DataManager.GetContainer<PetsConfig>().GetData(pet.ConfigID) is { } config)
                return new BattlePetInfo(pet, config);
        return null;
    }
}

public partial struct SkillPageStruct
{
}

public partial struct SkillSlotStruct
{
}

public partial struct SlotBindStruct
{
}

public enum SKILLPAGE_MODE
{
    Rookie = 1,
    Master = 2,
}
