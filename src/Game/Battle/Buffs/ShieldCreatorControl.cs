namespace Frameward.Game.Battle.Buffs;

public partial class ShieldCreatorControl
{
}

public partial class ShieldCreator
{
}

public enum ShieldCreatorSourceType
{
    None = 0,
    PandoraScript = 1,
}
