namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class MysteryRandConfig
{
    public partial class PandoraId3
    {
    }
}

public partial class MysteryRandsConfig : ConfigContainer
{
}
