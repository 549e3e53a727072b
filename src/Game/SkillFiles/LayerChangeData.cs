using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Sets the skill's initial layer if the nearest enemy in front is within the given distance. If several entries match, the last one is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenThousandthMetres] public int x; // distance in ten-thousandths of a metre
    [TenThousandthMetres] public int y;
    [TenThousandthMetres] public int z;
    public int layerMask = 1;
}
