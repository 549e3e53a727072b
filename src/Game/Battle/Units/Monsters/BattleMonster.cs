namespace Frameward.Game.Battle.Units.Monsters;

public partial class BattleMonster : BattleActor
{
}

public enum MONSTER_TYPE
{
    None = 0,
    Common = 1,
    Elite = 2,
    Boss = 3,
    Summon = 4,
    Invisible = 5,
    JobSummon = 6,
}

public enum BattleHpStyle
{
    None = 0,
    Boss = 1,
}
