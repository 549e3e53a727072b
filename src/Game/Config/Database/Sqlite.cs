namespace Frameward.Game.Config.Database;

public partial class Sqlite
{
}

public enum ColType
{
    Integer = 1,
    Float = 2,
    Text = 3,
    Blob = 4,
    Null = 5,
}
