namespace Frameward.Game.Config.Tables.Skills;

public partial class TrajectoryChangeConfig
{
    public partial class EffectId
    {
    }
}

public partial class TrajectoryChangesConfig : ConfigContainer
{
}
