namespace Frameward.Game.Config;

public partial class DataManager : MonoSingleton<DataManager>
{
}

public partial class DBLoadInfo
{
}
