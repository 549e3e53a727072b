namespace Frameward.Game.Battle.Flow;

/// <summary>The screen to return to after a battle. Only scripts use this enum.</summary>
public enum BATTLE_BACKTYPE
{
    None = 0,
}
