using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>A play layer to start with when the nearest enemy ahead is no farther away than this. The last entry that fits counts.</summary>
public sealed class LayerChangeData
{
    [TenThousandthMetres] public int x; // ten-thousandths of a world unit
    [TenThousandthMetres] public int y;
    [TenThousandthMetres] public int z;
    public int layerMask = 1;
}
