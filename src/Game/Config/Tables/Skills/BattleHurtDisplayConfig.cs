namespace Frameward.Game.Config.Tables.Skills;

public partial class BattleHurtDisplayConfig
{
    public partial class HitEffect
    {
    }
}

public partial class BattleHurtDisplaysConfig : ConfigContainer
{
}
