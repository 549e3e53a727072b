namespace Frameward.Game.Config;

public abstract partial class ConfigContainer : IConfigContainer
{
}

public partial interface IConfigContainer
{
}

public enum BattleConfigLoadType
{
    Json = 0,
    Sqlite = 1,
}
