namespace Frameward.Game.Battle.Levels;

/// <summary>Something that a phase puts into its room, and where.</summary>
public partial class LevelEntityData
{
    public int GlobalId;
    public int ConfigId;
    public Vec3 position;
    public Vec3 rotation;
    public Vec3 scale;
}
