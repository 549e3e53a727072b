namespace Frameward.Game.Battle.Flow;

/// <summary>What many rooms of the battle ask for, one file a theme.</summary>
public static partial class BattleHelper
{
    /// <summary>Moves an identifier counter on by one; 0 is never issued.</summary>
    public static void GenerateGameHash(ref int counter) => counter = counter == -1 ? 1 : unchecked(counter + 1);
}

public enum PRELOAD_RES_TYPE
{
    Effect = 0,
    Model = 1,
    Ani = 2,
    Audio = 3,
    Sprite = 4,
}
