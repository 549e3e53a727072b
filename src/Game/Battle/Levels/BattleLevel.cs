namespace Frameward.Game.Battle.Levels;

public partial class BattleLevel
{
}

public enum ServerBuffAttachType
{
    None = 0,
    AllHero = 1,
    Boss = 2,
    EliteMonster = 3,
    AllMonster = 4,
}
