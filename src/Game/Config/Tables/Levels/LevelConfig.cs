namespace Frameward.Game.Config.Tables.Levels;

public partial class LevelConfig
{
    public partial class ActiveBuff
    {
    }
    public partial class RankCondition
    {
    }
    public partial class Room
    {
    }
    public partial class ServerBuff
    {
    }
}

public partial class LevelsConfig : ConfigContainer
{
}
