namespace Frameward.Game.Battle.Players;

/// <summary>Player data for the scripted UI.</summary>
public class BattlePlayerUiInfo
{
    public ulong roleId;
    public int level;
    public int maxHp;
    public int curHp;
    public long shiled;
    public int jobId;
    public string? name;

    /// <summary>The player's icon, or empty for the default icon.</summary>
    public string headIcon = "";

    public int entityId;
    public int seat;
    /// <summary>Whether the player is on the red team of a team battle. Always false in other modes.</summary>
    public bool isRedSide;
    /// <summary>Whether the player was defeated in an earlier round of a team battle. Always false in other modes.</summary>
    public bool isDead;

    public string GetRoleIdStr() => roleId.ToString();
}
