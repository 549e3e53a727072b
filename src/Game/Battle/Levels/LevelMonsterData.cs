namespace Frameward.Game.Battle.Levels;

public partial class LevelMonsterData
{
}

public enum MonsterSkillLvSource
{
    SelfLv = 0,
    SummonCreaterSkillLv = 1,
    MasterHeroSoul = 2,
}
