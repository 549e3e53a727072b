namespace Frameward.Game.Battle.Levels;

public partial class LevelSceneData
{
}

public partial class LevelMapPos
{
}

public partial class LevelCustomPos
{
}

public enum LevelSceneType
{
    Normal = 0,
    Boss = 1,
    Npc = 2,
    HideBoss = 3,
}
