namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class SoulLinkConfig
{
    public partial class RoleAttr
    {
    }
}

public partial class SoulLinksConfig : ConfigContainer
{
}
