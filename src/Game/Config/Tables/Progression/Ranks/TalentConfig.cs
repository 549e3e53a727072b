namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class TalentConfig
{
    public partial class Attr
    {
    }
}

public partial class TalentsConfig : ConfigContainer
{
}
