using Frameward.Game.Config.Tables.Progression.Appearance;

namespace Frameward.Game.Battle.Players;

/// <summary>One part of a look, as large and as turned as its player wants it.</summary>
public readonly struct AppearanceComponentDiyData(AppearanceComponentConfig config, Vec3 scale, Vec3 rotation)
{
    public readonly string? modelRes = config.modelResId;
    public readonly string? modelEffect = config.effect;

    // Its slot, and that of the part on which it hangs
    public readonly int pos = config.pos;
    public readonly int parentPos = config.parentPos;

    public readonly Vec3 scale = scale;
    public readonly Vec3 rotation = rotation;
    public readonly int aniConfigId = config.aniShowId;
}
