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
    public bool IsRobot;
    public JobConfig? jobConfig;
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

public enum Sex
{
    Man = 0,
    Woman = 1,
}

public enum SKILLPAGE_MODE
{
    Rookie = 1,
    Master = 2,
}
