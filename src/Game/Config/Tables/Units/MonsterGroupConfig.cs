namespace Frameward.Game.Config.Tables.Units;

public partial class MonsterGroupConfig
{
}

public partial class MonsterGroupsConfig : ConfigContainer
{
}
