namespace Frameward.Game.Battle.Players;

/// <summary>Player data for the scripted UI.</summary>
public class BattlePlayerUiInfo
{
    public ulong roleId;
    public int level;
    /// <summary>The maximum HP of the player's hero. In a team battle, it is 0 until the hero's first fight.</summary>
    public int maxHp;
    /// <summary>
    /// The current HP of the player's hero. In a team battle, it is 0 until the hero's first fight, and only updated while the hero is fighting.
    /// </summary>
    public int curHp;
    /// <summary>The shield points of the player's hero. In a team battle, this is always the value from the start of the battle.</summary>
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
