namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class FashionConfig
{
    public partial class BattleManEffect
    {
    }
    public partial class BattleWomanEffect
    {
    }
    public partial class EffOffset
    {
    }
    public partial class EffRotation
    {
    }
    public partial class ManEffect
    {
    }
    public partial class ManLowModelAni
    {
    }
    public partial class WomanEffect
    {
    }
    public partial class WomanLowModelAni
    {
    }
}

public partial class FashionsConfig : ConfigContainer
{
}
