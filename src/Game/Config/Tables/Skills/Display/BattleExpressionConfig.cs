namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A shake of a unit's model: moves to the right and left in turn. Times in ms.</summary>
public sealed class BattleExpressionConfig
{
    public int id;
    public int type;
    public int duration;
    public int startDelay;
    public float leftMinX;
    public float leftMaxX;
    public float rightMinX;
    public float rightMaxX;
    public float speed;
    public int stayTime; // pause between moves
    public float angle; // degrees that the moves are turned by
}

public sealed class BattleExpressionsConfig : KeyedTable<BattleExpressionConfig>
{
    protected override bool CachesMissingIds => true;
}
