using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>The layer that is active at the start if the nearest enemy in front is within the given distance. The last matching entry applies.</summary>
public sealed class LayerChangeData
{
    [TenThousandthMetres] public int x; // distance in ten-thousandths of a metre
    [TenThousandthMetres] public int y;
    [TenThousandthMetres] public int z;
    public int layerMask = 1;
}
