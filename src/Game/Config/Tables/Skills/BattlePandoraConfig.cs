namespace Frameward.Game.Config.Tables.Skills;

public partial class BattlePandoraConfig
{
    public partial class ResName
    {
    }
}

public partial class BattlePandorasConfig : ConfigContainer
{
}

public enum BattlePandoraResType
{
    Effect = 1,
}
