namespace Frameward.Game.SkillFiles;

/// <summary>A play layer to start with when the nearest enemy ahead is no farther away than this. The last entry that fits counts.</summary>
public sealed class LayerChangeData
{
    public int x; // ten-thousandths of a world unit
    public int y;
    public int z;
    public int layerMask = 1;
}
