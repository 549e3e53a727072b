namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class ArtifactConfig
{
}

public partial class ArtifactsConfig : ConfigContainer
{
}
