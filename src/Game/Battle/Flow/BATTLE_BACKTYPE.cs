namespace Frameward.Game.Battle.Flow;

/// <summary>Where the player goes after a battle. Only scripts use it.</summary>
public enum BATTLE_BACKTYPE
{
    None = 0,
}
