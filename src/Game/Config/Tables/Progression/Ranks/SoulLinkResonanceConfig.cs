namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class SoulLinkResonanceConfig
{
    public partial class Condition
    {
    }
}

public partial class SoulLinkResonancesConfig : ConfigContainer
{
}
