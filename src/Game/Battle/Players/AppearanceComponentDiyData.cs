using Frameward.Game.Config.Tables.Progression.Appearance;

namespace Frameward.Game.Battle.Players;

/// <summary>A customizable part of an appearance, with the scale and rotation chosen by the player.</summary>
public readonly struct AppearanceComponentDiyData(AppearanceComponentConfig config, Vec3 scale, Vec3 rotation)
{
    public readonly string? modelRes = config.modelResId;
    public readonly string? modelEffect = config.effect;

    // Slot that this component occupies
    public readonly int pos = config.pos;
    // Slot of the parent component
    public readonly int parentPos = config.parentPos;

    public readonly Vec3 scale = scale;
    public readonly Vec3 rotation = rotation;
    /// <summary>Unused. The id of the component's effects and clips in EquipPartAniConfig.</summary>
    public readonly int aniConfigId = config.aniShowId;
}
