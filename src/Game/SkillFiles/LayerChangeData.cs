namespace Frameward.Game.SkillFiles;

public partial class LayerChangeData
{
}
