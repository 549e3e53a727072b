namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class TitleEquipConfig
{
}

public partial class TitleEquipsConfig : ConfigContainer
{
}
