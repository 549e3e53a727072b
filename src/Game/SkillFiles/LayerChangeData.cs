using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>Enables a layer of timeline elements if an enemy is close to the caster. x, y and z define the range.</summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
