namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class RuneConfig
{
    public partial class Expend
    {
    }
}

public partial class RunesConfig : ConfigContainer
{
}
