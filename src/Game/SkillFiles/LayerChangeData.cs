using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>Changes the active layer of timeline elements if an enemy is close in front of the caster. x, y and z define the range.</summary>
public sealed class LayerChangeData
{
    [TenThousandthsOfMetre] public int x; // distance in ten-thousandths of a metre
    [TenThousandthsOfMetre] public int y;
    [TenThousandthsOfMetre] public int z;
    public int layerMask = 1;
}
