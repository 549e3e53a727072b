namespace Frameward.Game.Config.Tables.Skills;

public partial class BattleBubbletConfig
{
    public partial class Offset
    {
    }
}

public partial class BattleBubbletsConfig : ConfigContainer
{
}
