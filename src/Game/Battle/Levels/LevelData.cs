namespace Frameward.Game.Battle.Levels;

public partial class LevelData : IDispose
{
    /// <summary>The side of the current room through which the party came.</summary>
    public LevelScenePortalDirType come { get; private set; } = LevelScenePortalDirType.None;

    public LevelRoomData? GetRoomData(int globalId) => null;

    /// <summary>One more of the rebirths that the level allows.</summary>
    public void AddRebirthCount() { }
}

public enum LeagueWeekAttrDisType
{
    None = 0,
    Fashion = 1,
    Pet = 2,
    Fumo = 3,
    BaoZhu = 4,
    QiangHuaYiHua = 5,
    NoRune = 6,
    HeartSource = 7,
}
