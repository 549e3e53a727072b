namespace Frameward.Game.Config.Tables.Levels;

public partial class RoomsConfig : ConfigContainer
{
}

public partial class LevelRoomsDatabase
{
}

public partial class LevelRoomDatabase
{
}

public enum LevelRoomType
{
    MonsterRoom = 0,
    NPCRoom = 1,
    BossRoom = 2,
    SecretBossRoom = 3,
}

public partial class LevelRoomDataJsonConverter : JsonConverterTemplate<LevelRoomDatabase>
{
}
