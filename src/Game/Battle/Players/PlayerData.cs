namespace Frameward.Game.Battle.Players;

public partial class PlayerData
{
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
