namespace Frameward.Game.Battle.Flow;

/// <summary>A battle that is simulated in fixed logic steps. The display is updated once per engine frame.</summary>
public interface IBattleLogic
{
    void UpdateLogic(int delta);

    /// <param name="lerpValue">The interpolation factor between the last two logic steps, from 0 to 1.</param>
    void UpdateGraphic(int delta, float lerpValue);
    /// <summary>
    /// Ends the battle once its result is available and the victory slow motion is over. Called every frame after UpdateGraphic, except during a pause.
    /// </summary>
    void UpdateLateGraphic(int delta);
    void Dispose();
}
