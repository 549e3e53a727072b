namespace Frameward.Game.Battle.Levels;

public partial class LevelEntityData
{
    public int GlobalId;
    public int ConfigId;
}
