namespace Frameward.Game.Config.Tables.Skills;

public partial class EffectConfig
{
    public partial class Offset
    {
    }
    public partial class Rot
    {
    }
    public partial class Scale
    {
    }
}

public partial class EffectsConfig : ConfigContainer
{
}
