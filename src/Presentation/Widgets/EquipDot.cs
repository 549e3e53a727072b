using Frameward.Game.Battle.View;

namespace Frameward.Presentation.Widgets;

/// <summary>Finds the named points of a weapon, at which its effects hang.</summary>
public sealed class EquipDot : Component
{
    /// <inheritdoc cref="EffectDot.GetDotTrans"/>
    public static SceneObject? GetDotTrans(SceneObject? model, string? dot) => EffectDot.GetDotTrans(model, dot);
}
