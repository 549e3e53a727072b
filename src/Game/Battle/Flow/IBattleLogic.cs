namespace Frameward.Game.Battle.Flow;

/// <summary>A battle that is driven by frame sync: the simulation in logic steps, the display in frames.</summary>
public interface IBattleLogic
{
    void UpdateLogic(int delta);

    /// <param name="lerpValue">The interpolation factor between the last two logic steps, from 0 to 1.</param>
    void UpdateGraphic(int delta, float lerpValue);
    void UpdateLateGraphic(int delta);
    void Dispose();
}
