namespace Frameward.Game.Battle.Flow;

/// <summary>What frame sync drives: the simulation in logic steps, the display in frames.</summary>
public interface IBattleLogic
{
    void UpdateLogic(int delta);

    /// <param name="lerpValue">How far the display stands between the last two logic steps, 0 to 1.</param>
    void UpdateGraphic(int delta, float lerpValue);
    void UpdateLateGraphic(int delta);
    void Dispose();
}
