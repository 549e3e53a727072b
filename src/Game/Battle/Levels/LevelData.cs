using Netprotocol;

namespace Frameward.Game.Battle.Levels;

public partial class LevelData : IDispose
{
    /// <summary>The side of the current room through which the party came.</summary>
    public LevelScenePortalDirType come { get; private set; } = LevelScenePortalDirType.None;

    /// <summary>Where the HP that a guild's boss seems to have begins; 0 outside such battles.</summary>
    public int GuildFakeHpStart { get; private set; }

    /// <summary>The boss only seems to lose HP: the guild's real one is kept by the server.</summary>
    public bool IsFakeGuildBoss { get; private set; }

    /// <summary>Mystery attributes that work on every fighter of the level; null for none.</summary>
    public List<ItemSecretAttr>? MysteryRandList { get; private set; }

    /// <summary>The music that the level plays.</summary>
    public string? BgMusic { get; set; }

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
