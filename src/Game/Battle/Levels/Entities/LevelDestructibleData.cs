using Frameward.Game.Battle.Helpers;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes a destructible object that is created by a level, a skill or a spawner.</summary>
public sealed class LevelDestructibleData : LevelEntityData
{
    /// <summary>The unique id of the object. The server assigns it for objects placed in a level, and the battle generates it for all others.</summary>
    public readonly ulong uid;
    public readonly int configId;

    /// <summary>The config of the object. If it is null, the object cannot be created.</summary>
    public readonly DestructConfig? config;

    public LevelDestructibleData(LevelSceneDestructibleDatabase database, DestructInfo decorationInfo, Vec3 offset)
    {
        GlobalId = database.Globalid;
        uid = decorationInfo.BaseInfo.Uid;
        configId = decorationInfo.ConfigId;
        config = DataManager.GetContainer<DestructsConfig>().GetData(configId);
        InitFromSceneData(database, GetEulerAngles(database.Rotation), offset);
    }

    public LevelDestructibleData(Bundle bundle)
    {
        GlobalId = bundle.GetValue<int>("globalId");
        uid = bundle.GetValue<ulong>("uid");
        configId = bundle.GetValue<int>("configId");
        config = DataManager.GetContainer<DestructsConfig>().GetData(configId);
        position = bundle.GetValue<Vec3>("position");
        rotation = bundle.GetValue<Vec3>("rotation");
    }
}
