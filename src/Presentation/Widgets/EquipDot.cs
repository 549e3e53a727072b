using Frameward.Game.Battle.View;

namespace Frameward.Presentation.Widgets;

/// <summary>Finds the points on a weapon to which effects can be attached.</summary>
public sealed class EquipDot : Component
{
    /// <inheritdoc cref="EffectDot.GetDotTrans"/>
    public static SceneObject? GetDotTrans(SceneObject? model, string? dot) => EffectDot.GetDotTrans(model, dot);
}
