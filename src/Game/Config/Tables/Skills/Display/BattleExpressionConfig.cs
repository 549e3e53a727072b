namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Settings for shaking a unit's model from side to side. Times are in ms.</summary>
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
    public int stayTime; // pause between two movements
    public float angle; // rotation of the movement direction in degrees
}

public sealed class BattleExpressionsConfig : KeyedTable<BattleExpressionConfig>
{
    protected override bool ShouldCacheMissingIds => true;
}
